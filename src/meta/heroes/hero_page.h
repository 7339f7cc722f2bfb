#pragma once

#include "platform/ui/button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class GameData;
class IFeatureTutorialService;
class UIButtonUnlockHero;
class UIHeroInventory;
class UIListHero;
struct HeroUserData;

/// What the pages of heroes, gear and runes share: the strip of all heroes, the one whom the page shows, and the button
/// that unlocks him. A hero whom the player lacks can be looked at, but does not go into battle.
class HeroPage : public UIBaseTabContent {
 public:
  /// The hero whom the page shows already changes nothing.
  virtual void HandleOnSelectHero(int heroId);
  /// The unlock button was pressed, and he could be unlocked or not.
  virtual void OnUnlockHero(bool canUnlock);

  void Inject(Scope& scope) override;
  void OnCreate() override;
  void OnFrame() override;

 protected:
  /// Takes up the hero whom the screen's pages show, and draws all that they share. Ends when his figure shows.
  Task<> ShowHero();
  /// Turns to the hero, who goes into battle from now on if he is the player's.
  void Choose(int heroId);
  HeroUserData& Record() const;

  Ref<UIListHero> ListHero;
  Ref<Button> buttonMore;  // scrolls the strip on, and from its end back
  Ref<Transform> moreSign;
  Ref<UIHeroInventory> HeroInventory;
  Ref<UIButtonUnlockHero> buttonUnlockHero;
  FIELDS(HeroPage, ListHero, buttonMore, moreSign, HeroInventory, buttonUnlockHero)

  Ref<GameData> gameData;
  Ref<IFeatureTutorialService> sTut;
  int _heroId = 0;

 private:
  void FinishHeroTutorial();
  bool IsStripAtEnd() const;
  void ScrollOn();
};
