/*
 * Keeps the raid's season, its tickets and the player's record in step with the server. Connect or
 * Initialize must come first, since the season methods read ConfigData and Database without
 * checking them. CalculateSeason then moves the local record into the present season and claims
 * what an earlier one owes. Whatever the server has to grant goes through ServerClaims as a
 * trimmed copy of the record. The live record is shared with UserModelsServices and may be
 * replaced during a wait, so it is looked up again afterwards.
 */
#include "meta/boss_raid/boss_raid_mode_controller.h"

#include <algorithm>

#include "combat/heroes/hero_controller.h"
#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "config/quests/quest_types.h"
#include "config/setup/game_setup.h"
#include "config/shop/iap_product_ids.h"
#include "config/tables/game_config_table.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "gameplay/battle/battle_services.h"
#include "meta/claims/server_claims.h"
#include "meta/leaderboards/character_info.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/premium_card_runtimes.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/data/json_reader.h"
#include "server/boards/backend_leaderboards.h"
#include "server/boards/leaderboard_services.h"
#include "server/title/season_config_cache.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr const char* kCacheKey = "BossRaid";
constexpr int kCacheMinutes = 120;
constexpr float kMostSecondsToLoad = 10;
constexpr int kTicketId = static_cast<int>(TicketType::BossRaid);

int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

bool IsOnline() { return PopupUtility::ConnectInternet(false, true); }

/// The record without its fights and treasures, so that the server finds in it only what is added.
BossRaidUserServerData Told(BossRaidUserServerData record) {
  // `emplace` leaves both lists present but empty, rather than absent. The parameter is a copy, so
  // the player's live record keeps its own lists.
  record.UserHistoryBattle.emplace();
  record.TreasurePlayTimes.emplace();
  return record;
}

}  // namespace

void BossRaidModeController::Inject(Scope& scope) {
  gameData = scope.Resolve<IGameData>();
  heroController = scope.Resolve<HeroController>();
  users = scope.Resolve<UserModelsServices>();
  iapController = scope.Resolve<IAPController>();
  server = scope.Resolve<IBossRaidServices>();
  claims = scope.Resolve<ServerClaims>();
  _leaderboard = scope.Resolve<ILeaderboardServices<BossRaidLeaderboardScoreModel>>();
}

// The seasons

Task<> BossRaidModeController::Connect() {
  if (GameSetup::Instance()->UserServerEnable && !co_await users->CheckAndInitUserModels()) {
    throw std::runtime_error("User Models Null");
  }
  co_await Initialize();
  // Initialize does not throw when the raid is switched off, the server's answer is empty or the
  // wait runs out. All three show here as a missing config.
  if (!ConfigData) throw std::runtime_error("Config server is null");
}

Task<> BossRaidModeController::Initialize() {
  if (!GameSetup::Instance()->BossRaidServerEnable) co_return;
  // A cached config spares the request. If the cache has none, ConfigData is empty after this line
  // and the fetch below fills it.
  ConfigData = BaseEventSeasonConfigCachePrefs::GetConfig(kCacheKey, TimeManager::Instance().Now());
  Database = *ConfigUtils::GetDatabase<BossRaidScriptableObject>();
  if (ConfigData) {
    ConfigData->Refresh();
    CheckNewDay();
    co_return;
  }
  // Running out of time ends the wait and not the fetch, so ConfigData can be filled after this
  // method has returned.
  co_await FinishesWithin(FetchConfig(), kMostSecondsToLoad, TimeKind::Scaled);
}

Task<> BossRaidModeController::FetchConfig() {
  const std::optional<BaseEventSeasonConfigServer> fetched = co_await GetDataConfig();
  // The 120 minutes count from the answer, not from the request.
  const DateTime expired = TimeManager::Instance().Now().AddMinutes(kCacheMinutes);
  BaseEventSeasonConfigCachePrefs::Save(kCacheKey, {.Data = fetched, .Expired = expired});
  if (fetched) CheckNewDay();
}

Task<std::optional<BaseEventSeasonConfigServer>> BossRaidModeController::GetDataConfig() {
  // A config that is already there is handed out as it is, so later callers cause no further
  // request.
  if (ConfigData) co_return ConfigData;
  const auto text = ResponseExtensions::GetData<std::string>(co_await server->GetConfigServer());
  if (text && !text->empty()) {
    ConfigData = FromJson<BaseEventSeasonConfigServer>(Json::Parse(*text));
    ConfigData->Refresh();
  }
  co_return ConfigData;
}

