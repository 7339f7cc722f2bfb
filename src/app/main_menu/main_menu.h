#pragma once

#include <vector>

#include "config/enums/feature.h"
#include "ui/framework/navigation/screen_roles.h"
#include "ui/framework/windows/base_menu.h"

class GameData;
class IFeatureTutorialService;
class IRefresh;
class IRemoteConfigService;
class UIButtonFeature;
class UIListSkeletonHero;
class UnlockFunctionService;

/// The screen between runs: the selected hero, the world, and the ways into every feature. It keeps their locks
/// current, and decides which announcements to hand to the popup queue.
class MainMenu : public BaseMenu, public IMainMenuScreen {
 public:
  Task<> Initialize(Args args) override;
  /// The entry animation calls `OnAnimatedFinished`, since it also plays when the player comes back.
  void DidPushEnter(Args args) override;
  /// Queues the announcements of one visit.
  void OnAnimatedFinished() override;

  bool IsArriving() const override { return isArriving; }
  void Refresh() override;
  /// Brings every feature button's lock up to date.
  Task<> NotifyFeature();
  /// At most once a day.
  void ShowScreenDailyLogin();
  Ref<UIButtonFeature> FindButtonFeature(EFeature feature) const override;
  Task<> DisableInteractFor(float seconds) override;
  Task<> DelayRefresh();

  void Inject(Scope& scope) override;
  void OnEnable() override;
  void OnStart() override;

 private:
  Task<> ShowHero();
  void RestartTutorial();

  Ref<UIListSkeletonHero> SkeletonHero;
  Ref<Button> buttonLottery;  // optional; it skips the event's checks
  FIELDS(MainMenu, SkeletonHero, buttonLottery)

  std::vector<Ref<UIButtonFeature>> buttonFeatures;
  std::vector<Ref<IRefresh>> refreshObjects;
  bool isInit = false;  // it has refreshed once
  bool isArriving = false;
  double lockedUntil = 0;
  Ref<GameData> root;
  Ref<IRemoteConfigService> ConfigService;
  Ref<UnlockFunctionService> feature;
  Ref<IFeatureTutorialService> sTutorial;
};
