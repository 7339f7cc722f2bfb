#pragma once

#include "config/core/base_item.h"
#include "ui/framework/tabs/tab_manager.h"

class UIListBaseItem;
class UIListHero;

/// A tab of the events hub. The player chooses there whom to send out; a hero who is still locked is only looked at.
class EventTab : public TabContent {
 public:
  void OnEnable() override;
  void OnDisable() override;

 protected:
  void ShowHeroes();
  void OnSelectHero(int heroId);
  /// Another hero has been chosen.
  virtual void OnHeroSelected() { ShowHeroes(); }

  Ref<UIListHero> heros;
  FIELDS(EventTab, heros)

  int _heroId = 0;
};

/// Lists what may drop, without amounts.
void ShowPossibleRewards(UIListBaseItem& list, ItemList rewards);
