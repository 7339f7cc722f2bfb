/*
 * Ties the clock, tower, arena, cache and window buttons of the panel to changes in the player's
 * data, the running game and the server's services. AddModeCheats is the way in and calls the
 * smaller Add functions, whose callbacks mostly hold the panel by reference and so must not run
 * after it is gone. Clock buttons go through ShiftClock first and publish NextTime after it, so
 * listeners see the moved time. Work that waits for a service is a Task, either returned to the
 * panel or started with Forget.
 */
#include <algorithm>

#include "app/cheats/cheat_pages.h"
#include "app/cheats/player_wipe.h"
#include "app/cheats/ui_cheat.h"
#include "arena/season/arena_mode_controller.h"
#include "combat/boons/boon.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/modes/tower_table.h"
#include "config/setup/game_setup.h"
#include "config/tables/actor_information_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/setting_record.h"
#include "domain/records/tower_record.h"
#include "domain/time/time_manager.h"
#include "foundation/datalab/data_lab.h"
#include "foundation/helpers/app_scope.h"
#include "gameplay/battle/enemy_spawn_listener.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/moderation/operator_service.h"
#include "meta/quests/quest_manager.h"
#include "meta/settings/cloud_load_limit.h"
#include "meta/worlds/map_unlock_data.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/text/number_text.h"
#include "platform/ui/label.h"
#include "server/arena/arena_services.h"
#include "server/boards/leaderboard_services.h"
#include "server/title/server_manager.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"