void BossRaidModeController::CheckNewDay() {
  int64_t& refreshed = PlayerData::Manager().BossRaidRoammingData->timeRefreshDay;
  int64_t all = INT64_MAX;
  // Nothing below happens more than once for the same day, so this may be called whenever a config
  // comes in.
  if (!Periods::BeginsTickets(TicketType::BossRaid, refreshed, all)) return;
  CurrencyRoammingData& wallet = *PlayerData::Manager().CurrencyRoammingData;
  // Yesterday's tickets lapse: a player with 1 left starts the day with the 2 free ones, not with
  // 3. The card's ticket must come after this line, or it would be wiped as well.
  wallet.SetCurrency(ItemType::Ticket, 0, kTicketId);
  Utils::AddRewards(MakeItem(ItemType::Ticket, TicketFreePerDay, kTicketId), "new day", {.showPopup = false});
  const auto card = iapController->GetBundleRuntime<BossRaidSweepCardBundleRuntime>(IAPProductIds::BossRaidSweepCard);
  if (card) card->GrantDailyTicket();
  // The record and the wallet are saved together, as the day's mark and the day's tickets must
  // agree after a restart.
  PlayerData::Manager().BossRaidRoammingData.Save();
  wallet.SaveRoammingData();
}

int BossRaidModeController::Season() const {
  const int rows = static_cast<int>(std::ssize(Database->SeasonConfig));
  // With 5 rows, season 7 gives row 2. Season -1 gives -1 from the first `%`, then 4 after adding
  // the 5. The table needs at least one row, since `%` by 0 is undefined.
  return (ConfigData->SeasonId % rows + rows) % rows;  // By a clock that is far behind, it lies before the first one.
}

int64_t BossRaidModeController::BossChangeTime() const {
  // The halves are equal but for rounding: a start at 1000 and a duration of 601 put the change at
  // 1300.
  return ConfigData->GetStartSeasonTime() + ConfigData->Duration() / 2;
}

// The second boss is there from the very second of the change.
int BossRaidModeController::BossIndex() const { return Now() >= BossChangeTime() ? 1 : 0; }

const std::string& BossRaidModeController::Boss() const {
  return Database->GetSeason(Season()).GetEnemyIndex(BossIndex());
}

int64_t BossRaidModeController::TimeRemainBossChange() const {
  // This knows nothing of the rest, so whoever shows it asks IsRestTime first, as the season view
  // does.
  return (BossIndex() == 0 ? BossChangeTime() : ConfigData->GetEndTimeCanPlay()) - Now();
}

// Having no config counts as rest. This closes the treasures and the season's claim, and keeps
// GetTimeRemain from reading a config that is not there.
bool BossRaidModeController::IsRestTime() const { return !ConfigData || ConfigData->IsMaintained(); }

int64_t BossRaidModeController::GetTimeRemain() const {
  return IsRestTime() ? GetTimeRemainRest() : ConfigData->GetTimeRemainCanPlay();
}

int64_t BossRaidModeController::GetTimeRemainRest() const {
  return ConfigData ? ConfigData->GetTimeNextSeason() - Now() : 0;
}

Task<> BossRaidModeController::CalculateSeason() {
  if (!IsOnline()) co_return;
  if (!ConfigData) co_return Debug::LogError("ConfigServer.GetData() returned null.");
  // A season must last at least 1, while a rest of 0 is allowed.
  if (ConfigData->DurationSeason < 1 || ConfigData->DurationMaintance < 0) {
    co_return Debug::LogError("Invalid season or rest duration in ConfigServer data.");
  }
  const int64_t season = ConfigData->GetSeasonCurrent();
  const int64_t playEnd = ConfigData->GetEndTimeCanPlay();
  auto& record = PlayerData::Manager().BossRaidRoammingData;
  // A new record has season 0 and no end yet.
  if (record->UserData.SeasonId != season || record->UserData.EndTimeSeason == 0) {
    // The whole of UserData is replaced, so what is not named here falls back to its default for
    // the new season.
    record->UserData = {.SeasonId = season, .EndTimeSeason = playEnd};
    record.Save();
  }
  // During the rest nothing is claimed. The debt stays on the record until a call finds a season
  // open.
  if (!IsRestTime()) co_await CalculateLastSeasonReward(season);
  record->UserData.EndTimeSeason = playEnd;
}

