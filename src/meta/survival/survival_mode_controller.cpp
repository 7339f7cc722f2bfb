/*
 * Keeps the survival event's state for the day and the season: tickets, the day's buffs and
 * debuff, the plays, the records and the best-time chest. Most of it lives in the player's saved
 * event record, which the methods reach through Record(). CheckNewday turns that record to a new
 * day or season, so it has to run before the day's modifiers are read. A battle then goes through
 * PlayBattle at its start and AddRecord at its end, and the badge questions at the bottom read the
 * same state without changing it.
 */
#include "meta/survival/survival_mode_controller.h"

#include "config/core/config_utils.h"
#include "config/modes/survival_tables.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/periods_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "foundation/math/random_utils.h"
#include "platform/core/scope.h"
#include "platform/math/random.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr int kTicketId = static_cast<int>(TicketType::Survival);
// The rows of the table's `BuffConfig`.
constexpr size_t kDebuffs = 0;
constexpr size_t kBuffs = 1;

const SurvivalScriptableObject& Database() { return *ConfigUtils::GetDatabase<SurvivalScriptableObject>(); }

CurrencyRoammingData& Currency() { return *PlayerData::Manager().CurrencyRoammingData; }

const TimeManager& Time() { return TimeManager::Instance(); }

/// Null until they have come.
const BaseEventSeasonConfigServer* Seasons() { return ServerManager::Instance()->eventSurvival.GetData().get(); }

/// The title data tells the season of the day on which it came.
int PresentSeason() {
  // Dereferenced without a test, so the season data must have come. CheckNewday makes sure of that
  // by asking IsActiveEvent first.
  const BaseEventSeasonConfigServer& seasons = *Seasons();
  // Working out the season needs a positive length and a clock synced with the server; otherwise
  // the season id that was sent is used.
  const bool canTell = seasons.DurationSeason > 0 && Time().IsSyncedTimeWithServer;
  return canTell ? seasons.CalculateArenaSeasonCurrent() : static_cast<int>(seasons.SeasonId);
}

}  // namespace

void SurvivalModeController::Inject(Scope& scope) { gameData = scope.Resolve<IGameData>(); }

EventSurvivalRoammingData& SurvivalModeController::Record() { return *PlayerData::Manager().EventSurvivalRoammingData; }

bool SurvivalModeController::IsActiveEvent() const {
  const BaseEventSeasonConfigServer* config = Seasons();
  return config && config->IsActive && config->StartDate.ToUnixSeconds() <= Time().NowInSeconds();
}

int64_t SurvivalModeController::GetTicket() const {
  return Currency().GetQuantityCurrency(ItemType::Ticket, kTicketId);
}

// PlayBattle and the ticket badge both take the price from here, so they agree.
ItemPtr SurvivalModeController::GetCostPlay() const {
  return ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::Survival);
}

int SurvivalModeController::CountPlay() const { return Record().UserData.CountPlay; }

const std::string& SurvivalModeController::GetDebuffPlayer() const { return Record().UserData.BuffGen.UserDebuffToday; }

const std::vector<std::string>& SurvivalModeController::GetBuffPlayer() const {
  return Record().UserData.BuffGen.EnemiesBuff;
}

void SurvivalModeController::CheckNewday() {
  if (!IsActiveEvent()) return;
  EventSurvivalRoammingData& record = Record();
  EventSurvivalUserData& plays = record.UserData;
  int64_t all = INT64_MAX;
  const bool isNewDay = Periods::BeginsTickets(TicketType::Survival, record.timeRefreshDay, all, plays.BuffGen,
                                               plays.IsClaimedBesScoreRewards, plays.CountPlay);
  if (const int season = PresentSeason(); record.SeasonId != season) {
    // When Enter returns false, all the user data starts over, not just the records. Storing the
    // season id below keeps this from running again in the same season.
    if (!Periods::Enter("survival", record.SeasonId, season, plays.Records)) plays = {};
    record.SeasonId = season;
  }
  if (!isNewDay) return;
  GenBuff();
  GenDebuff();
  // The count is set, not added to, so unused tickets do not pile up: with a refill of 3 and 2
  // left over, the player has 3.
  Currency().SetCurrency(ItemType::Ticket, RefillTicketPerDay, kTicketId);
  plays.IsClaimedBesScoreRewards = false;
  plays.CountPlay = 0;
  Save();
}

