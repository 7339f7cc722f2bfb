#pragma once

#include "config/core/config_constants.h"
#include "meta/notifications/notify_item.h"

class IFeatureTutorialService;

/// Starts the tutorials that are due and begin in the main menu. It ends with them, or when the player has ignored them
/// for a while.
class NotifyActionTutorialMainMenu : public Object, public INotify {
 public:
  void Inject(Scope& scope) override;
  int Priority() const override { return ConfigConstants::PriorityShowTutorial(); }
  Task<> Action() override;

 private:
  Ref<IFeatureTutorialService> sFeatureTut;
};

/// Points an idle player at the battle button, after everything else that the menu had to say.
class NotifyActionTutorialEnterBattle : public Object, public INotify {
 public:
  void Inject(Scope& scope) override;
  int Priority() const override { return ConfigConstants::PriorityShowPopupBundle() + 10000; }
  Task<> Action() override;

 private:
  Ref<IFeatureTutorialService> service;
};