Task<> BossRaidModeController::CalculateLastSeasonReward(int64_t seasonId) {
  try {
    const auto before = UserServerData();
    // The record still belongs to another season, so it is brought up to date from the server
    // before looking for a debt.
    if (before && before->UserRankBossRaid && before->UserRankBossRaid->CurrentSeason != seasonId) {
      co_await users->CheckAndResetRankBossRaidUserDataFromServer(true, false);
    }
    // Asked for again, because the reset above may have put another record in its place.
    const auto record = UserServerData();
    if (!record || !record->UserRankBossRaid) co_return;
    BossRaidUserServerData claimed = Told(*record);
    // The debt is taken off the copy. The live record keeps it until the server has agreed, so a
    // failed claim loses nothing.
    const auto place = claimed.UserRankBossRaid->TakeOwed();
    if (!place) co_return;
    // A claim that is still waiting is sent again instead of making a second one for the same
    // debt.
    if (claims->IsWaiting(kSeasonClaim)) {
      co_await claims->AskAgain();
      co_return;
    }
    const ResponsePtr answer =
        co_await claims->Make(kSeasonClaim, Json::Object({{"record", ToJson(claimed)}, {"place", ToJson(*place)}}));
    // After a refusal the local record is not relied on, but fetched from the server again.
    if (answer && answer->IsRefused) {
      co_await users->CheckAndResetRankBossRaidUserDataFromServer(true, false);
    }
    // Null if the player's record has moved on to another season during the wait; the old rank
    // must not overwrite the new one.
    const auto latest = RecordOf(claimed.SeasonId());
    if (answer && answer->IsSuccess && latest) latest->UserRankBossRaid = claimed.UserRankBossRaid;
  } catch (const std::exception& error) {
    // A failed claim is logged and goes no further, so CalculateSeason can finish.
    Debug::LogError(error.what());
  }
}

ItemList BossRaidModeController::GetRewardModelsRank(RankServerUserTopNData& model) const {
  // It may be paid before the raid has been opened.
  const auto table = ConfigUtils::GetDatabase<BossRaidScriptableObject>();
  const RankSeasonRewardsConfig* tier = table->GetRankSeasonRewards(model.Rank);
  // A tier without rewards gives nothing, and the placement is not marked as claimed.
  if (!tier || tier->rewards.empty()) return {};
  const RankSeasonRewards& row = table->GetRankSeasonRewards(model.Rank, model.TopN);
  ZQAnalyticsService::get_reward_model_rank(EnumSnakeName(GameMode::BossRaid), model.TopN,
                                            static_cast<int>(model.Rank));
  model.IsClaimed = true;
  const ItemList rewards = Utils::ConvertBaseItem(row.rewards);
  if (!model.Paid) return rewards;
  // Part of the reward was paid for an earlier placement. What that one was worth is taken out, so
  // that the player gets the difference and not both.
  const RankSeasonRewards& before = table->GetRankSeasonRewards(model.Paid->Rank, model.Paid->TopN);
  return Utils::Without(rewards, Utils::ConvertBaseItem(before.rewards));
}

// The player's record

UserModelsServices::BossRaidRecord BossRaidModeController::UserServerData() const { return users->BossRaidData; }

UserModelsServices::BossRaidRecord BossRaidModeController::RecordOf(int season) const {
  const auto record = UserServerData();
  return record && record->SeasonId() == season ? record : nullptr;
}

int BossRaidModeController::PlayTimes() const {
  const auto record = UserServerData();
  return record && record->UserHistoryBattle ? record->UserHistoryBattle->Count() : 0;
}

int64_t BossRaidModeController::GetTotalDamageSeason() const {
  const auto record = UserServerData();
  return record ? record->GetTotalDealDamage() : 0;
}

void BossRaidModeController::AddRecord(const BattleRecordItem& item) const {
  // Without a record the fight is dropped silently. UploadRecord therefore creates one first.
  if (const auto record = UserServerData()) record->AddRecord(item);
}

ItemPtr BossRaidModeController::GetCostPlay() const {
  return ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::BossRaid);
}

std::shared_ptr<IAdsRuntime> BossRaidModeController::GetAdsCostPlay() const {
  return gameData->GetAdsRuntime(AdsType::BossRaidKey);
}

bool BossRaidModeController::CanSkip() const {
  PlayerData& player = PlayerData::Manager();
  // An ad cannot stand in for the ticket here, as it can at the start button.
  return player.PremiumCardsRoamingData->BossRaidPremiumCards.IsActive &&
         player.CurrencyRoammingData->GetQuantityCurrency(ItemType::Ticket, kTicketId) >= 1;
}

void BossRaidModeController::SkipBattle() const {
  // This does not ask CanSkip itself; the caller must have done so.
  Utils::SettlePrice({GetCostPlay()}, ZQAnalyticsServiceSource::bossraid_skip);
}

