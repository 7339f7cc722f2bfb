/*
 * Holds the announcements that the main menu's queue runs one at a time: level rewards, the login
 * calendar, the rating request, a new world and a forced update. Each action first checks whether
 * its news still applies, where that can change, and returns at once if not. Otherwise it opens
 * its window and stays unfinished until that window reports back, which keeps the queue from going
 * on. Records of what was shown or paid are updated here, so their order relative to the window
 * decides what happens when the game stops in between.
 */
#include "meta/notifications/news_items.h"

#include <algorithm>

#include "combat/boons/boon.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/remote/remote_records.h"
#include "config/setup/game_setup.h"
#include "config/tables/account_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "foundation/datalab/data_lab.h"
#include "meta/account/popup_account_level_up_data.h"
#include "meta/game_data/game_data.h"
#include "meta/worlds/map_unlock_data.h"
#include "platform/core/wait.h"
#include "platform/text/number_text.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popups/popup_force_update.h"

namespace {

constexpr std::string_view kBuildNumberAsset = "Version_Android";
// Stands in when the build number asset does not exist. Being so high, it keeps such a build from
// being asked to update, unless the published number is higher still.
constexpr int kUnknownBuild = 999999;
constexpr float kUntilLeftGift = 0.2f;  // Whoever leaves the calendar is given what he has not claimed.

Ref<WindowContainerManager> Windows() { return ScreenNavigator::ContainerManager(); }

/// Unlike in the version label, a number that cannot be read counts as the oldest.
int LocalBuildNumber() {
  if (!Assets::Exists(kBuildNumberAsset)) return kUnknownBuild;
  return TryParse<int>(Assets::ReadText(kBuildNumberAsset)).value_or(0);
}

}  // namespace

Task<> NotifyAccountLevelUp::Action() {
  const ItemList rewards = Utils::MergeRewards(
      ConfigUtils::GetDatabase<AccountScriptableObject>()->GetItemClaim(level.fromlevel, level.tolevel));
  // The level is marked as paid and the rewards are added before the popup opens. If the game
  // closes while the popup is up, the rewards are already granted and the same levels are not
  // announced again.
  PlayerData::Manager().AccountRoamingData.Update([this](auto& account) -> void { account.LastLevel = level.tolevel; });
  // The popup below presents the rewards itself, so the usual one is turned off.
  Utils::AddRewards(rewards, ZQAnalyticsServiceSource::level_up_account, {.showPopup = false});
  co_await ShowUntilFinished([&](FinishNotify finish) {
    return Windows()->LoadModalAsync("PopupAccountLevelUp", {PopupAccountLevelUpData{level, finish, rewards}});
  });
}

bool NotifyDailyLogin::WasShownToday() {
  const int64_t shownUntil = PlayerData::Manager().DailyLoginRoammingData->timeShowPopupInMainMenu;
  // The stored value is the end of the day on which the calendar was shown. Yesterday's stamp is
  // yesterday's midnight, which differs from today's, so the calendar is due again.
  return shownUntil == TimeManager::Instance().EndTimeOfDaySeconds();
}

Task<> NotifyDailyLogin::Action() {
  // The player may have been there by himself meanwhile.
  if (!_gameData->CanShowButtonDailyLogin() || WasShownToday()) co_return;
  co_await ShowUntilFinished(
      [](FinishNotify finish) { return Windows()->LoadScreenAsync("ScreenDailyLogin", {finish}); });
  co_await Delay(kUntilLeftGift);
}

Task<> NotifyPopupRating::Action() {
  const auto setting = ConfigService->GetValue("rating");
  // A missing setting counts as switched off.
  if (!setting || !setting->Boolean()) co_return;

  const PlayerData& player = PlayerData::Manager();
  const bool hasRated = std::ranges::any_of(player.AccountRoamingData->lastRatingWorlds, &RatingWorld::rating);
  const CampaignRoammingData& campaign = *player.CampaignRoammingData;
  // Room 0 means that the world has just been reached. World indexes start at 0, so 1 and 2 are
  // the second and third.
  const bool isNewEarlyWorld = (campaign.WorldUnlock == 1 || campaign.WorldUnlock == 2) && campaign.roomId == 0;
  const std::string& cameFrom = GameData::LastScene();
  const bool isAfterBattle = cameFrom == PopupUtility::BattleScene || cameFrom == PopupUtility::TutorialScene;
  if (!hasRated && isNewEarlyWorld && isAfterBattle) co_await ShowPopupUntilClosed("PopupInAppReview");
}

Task<> NotifyUnlockMap::Action() {
  const int world = PlayerData::Manager().CampaignRoammingData->GetNewestMapUnlock();
  // The conversion changes its argument in place. The copy serves the name alone, while the icon,
  // the boons and the shown mark use the unconverted number.
  int namedWorld = world;
  ConfigUtils::GetDatabase<CampaignScriptableObject>()->ConvertWorldIdFromWorldOrder(namedWorld);
  // Nothing is shown for -1, or for a world beyond those the setup has opened: with WorldUnlock at
  // 5, world 4 is the last one presented.
  if (world == -1 || world >= GameSetup::Instance()->WorldUnlock) co_return;

  MapUnlockData data{.mapId = world};
  data.mapIcon = co_await Utils::GetSpriteAtlasMapIconUnlock(world);
  data.mapName = LocalizeUtils::GetLocalizeCampaign(fmt::format(map_name_localize, namedWorld));
  data.boonUnlocked = DataLab::GetAll<Boon>();
  std::erase_if(data.boonUnlocked, [world](const auto& boon) { return boon->worldUnlock != world; });
  co_await ShowUntilFinished([&](FinishNotify finish) {
    // The world is marked as seen on closing, so a game that stops earlier presents it again.
    // finish() merely sets a flag, so the update after it still runs.
    data.onClose = [finish, world] {
      finish();
      PlayerData::Manager().CampaignRoammingData.Update(
          [world](CampaignRoammingData& campaign) { campaign.SetShowedUI(world); });
    };
    return Windows()->LoadModalAsync("PopupNewMap", {data});
  });
}

Task<> NotifyNewVersion::CheckNewVersionGame() {
  const auto newest = ReadRemoteRecord<GameVersionRemote>(*ConfigService, "new_version");
  if (!newest || !newest->isEnable) co_return;
  // Build 120 is stopped when 121 is published, and build 121 is not. Records of branches other
  // than production are ignored.
  if (LocalBuildNumber() >= newest->code_version_feature || newest->branch != "production") co_return;
  co_await ShowUntilFinished(
      [&](FinishNotify finish) { return Windows()->LoadActivityAsync("PopupForceUpdate", {*newest, finish}); });
}
