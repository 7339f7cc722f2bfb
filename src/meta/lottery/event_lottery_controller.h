#pragma once

#include "config/live_events/lottery_table.h"
#include "meta/live_events/season_event.h"

class GameData;
class GamePassCategoryController;
struct EventLotteryRoammingData;

/// The lottery. A ticket draws a prize from a ring of boxes, and the number of draws opens milestones. Its pass goes by
/// the days on which the player came.
class EventLotteryController : public SeasonEvent {
 public:
  EventLotteryController();
  void Inject(Scope& scope) override;
  void Initialize() override;
  void ReInit() override;
  static EventLotteryRoammingData& UserData();

  static ItemPtr GetSpent(int draws) { return MakeItem(ItemType::EventLotteryCurrency, draws); }
  /// The drawn box, or -1 if the player has no ticket. A `numberIndexForce` of 0 or more is the outcome.
  int DoSpin(bool showPopup, int numberIndexForce = -1) const;
  /// Pays for the draw, and gives what the player received.
  ItemList SpinComplete(int indexBox, bool showPopup) const;
  /// Completes a draw that its screen has left in the middle, unless the event has ended.
  Task<> DelaySave(int indexBox) const;

  bool CanClaimContinous(int index) const;
  void ClaimContinous(int index) const;
  bool CanShowNotiContinous() const;
  /// How far the milestones' bar is filled.
  float GetAmountFull() const;

  std::shared_ptr<GamePassCategoryController> LotteryPass() const;

  Ref<EventLotteryScriptableObject> Config;
  const ListBaseItemRate* BoxConfigs = nullptr;  // of the season's set; null while there is none

 protected:
  EventDiceConfigServer& ConfigServer() const override;
  SeasonEventUserData& Record() const override;
  RecordSlotBase& Slot() const override;
  int64_t* TimeStartEvent() const override;
  void EnterSeason(const BaseServerData& season) override;
  void StartSeason(int64_t season) override;
  const std::vector<EventBundleConfig>& Bundles() const override;
  void OnLoginDay() override;

 private:
  Ref<GameData> game;
};