// Without a config this stops at the rest, before DueTreasure reads the table.
bool BossRaidModeController::HasRewardsTreasurePlay() const { return !IsRestTime() && DueTreasure(); }

const BossRaidTreasurePlayConfig* BossRaidModeController::DueTreasure() const {
  // The first match in the table's order wins. With treasures at 3 and 5 plays, a player with 5
  // plays gets the one for 3, and the one for 5 once that is claimed. The pointer leads into the
  // table itself.
  const auto row = std::ranges::find_if(Database->TreasurePlay, [this](const BossRaidTreasurePlayConfig& treasure) {
    return treasure.playTimes <= PlayTimes() && !IsClaimedBossRaidTreasure(treasure.idPlay);
  });
  return row == Database->TreasurePlay.end() ? nullptr : &*row;
}

bool BossRaidModeController::IsClaimedBossRaidTreasure(int id) const {
  const auto record = UserServerData();
  return record && record->IsClaimedBossRaidTreasure(id);
}

Task<> BossRaidModeController::ClaimBossRaidTreasure(int id) {
  const auto record = UserServerData();
  if (!record) throw std::logic_error("There is no raid record to claim a treasure on");
  // An earlier claim has not been answered yet. This call then only pushes that one along and
  // makes none for `id`.
  if (claims->IsWaiting(kTreasureClaim)) {
    co_await claims->AskAgain(/*atOnce=*/true);
    if (claims->IsWaiting(kTreasureClaim)) ServerClaims::HasAnswer(nullptr);
    co_return;
  }
  BossRaidUserServerData claimed = Told(*record);
  claimed.ClaimBossRaidTreasure(id);
  const ResponsePtr answer =
      co_await claims->Make(kTreasureClaim, Json::Object({{"record", ToJson(claimed)}, {"treasure", id}}));
  // No answer is not a failure: the claim stays with ServerClaims, and the caller goes on as after
  // a success. A plain refusal throws.
  if (!ServerClaims::HasAnswer(answer)) co_return;
  if (!answer->IsSuccess) throw std::runtime_error("The server has refused the claim");
}

bool BossRaidModeController::IsOperator() const { return users->IsAdmin(); }

void BossRaidModeController::SaveData() const {
  if (IsOperator()) return;
  PlayerData::Manager().BossRaidRoammingData.Save();
  Utils::SaveAllPlayerData(true);
}

Task<> BossRaidModeController::UpdateBossRaidUserData(bool isChangeScore) const {
  if (!IsOperator()) co_await users->UpdateBossRaidUserData(isChangeScore);
}

Task<std::shared_ptr<BossRaidModeController::Board>> BossRaidModeController::SweepBossRaidUserData(
    BattleRecordItem fight) {
  const auto record = UserServerData();
  if (IsOperator() || !record) co_return nullptr;
  BossRaidUserServerData swept = Told(*record);
  // Told has emptied the history, so the server finds this one fight in it. The order matters:
  // added before Told, the fight would be lost.
  swept.AddRecord(fight);
  const ResponsePtr answer =
      co_await claims->Make(kSweepClaim, Json::Object({{"record", ToJson(swept)}, {"fight", ToJson(fight)}}));
  const auto latest = RecordOf(swept.SeasonId());
  // Unlike a real fight, a sweep goes on the live record after the server has agreed, and not if
  // the season has changed during the wait.
  if (ServerClaims::HasAnswer(answer) && answer->IsSuccess && latest) latest->AddRecord(fight);
  co_return ResponseExtensions::GetData<Board>(answer);
}

ItemList BossRaidModeController::SweepRewards(const BattleRecordItem& fight) const {
  ItemList rewards;
  for (const SurvivalTreasureConfig& treasure :
       ConfigUtils::GetDatabase<BossRaidScriptableObject>()->SurvivalTreasures) {
    // Reaching a time is enough, and the rewards add up: with treasures at 30, 60 and 90, a fight
    // of 75 brings the first two. They are cloned so that the caller may change them without
    // touching the table.
    if (treasure.time <= fight.Duration) rewards.push_back(treasure.reward.GetBaseItem()->Clone());
  }
  return rewards;
}

