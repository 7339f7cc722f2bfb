#pragma once

#include <string>
#include <vector>

#include "config/core/base_item.h"
#include "domain/records/battle_record_item.h"
#include "platform/core/ref.h"

class IGameData;
struct EventSurvivalRoammingData;

/// The survival event between the runs: the day's tickets and modifiers, and the runs that the player has survived
/// since the chest for the best one was last claimed.
class SurvivalModeController : public Object {
 public:
  static constexpr int BuffCountPerDay = 2;
  static constexpr int RefillTicketPerDay = 2;

  void Inject(Scope& scope) override;
  /// Turns the day, if the event runs.
  void Init() { CheckNewday(); }

  bool IsActiveEvent() const;
  int64_t GetTicket() const;
  ItemPtr GetCostPlay() const;
  int CountPlay() const;
  // The ids of today's map modifiers.
  const std::string& GetDebuffPlayer() const;
  const std::vector<std::string>& GetBuffPlayer() const;
  // Draw them anew.
  void GenBuff();
  void GenDebuff();

  /// Pays for a run.
  void PlayBattle();
  void AddRecord(const BattleRecordItem& record);
  // The longest runs; null when there is none.
  const BattleRecordItem* GetBestTimeInDay() const;
  const BattleRecordItem* GetBestTimeInSeason() const;
  /// Once a day. It forgets the runs, and pays for the longest of them.
  void ClaimBestscoreRewards();

  // Whether the event's badge should show, and why.
  bool CanShowNotiPlayable() const;
  bool CanShowNotiClaimBestscore() const;
  bool CanShowNotiPlayableAds() const;
  void Save() const;

  bool IsNewUpdateRecords = false;  // the last run was a new best

 private:
  static EventSurvivalRoammingData& Record();
  bool IsOpenToPlayer() const;
  void CheckNewday();

  Ref<IGameData> gameData;
};
