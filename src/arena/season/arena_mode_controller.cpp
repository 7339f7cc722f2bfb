/*
 * Sets up the arena and keeps the player's local data in step with the season and the day. The
 * Inject that takes a scope resolves the services, and the other one then subscribes to what the
 * player earns. TryInitialize loads the tables, the season and the player's record;
 * CalculateSeason and FetchTime stop if there is no season. CalculateSeason settles the change of
 * season, while FetchTime leads to CheckNewDay for the daily tickets. Changes made through
 * ArenaUser() need SaveRoamingData to be kept.
 */
#include "arena/season/arena_mode_controller.h"

#include "arena/fighters/bot_powers.h"
#include "arena/season/arena_reply.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "config/setup/game_setup.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/currency_operations.h"
#include "domain/run/battle_data.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "meta/claims/server_claims.h"
#include "platform/core/scope.h"
#include "platform/data/json_reader.h"
#include "server/arena/bot_profile_table.h"
#include "server/title/season_config_cache.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr const char* ArenaConfigKey = "Arena";
constexpr int kCacheHours = 3;
constexpr int kTicketsWithoutServer = 5;

const TimeManager& Time() { return TimeManager::Instance(); }

}  // namespace

ArenaModeController::ArenaModeController()
    : ExchangeShopController(std::make_shared<ArenaExchangeShopController>()),
      LeaderboardCache(std::make_shared<ArenaLeaderboardRef>()) {}

void ArenaModeController::Inject(Scope& scope) {
  ArenaService = scope.Resolve<IArenaServices>();
  users = scope.Resolve<UserModelsServices>();
  gameData = scope.Resolve<IGameData>();
  BattleData = scope.Resolve<::BattleData>();
  claims = scope.Resolve<ServerClaims>();
  ExchangeShopController->Inject(scope);
  LeaderboardCache->Inject(scope);
}

void ArenaModeController::Inject() {
  auto& earned = PlayerDataCurrencyExtension::CallbackEarnBaseItem();
  // Lets this be called repeatedly: without it, a second call would add a second subscription and
  // each earning would be handled twice.
  earned.UnsubscribeAll(this);
  earned.Subscribe(this, &ArenaModeController::CallbackEarnBaseItem);
  StartCheckItemGiftCode().Forget();
}

Task<bool> ArenaModeController::TryInitialize(CancelToken cancellation) {
  if (!co_await TryInitUserModels()) {
    Debug::LogError("Failed to init User Models.");
    co_return false;
  }
  ArenaConfig = ConfigUtils::GetDatabase<ArenaPvPConfig>();
  _gameConfig = ConfigUtils::GetDatabase<GameConfigScriptableObject>();
  // FixPower changes the table in place, so the test keeps a repeated TryInitialize from applying
  // it again.
  if (!ArenaBotProfile) {
    ArenaBotProfile = ConfigUtils::GetDatabase<ArenaPvpBotProfileConfig>();
    BotPowers::FixPower(*ArenaBotProfile);
  }
  // A failure also clears the season left by an earlier attempt.
  _seasonConfig = co_await GetArenaSeasonConfig(cancellation);
  if (!_seasonConfig) {
    Debug::LogError("Failed to save new season config.");
    co_return false;
  }
  _seasonConfig->Refresh();
  co_return co_await users->GetOrCreateArenaUserData(false) != nullptr;
}

Task<bool> ArenaModeController::TryInitUserModels() { return users->CheckAndInitUserModels(); }

Task<ArenaModeController::SeasonConfig> ArenaModeController::GetArenaSeasonConfig(CancelToken cancellation) {
  // While the cached copy is valid, the server is not asked.
  if (const auto cached = BaseEventSeasonConfigCachePrefs::GetConfig(ArenaConfigKey, Time().Now())) co_return cached;
  const ResponsePtr reply = co_await ArenaReply(ArenaService->ArenaGetConfigServer().WithCancellation(cancellation));
  const auto text = ResponseExtensions::GetData<std::string>(reply);
  if (!text) {
    Debug::LogError("Failed to get Arena config from server.");
    co_return std::nullopt;
  }
  const auto seasons = FromJson<BaseEventSeasonConfigServer>(Json::Parse(*text));
  // A copy saved at 10:00 serves until 13:00; after that the next call asks the server again.
  BaseEventSeasonConfigCachePrefs::Save(ArenaConfigKey,
                                        {.Data = seasons, .Expired = Time().Now().AddHours(kCacheHours)});
  co_return seasons;
}