namespace {

constexpr int kLastSecondsOfDay = 10;

/// The settings keep the shift for the next start.
void ShiftClock(int64_t seconds) {
  PlayerData::Manager().SettingRoammingData.Update(
      [&](SettingRoammingData& settings) { settings.obscuredUnixAddLocal += seconds; });
  // The running clock gets the same shift that was added to the stored sum, so the two stay in
  // step: two presses of 60 seconds add 120 to both.
  TimeManager::Instance().AddTimeServer(seconds);
}

void AddTime(const UICheat& panel) {
  // Text that is not a number counts as 0, so the clock stays put, yet the log line and NextTime
  // still go out.
  const int64_t seconds = TryParse<int64_t>(panel.Typed("InputFieldTime")).value_or(0);
  // A lambda, because the time is read twice, before and after the shift. The format has no date
  // or seconds, so a shift of a whole day logs the same text on both sides.
  const auto now = [] { return TimeManager::Instance().Now().ToString("h:mm tt"); };
  const std::string before = now();
  ShiftClock(seconds);
  Log::Info("Cheat time {}: {} -> {}", seconds, before, now());
  Bus::Publish(NextTime{});
}

// Nobody awaits this task, so messages published after the call can go out before it has finished.
void StartNextDungeonDay() { ServerManager::Instance()->WeeklyEvent.CheatNextDayWeeklyEvent().Forget(); }

void AddClock(UICheat& panel) {
  panel.OnPress("buttonAddTime", [&panel] { AddTime(panel); });
  panel.OnPress("buttonNextDay", [] {
    ShiftClock(TimeManager::TIME_SECONDS_OF_DAY);
    StartNextDungeonDay();
    Bus::Publish(NextTime{});
    Bus::Publish(OnRefreshMainMenu{});
  });
  panel.OnPress("buttonEndDay", [] {
    // Lands ten seconds before the day ends: with 3600 seconds left the shift is 3590. With only 4
    // left it is -6, which moves the clock back to the same point.
    ShiftClock(TimeManager::Instance().TimeRemainOfDaySeconds() - kLastSecondsOfDay);
    Bus::Publish(NextTime{});
  });
  panel.OnPress("buttonNextDayEventWeekly", [] {
    ShiftClock(TimeManager::TIME_SECONDS_OF_DAY);
    Bus::Publish(NextTime{});
    StartNextDungeonDay();
  });
  // Adds to the bonus on each press, so two presses give 1998 more plays.
  panel.OnPress("buttonAddWeeklyEventLimit", [] { GameSetup::Instance()->WeeklyEventLimitPlayBonus += 999; });
  panel.OnPress("setUnlimitedLoad", [] { Global<CloudLoadLimit>().wait = {}; });
}

TowerUserData& Tower() { return PlayerData::Manager().TowerRoammingData->TowerData; }

void ShowTowerPlace(const UICheat& panel, int world, int floor) {
  panel.Find<Label>("txt_CurWorldId")->SetText(fmt::format("WID: {}", world));
  panel.Find<Label>("txt_CurFloorId")->SetText(fmt::format("FID: {}", floor));
}

void OnTowerPassed(const UICheat& panel, int world, int floor) {
  const int current = Tower().GetCurrentWorld().WorldId;
  // A world that is passed as a whole reports one floor more than it has.
  const auto& rooms = ConfigUtils::GetDatabase<TowerScriptableObject>()->GetCampaignData(world).rooms;
  // Caps the floor at the last room's index, and the label then counts from 1. With 10 rooms,
  // floor 3 shows as 4, while both 9 and 10 show as 10. The signed size makes an empty room list
  // give -1, shown as 0, instead of wrapping round.
  const int last = std::min<int>(floor, static_cast<int>(std::ssize(rooms)) - 1);
  Log::Info("## WID {} , cur {}", world, current);
  ShowTowerPlace(panel, current, last + 1);
}

int TowerWorlds() { return static_cast<int>(ConfigUtils::GetDatabase<TowerScriptableObject>()->TowerWorlds.size()); }

void PassTowerWorld(const UICheat& panel) {
  const int world = panel.TypedNumber("InputFieldTower");
  // Worlds count from 0, so a table of 5 accepts 0 to 4; anything else is ignored without a
  // message.
  if (world < 0 || world >= TowerWorlds()) return;
  Tower().PassWorld(world);
  // The world is read after the pass, so the quest gets the one the tower stands at by then, which
  // need not be the number typed.
  GameData::Instance()->questManager->Trigger(QuestType::CleanFloorTower, Tower().GetCurrentWorld().WorldId);
}

// The typed number is how many worlds to pass, not the index of one: 3 passes worlds 0, 1 and 2,
// and a number beyond the table passes all of it. Parsing comes before Refesh, so text that is not
// a number leaves the tower untouched, while 0 calls Refesh and passes nothing.
void SetTower(const UICheat& panel) {
  const std::string typed = panel.Typed("InputFieldTower");
  const auto worlds = TryParse<int>(typed);
  if (!worlds) return Log::Error("## This worldId: {} cannot parse to int !", typed);
  Tower().Refesh();
  for (int world = 0; world < std::min(*worlds, TowerWorlds()); ++world) Tower().PassWorld(world);
}

// The score type alone decides which leaderboard service is resolved. A missing reply is treated
// like a refused one.
template <class Score>
Task<> LeaveBoard() {
  const auto board = Global<AppScope>().scope->Resolve<ILeaderboardServices<Score>>();
  const ResponsePtr reply = co_await board->RemoveLeaderboard(PlayerData::Manager().AccountRoamingData->userId);
  if (!reply || !reply->IsSuccess) co_return PopupUtility::SomethingWentWrong();
  co_await PopupUtility::ShowToastMessage("Removed from leaderboard");
}

void AddTower(UICheat& panel) {
  // Fixed starting text, not read from the tower; the labels follow real progress once OnPassed
  // fires.
  ShowTowerPlace(panel, 0, 11);
  Tower().OnPassed.Subscribe(&panel, [&panel](int world, int floor) { OnTowerPassed(panel, world, floor); });
  panel.OnPress("buttonCompleteTower", [&panel] { PassTowerWorld(panel); });
  panel.OnPress("buttonSetTower", [&panel] { SetTower(panel); });
  panel.OnPress("buttonTowerDeleteMe", [] { LeaveBoard<TowerLeaderboardScoreModel>().Forget(); });
  panel.OnPress("buttonBossRaidDeleteMe", [] { LeaveBoard<BossRaidLeaderboardScoreModel>().Forget(); });
}

Task<> FillArena() {
  const auto users = GameData::Instance()->Users;
  const auto arena = users ? users->ArenaData : nullptr;
  if (!arena) co_return co_await PopupUtility::ShowToastMessage("not init user arena");
  // The edits go into a copy, so the local arena data is not changed by hand. The update carries
  // the copy to the service, and the data is then requested again through users.
  ArenaUserServerData filled = *arena;
  filled.ExchangeShop.ExchangeShopCurrency = 999'999;
  filled.Ticket.Ticket = 9999;
  const auto service = Global<AppScope>().scope->Resolve<IArenaServices>();
  co_await WhileLoading(service->ArenaUpdateUserData({.Data = filled, .ChangeScore = false}));
  co_await users->GetOrCreateArenaUserData(true);
}

Task<> ClearCache() {
  if (const auto& arena = GameData::Instance()->ArenaMode) arena->ConfigData().reset();
  if (const auto& raid = GameData::Instance()->BossRaidMode) raid->ConfigData.reset();
  DeletePreferences();
  co_await OperatorService::ClearServerCache();
}

MapUnlockData WorldNews(int world) {
  const auto& campaign = *ConfigUtils::GetDatabase<CampaignScriptableObject>();
  // The conversion rewrites this number in place. Only the key of the localized name uses the
  // result; mapId and the boons' worldUnlock go by the number passed in.
  int stored = world;
  campaign.ConvertWorldIdFromWorldOrder(stored);
  MapUnlockData news{.mapId = world};
  news.mapName = LocalizeUtils::GetLocalizeCampaign(fmt::format("world_name_{}", stored));
  for (const auto& boon : DataLab::GetAll<Boon>()) {
    if (boon->worldUnlock == world) news.boonUnlocked.push_back(boon);
  }
  return news;
}

// Takes a Ref by value because the panel may close while the icon loads; it is tested after the
// wait, and no window opens if it is gone.
Task<> ShowMapUnlock(Ref<UICheat> panel, int world) {
  MapUnlockData news = WorldNews(world);
  news.mapIcon = co_await Utils::GetSpriteAtlasMapIconUnlock(world);
  if (panel) panel->OpenWindow("PopupNewMap", {news});
}

void AddWindows(UICheat& panel) {
  panel.OnPress("buttonShowMapUnlock", [&panel, mapUnlock = 0]() mutable {
    const int world = mapUnlock++;
    // The counter lives in the callback and wraps: with 3 worlds the presses show 0, 1, 2, 0. The
    // check for more than zero avoids a remainder by zero, and without a limit the counter just
    // grows.
    if (const int worlds = GameSetup::Instance()->WorldUnlock; worlds > 0) mapUnlock %= worlds;
    return ShowMapUnlock(&panel, world);
  });
  panel.OnPress("testRating", [&panel] { panel.OpenWindow("PopupInAppReview"); });
  panel.OnPress("buttonShowIntroActor", [&panel] {
    const auto actor = TryParse<int>(panel.Typed("showIntroActorInput"));
    // Stays null both for unreadable text and for an actor the table lacks, and then no window
    // opens.
    const auto* boss = actor ? ConfigUtils::GetDatabase<ActorInformationScriptableObject>()->HasActor(*actor) : nullptr;
    if (boss) panel.OpenWindow("ActorIntro/PopupActorIntro_Boss.prefab", {ActorBossIntro{{}, *boss}});
  });
  panel.OnPress("buttonOpenPopupEventDice", [&panel] { panel.OpenWindow("PopupOpenEventDice"); });
}

}  // namespace

void AddModeCheats(UICheat& panel) {
  AddClock(panel);
  AddTower(panel);
  panel.OnPress("cheatArena", FillArena);
  panel.OnPress("clearCache", ClearCache);
  AddWindows(panel);
}