// Despite the name `EnemiesBuff`, SurvivalGameController puts these on the player's team.
void SurvivalModeController::GenBuff() {
  Record().UserData.BuffGen.EnemiesBuff =
      MathUtils::Random(Database().BuffConfig.at(kBuffs).mods, BuffCountPerDay).value();
}

void SurvivalModeController::GenDebuff() {
  EventSurvivalBuffUserData& draws = Record().UserData.BuffGen;
  std::vector<std::string> debuffs = Database().BuffConfig.at(kDebuffs).mods;
  // On the first draw there is no earlier debuff to avoid, so both days get the same one.
  if (draws.UserDebuffYesterday.empty()) {
    draws.UserDebuffYesterday = draws.UserDebuffToday = Random::Pick(debuffs);
    return;
  }
  // Today's debuff is taken out of a copy of the list, so none comes twice running. With A, B and
  // C in the table and B in force, the draw is between A and C; if C comes, yesterday becomes B
  // and today C.
  std::erase(debuffs, draws.UserDebuffToday);
  draws.UserDebuffYesterday = std::exchange(draws.UserDebuffToday, Random::Pick(debuffs));
}

void SurvivalModeController::PlayBattle() {
  ++Record().UserData.CountPlay;
  Utils::SettlePrice({GetCostPlay()}, ZQAnalyticsServiceSource::play_survival);
  Save();
}

void SurvivalModeController::AddRecord(const BattleRecordItem& record) {
  // Holds the answer for the latest record only; the next one overwrites it.
  IsNewUpdateRecords = Record().UserData.AddRecord(record);
  Save();
}

const BattleRecordItem* SurvivalModeController::GetBestTimeInDay() const {
  return Record().UserData.Records.MaximumTimeInDay(Time().Now());
}

const BattleRecordItem* SurvivalModeController::GetBestTimeInSeason() const {
  return Record().UserData.Records.MaximumTime();
}

void SurvivalModeController::ClaimBestscoreRewards() {
  EventSurvivalUserData& progress = Record().UserData;
  // One claim a day: CheckNewday clears the flag, while the best time is that of the whole season,
  // so a good run can earn its chest again on later days.
  if (progress.IsClaimedBesScoreRewards) return;
  const BattleRecordItem* best = GetBestTimeInSeason();
  const HighscoreTreasureConfig* chest = best ? Database().GetHighscoreTreasure(best->Duration) : nullptr;
  // The claim is marked and saved before the rewards are added, so an interruption in between
  // cannot lead to a second payment.
  progress.ClaimBestScoreRewards();
  Save();
  if (!chest) return;
  Utils::AddRewards(Utils::ConvertBaseItem(chest->rewards),
                    ZQAnalyticsServiceSource::event_survival_bestscore_treasure);
}

bool SurvivalModeController::IsOpenToPlayer() const {
  return Utils::IsUnlockFeature(EFeature::EventSurvival) && IsActiveEvent();
}

bool SurvivalModeController::CanShowNotiPlayable() const {
  return IsOpenToPlayer() && GetTicket() >= GetCostPlay()->Quantity;
}

// Asks for the same things as ClaimBestscoreRewards, a best run long enough for a chest and no
// claim yet, so the badge does not promise an empty claim.
bool SurvivalModeController::CanShowNotiClaimBestscore() const {
  const BattleRecordItem* best = GetBestTimeInSeason();
  return IsOpenToPlayer() && best && Database().GetHighscoreTreasure(best->Duration) &&
         !Record().UserData.IsClaimedBesScoreRewards;
}

bool SurvivalModeController::CanShowNotiPlayableAds() const {
  // While the event is closed to the player, the ad is not even looked up.
  const auto ad = IsOpenToPlayer() ? gameData->GetAdsRuntime(AdsType::EventSurvival) : nullptr;
  return ad && ad->CanShowAds();
}

void SurvivalModeController::Save() const { PlayerData::Manager().EventSurvivalRoammingData.Save(); }
