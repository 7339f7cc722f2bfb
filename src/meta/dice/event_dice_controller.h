#pragma once

#include <array>
#include <span>

#include "config/live_events/dice_table.h"
#include "meta/live_events/season_event.h"
#include "platform/core/event.h"

struct ChangeCurrency;
struct EventDiceRoammingData;

/// The dice event. Two dice move the player's hero around a board of 24 boxes, each of which pays. Among that are
/// points, which open a row of chests; the last of them opens again and again.
class EventDiceController : public SeasonEvent {
 public:
  static constexpr std::array ListBonus{1, 2, 5, 10};

  EventDiceController();
  void Initialize() override;
  void ReInit() override;
  static EventDiceRoammingData& UserData();

  /// A roll costs as many dice as its bonus, and pays as many times the box.
  int Bonus() const { return ListBonus.at(IndexBonus); }
  void AddBonus() { IndexBonus = (IndexBonus + 1) % static_cast<int>(ListBonus.size()); }
  ItemPtr GetSpentDice() const;
  /// One die, or 0 if the player cannot pay for a roll. A `numberForce` of 1 or more is the outcome.
  int DoDice(bool showPopup, int numberForce = 0) const;
  /// Moves the hero, pays for the roll and gives what the box pays. That has been granted.
  ItemPtr DiceComplete(int diceNumber);
  /// Completes a roll that its screen has left in the middle. If the event ends before, the roll waits.
  Task<> DelaySave(int diceNumber);
  void SetPendingRoll(int first, int second) const;

  const std::vector<BaseItemRate>& WheelOf(EventDiceBoxType type) const;

  const BaseBattlePassLevelConfig& LastChestConfig() const { return ChestConfigAll.back(); }
  /// The points that open the last chest but the endless one.
  int PointMax() const { return ChestConfigAll[ChestConfigAll.size() - 2].exp; }
  /// Towards that chest: for the endless one, those beyond `PointMax`.
  int64_t PointsFor(int level) const;
  bool IsMaxLevel() const;
  bool IsChestLoop(int level) const { return level == LastChestConfig().level; }
  bool IsClaimedChest(int level) const;
  bool CanClaimChest(int level) const;
  /// Of the endless chest, all that are due.
  void ClaimChest(int level);
  /// The next to be reached.
  const BaseBattlePassLevelConfig& GetCurrentChestConfig() const;
  bool CanShowNotiChest();

  /// Reports the chests that were reached.
  void TriggerAnalytic(const ChangeCurrency& message);

  Ref<EventDiceScriptableObject> Config;
  std::span<const BaseBattlePassLevelConfig> ChestConfigAll;  // from the start, which is no chest
  std::span<const BaseBattlePassLevelConfig> ChestConfigs;    // without it
  std::span<const EventDiceBoxConfig> BoxConfigs;
  int IndexBonus = 0;
  bool IsAutoDice = false;
  Event<> OnRefresh;  // a chest was claimed

 protected:
  EventDiceConfigServer& ConfigServer() const override;
  SeasonEventUserData& Record() const override;
  RecordSlotBase& Slot() const override;
  int64_t* TimeStartEvent() const override;
  void StartSeason(int64_t season) override;
  const std::vector<EventBundleConfig>& Bundles() const override;
  bool IsDaily(const EventBundleConfig& bundle) const override;
};
