#pragma once

#include <memory>
#include <vector>

#include "foundation/helpers/singleton.h"
#include "server/title/event_configs.h"

/// Fetches the title data once in a run and hands it to the configs, and sees that the clock is the server's.
class ServerManager : public Singleton<ServerManager> {
 public:
  /// Waits 5 seconds at most; a later reply still reaches the configs. Signed out, it only starts a sign-in.
  Task<> Preload();
  /// Gives `GoodResponse` once the clock is synced.
  Task<ResponsePtr> CheckTime();
  /// Goes on until the player is signed in and the clock is synced, after ever longer waits. Further calls do nothing
  /// meanwhile. It also starts when the back end no longer knows the session.
  void KeepCheckingTime();
  /// Signs in and preloads, if need be. False when that was not possible.
  Task<bool> Authenticate();

  void OnCreate() override;
  void OnAppFocus(bool focused) override;

  HeroEventBannerConfigServer HeroBanner;
  EquipmentEventBannerConfigServer EquipmentEventBanner;
  BattlePassConfigServer BattlePassData;
  WeeklyEventConfigServer WeeklyEvent;
  EventDiceConfigServer EventDice;
  BossRaidConfigServer BossRaid;
  EventLotteryConfigServer eventLottery;
  EventGoldMineX2ConfigServer goldMineX2;
  EventSummerConfigServer eventSummer;
  EventSurvivalConfigServer eventSurvival;
  EventStarConfigServer EventStar;
  const std::vector<BaseConfigServer*> Configs{
      &HeroBanner,   &EquipmentEventBanner, &BattlePassData, &WeeklyEvent,   &EventDice, &BossRaid,
      &eventLottery, &goldMineX2,           &eventSummer,    &eventSurvival, &EventStar};
  std::shared_ptr<const TitleData> TitleDataPlayfab = std::make_shared<TitleData>();

 private:
  Task<ResponsePtr> CheckTimeAsync();
  Task<> CheckTimeUntilSynced();
  void HandOut(TitleData data);

  bool isCheckingTime = false;
  FIELDS(ServerManager)
};