Task<> BossRaidModeController::EndFight(BattleRecordItem fight, std::string runId, bool wasQuit) {
  // Before anything that waits: the fight is over, whatever becomes of the line or the game.
  const Task<int> upload = UploadRecord(fight);
  const bool isOnline = PopupUtility::ConnectInternet(true, true);
  try {
    // The upload is already under way. The choice here is merely whether the wait is shown as
    // loading.
    const int rank = co_await (isOnline ? WhileLoading(upload) : upload);
    const auto record = UserServerData();
    if (isOnline) {
      ZQAnalyticsService::rank_battle_end(EnumSnakeName(GameMode::BossRaid), runId, rank,
                                          record ? static_cast<int>(record->RankCurrent()) : 0,
                                          static_cast<int>(fight.PlayerDamageDeal));
      // This must follow the upload, which puts the fight on the record, or the total sent would
      // lack it.
      if (record) PublishScore();
    }
  } catch (const std::exception&) {
    // A failed upload ends here, so that the save and the quest below still take place.
    Log::Exception("Uploading a raid");
  }
  SaveData();
  // A fight that was quit is uploaded and saved like any other, but does not count for the quest.
  if (!wasQuit) Global<BattleServices>().TriggerQuest(QuestType::PlayBossRaid, 1, /*canSave=*/true);
}

void BossRaidModeController::PublishScore() const {
  const GameBackendClient& client = GameBackendClient::Instance();
  if (IsOperator() || !client.IsLoggedIn()) return;
  const AccountRoamingData& account = *PlayerData::Manager().AccountRoamingData;
  const auto build = CharacterInfo::OfPlayer(*heroController->GetHeroAttributes());
  // The score is the damage of the whole season, not of the last fight: after 400 and 250 it is
  // 650.
  BossRaidLeaderboardService().UpdateLeaderboardForPlayer(
      BossRaidLeaderboardService::BossRaid_LEADERBOARD_NAME, client.PlayerId(), GetTotalDamageSeason(),
      CompressedCharacterInfo::MetaData(account.userId, account.avatarId, account.avatarBorderId),
      CompressedCharacterInfo::Pack(build), account.isBanned);
}

Task<int> BossRaidModeController::UploadRecord(BattleRecordItem fight) {
  // The first raid has no record yet. Whether it was made just now decides on the two extra steps
  // below.
  const bool wasCreated = users->CreateBossRaidData();
  const auto record = UserServerData();
  if (!record) co_return -1;
  // The live record gets the fight before the first wait, so it is there even when the player is
  // offline.
  AddRecord(fight);
  BossRaidUserServerData fought = Told(*record);
  // Added after Told for the same reason as in a sweep: with 7 fights on the live record, the
  // server is sent 1.
  fought.AddRecord(fight);
  // A record made just now takes its season from the config.
  if (wasCreated && ConfigData) fought.UserRankBossRaid->CurrentSeason = ConfigData->GetSeasonCurrent();
  if (!IsOperator()) co_await claims->Make(kFightClaim, Json::Object({{"record", ToJson(fought)}}));
  // This comes after the claim, so that the server has heard of the new record before it is read
  // back.
  if (wasCreated) co_await users->CheckAndResetRankBossRaidUserDataFromServer(true, true);
  users->RequestUpdate(true);
  // The place is asked for last, so that it can take the fight into account.
  co_return co_await RequestMyRank();
}

// The ladder

Task<std::shared_ptr<BossRaidModeController::Board>> BossRaidModeController::RequestRank(int topN) {
  const auto record = UserServerData();
  if (!IsOnline() || !record || !record->UserRankBossRaid) co_return nullptr;
  const ResponsePtr reply = co_await _leaderboard->GetRanksAsync(
      topN, record->UserRankBossRaid->GroupId(), record->UserRankBossRaid->CurrentSeason, RankTier::Silver);
  const auto page = reply && reply->IsSuccess ? ResponseExtensions::GetData<Board>(reply) : nullptr;
  if (!page) co_return nullptr;
  page->Leaderboard.SortMembers();
  // The page is sorted before it is copied, so the cache and the caller see the same order. A
  // request that fails returns earlier and leaves the last good page in the cache.
  _leaderboardCache = page->Leaderboard;
  co_return page;
}

Task<int> BossRaidModeController::RequestMyRank() {
  const auto record = UserServerData();
  if (!IsOnline() || !record || !record->UserRankBossRaid) co_return -1;
  const ResponsePtr reply = co_await _leaderboard->GetUserRankAsync(
      users->UID(), record->UserRankBossRaid->GroupId(), record->UserRankBossRaid->CurrentSeason, RankTier::Silver);
  const auto place = ResponseExtensions::GetData<RankModelsResponse<BossRaidLeaderboardScoreModel>>(reply);
  // An answer without a place gives `kUnranked`. The -1 above means that nothing was asked.
  co_return place ? place->Rank : kUnranked;
}