Task<> ArenaModeController::CalculateSeason() {
  if (!PopupUtility::ConnectInternet(false, true)) co_return;
  if (!_seasonConfig) co_return Debug::LogError("ConfigServer.GetData() returned null.");
  // A rest of 0 is allowed, a season of 0 is not. Both are tested before the current season is
  // worked out.
  if (_seasonConfig->DurationSeason < 1 || _seasonConfig->DurationMaintance < 0) {
    co_return Debug::LogError("Invalid season or rest duration in ConfigServer data.");
  }
  const int64_t season = _seasonConfig->GetSeasonCurrent();
  ArenaSeasonUserData& own = ArenaUser().UserData;
  // True on the first visit in a season, so the data is not saved again on later ones.
  if (own.SeasonId != season) {
    own.SeasonId = season;
    own.EndTimeSeason = _seasonConfig->GetEndTimeCanPlay();
    SaveRoamingData();
  }
  // Clears the debt as it reads it. The time noted lies just before the present season: a start at
  // second 864000 gives 863999. This comes before the last season's reward is worked out, so that
  // the day is already noted by then.
  if (std::exchange(own.OwesLastDay, false)) NoteBattle(_seasonConfig->GetStartSeasonTime() - 1);
  co_await CalculateLastSeasonReward();
}

Task<bool> ArenaModeController::RefetchRecord() {
  const auto before = UserServerData();
  try {
    const auto latest = co_await users->GetOrCreateArenaUserData(true);
    // Getting back the same record that was at hand counts as a failure, because nothing new has
    // come.
    const bool hasCome = latest && latest != before;
    co_return hasCome;
  } catch (const std::exception& error) {
    // The error ends here, so callers only need to handle false and can still tidy up, such as
    // hiding the loading sign.
    Debug::Log(std::string("The arena's record has not come: ") + error.what());
    co_return false;
  }
}

Task<> ArenaModeController::FetchTime() {
  if (!GameSetup::Instance()->ArenaServerEnable || !_seasonConfig) co_return;
  if (_seasonConfig->IsActive && Time().Now() >= _seasonConfig->StartDate) co_await CheckNewDay();
}

Task<> ArenaModeController::CheckNewDay() {
  const int64_t dayEnd = Time().EndTimeOfDaySeconds();
  // The end of the day serves as the mark for a day already handled, so further calls on that day
  // stop here.
  if (ArenaUser().refreshNewDay == dayEnd) co_return;
  // The server has renewed the tickets, so the record at hand shows yesterday's.
  if (IsConnected()) {
    if (!co_await RefetchRecord()) co_return;  // The next visit tries again.
  } else {
    auto& wallet = PlayerData::Manager().CurrencyRoammingData;
    // Sets the number instead of adding to it: a player with 2 tickets left has 5 afterwards, not
    // 7.
    wallet->SetCurrency(ItemType::Ticket, kTicketsWithoutServer, static_cast<int>(TicketType::Arena));
    wallet.Save();
  }
  // Marked only after the tickets have been renewed, since an earlier mark would rule out another
  // try that day.
  ArenaUser().refreshNewDay = dayEnd;
  SaveRoamingData();
}

bool ArenaModeController::CanShowNoti() const {
  if (_seasonConfig && _seasonConfig->IsMaintained()) return false;
  const bool hasTicket =
      CurrenciesUser().GetQuantityCurrency(ItemType::Ticket, static_cast<int>(TicketType::Arena)) > 0;
  // A ticket or a board that is due for a refresh is enough, but in both cases the arena must be
  // unlocked.
  return (hasTicket || Time().NowInSeconds() >= ArenaUser().timeRefreshLeaderboard) &&
         Utils::IsUnlockFeature(EFeature::Arena, false);
}

ItemPtr ArenaModeController::GetCostPlay() const {
  // Reads the table directly, so the cost is available even before TryInitialize has set
  // _gameConfig.
  return ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::ArenaPvP);
}

void ArenaModeController::SaveRoamingData() const { PlayerData::Manager().ArenaRoammingData.Save(); }

// A reference into the player's stored data, so what a caller changes through it takes effect at
// once.
CurrencyRoammingData& ArenaModeController::CurrenciesUser() const {
  return *PlayerData::Manager().CurrencyRoammingData;
}

ArenaRoammingData& ArenaModeController::ArenaUser() const { return *PlayerData::Manager().ArenaRoammingData; }

UserModelsServices::ArenaRecord ArenaModeController::UserServerData() const { return users->ArenaData; }

bool ArenaModeController::IsAdmin() const { return users->IsAdmin(); }
