/*
 * Ties the passes that go by experience to the menu: it builds their controllers, offers their
 * premium lanes for sale, queues popups for rewards still owed and lights the journey's badge.
 * GamePassFeature creates the GamePass controller, and the journey's feature looks up its category
 * there, so GamePassFeature has to be initialized first. Later refreshes of the menu and new days
 * go to those same controllers through the shared GameData.
 */
#include "config/core/config_constants.h"
#include "config/core/localize_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/game_pass_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/reward_services.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "meta/notifications/notify_item.h"
#include "meta/passes/game_pass.h"
#include "meta/passes/milestone_pass.h"
#include "meta/passes/normal_pass.h"
#include "meta/shop/bundle_runtime_container.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/pass_track_runtimes.h"
#include "platform/core/scope.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

// Asks whether the product has nothing left to open. A lane sold under another product does not
// count, so a product that sells both lanes needs both to be active, and one that matches neither
// gives true.
bool HasLanes(const GamePassGroupUserData& group, const GamePassGroupConfig& config, const std::string& product) {
  return (config.productId != product || group.IsActivePremium) &&
         (config.productId2 != product || group.IsActivePremium2);
}

// The purchase has to be in the group before the two saves, or they would store the state without
// the lane.
void Buy(GamePassGroupController& group, const std::string& product) {
  group.Buy(product);
  PlayerData::Manager().GamePassRoamingData.Save();
  Utils::SaveAllPlayerData(true);
  Log::Info("[GamePassBundleRuntime][BuyBundle] buy complete {}", product);
}

/// Gives that, and ends when the player has closed the window that shows it under the title.
Task<> Give(ItemList left, std::string source, const char* title) {
  // The list and the source are parameters by value because Action returns this task while its own
  // locals go out of scope. The title stays a bare pointer and has to outlive the task, as a
  // literal does. An empty list opens no window.
  if (left.empty()) co_return;
  // The rewards are given before the window opens, so closing it early loses nothing. The usual
  // popup is turned off because the next line shows one with its own title.
  const ItemList received = Utils::AddRewards(left, source, {.showPopup = false});
  co_await ShowPopupUntilClosed("PopupRewardItem", {received, nullptr, LocalizeUtils::GetLocalizeCommon(title)});
}

/// Pays what the passes' last seasons have left.
class NotifyRewardsLeft : public Object, public INotifyPopup {
 public:
  int Priority() const override { return ConfigConstants::PriorityShowPopupDailyLogin; }
  Task<> Action() override {
    auto& record = PlayerData::Manager().GamePassRoamingData;
    // The record is emptied and saved before anything is paid. A second run then finds an empty
    // list, and Give ends at once.
    const ItemList left = Utils::CombineBaseItem(std::exchange(record->rewardsLeft, {}));
    record.Save();
    return Give(left, ZQAnalyticsServiceSource::battle_pass_reward_pre_season, "battle_pass_reward_pre_season");
  }
};

/// Pays what an older save has to claim of the campaign's pass.
class NotifyLaterWorlds : public Object, public INotifyPopup {
 public:
  int Priority() const override { return ConfigConstants::PriorityShowPopupDailyLogin; }
  Task<> Action() override {
    // Take comes first and its result goes straight to Give, which shows nothing if the list is
    // empty.
    return Give(LaterWorlds::Take(), EnumName(BasePassType::Campaign), "campaign_pass_title");
  }
};

}  // namespace

/// A premium lane of a pass that goes by experience.
struct GamePassBundleRuntime : PassTrackRuntime {
  // The check refers to the group's user data and config, and the purchase to the group itself, so
  // these objects have to live as long as the bundle. The product is copied into both lambdas,
  // since the parameter is only a reference.
  GamePassBundleRuntime(GamePassGroupController& group, const std::string& product)
      : PassTrackRuntime(
            product,
            [&user = *group.UserData, &config = *group.Config, product] { return HasLanes(user, config, product); },
            [&group, product] { Buy(group, product); }),
        pass(*group.CategoryController) {}

  // The journey pass writes this end when it turns a season.
  int64_t PeriodEnd() const override { return pass.UserData->timeEnd; }
  ItemList TakeLate(int64_t periodEnd) override { return pass.TakeLate(ProductId(), periodEnd); }

 private:
  GamePassCategoryController& pass;
};

/// The passes that go by experience, and what they sell.
class GamePassFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    scope.Resolve<IAPController>()->Join([this](BundleRuntimeContainer& products) {
      // The products may be asked for before Initialize has made the controller; then there is
      // nothing to add.
      if (!gameData->GamePass) return;
      for (const GamePassCategoryType type : EnumValues<GamePassCategoryType>()) {
        for (const auto& [id, group] : gameData->GamePass->GetGamePassCategoryController(type)->Groups) {
          products.Add(std::make_shared<GamePassBundleRuntime>(*group, group->ProductId()));
          // An empty second product means that the group sells one lane.
          if (!group->ProductId2().empty()) {
            products.Add(std::make_shared<GamePassBundleRuntime>(*group, group->ProductId2()));
          }
        }
      }
    });
  }

  void Initialize(bool force) override {
    gameData->GamePass = std::make_shared<GamePassController>();
    gameData->GamePass->Init();
  }
  // Needs the controller from Initialize. The lanes are put on for each category before the popups
  // are considered, and a popup is queued only when its reward is waiting.
  void OnMenuRefresh() override {
    for (const GamePassCategoryType type : EnumValues<GamePassCategoryType>()) {
      gameData->GamePass->GetGamePassCategoryController(type)->PutOnLanes();
    }
    if (!PlayerData::Manager().GamePassRoamingData->rewardsLeft.empty()) QueueNotify<NotifyRewardsLeft>();
    if (LaterWorlds::AreDue()) QueueNotify<NotifyLaterWorlds>();
  }
};

/// The journey pass.
class BattlePassNormalFeature : public MenuFeature {
 public:
  // Init has to come before the refresh, which works on the group that Init looks up. The refresh
  // runs quietly here and may already start or end a season, so RewardServices gets the category
  // after that.
  void Initialize(bool force) override {
    gameData->BattlePassNormal = std::make_shared<BattlePassNormalController>();
    gameData->BattlePassNormal->Init(*gameData);
    gameData->BattlePassNormal->CheckAndRefresh(false);
    Global<RewardServices>().battlePass =
        gameData->GamePass->GetGamePassCategoryController(GamePassCategoryType::BattlePassNormal);
  }
  // The day matters to the pass because an account counts as new only on its first day, and
  // because a season may have run out.
  void NewDay() override { gameData->BattlePassNormal->CheckAndRefresh(false); }
  void OnMenuRefresh() override { gameData->BattlePassNormal->CheckAndRefresh(false); }
};

REGISTER_TYPE(GamePassFeature)
REGISTER_TYPE(BattlePassNormalFeature)

namespace {

const BadgeRules kBadges{{NotiType::BattlePassNormal, EFeature::Battle_Pass, [](const UINoti& badge) {
                            const Ref<GameData> game = badge.Service<GameData>();
                            const auto pass =
                                game->GamePass->GetGamePassCategoryController(GamePassCategoryType::BattlePassNormal);
                            // Loops beyond the last level are asked for separately from the
                            // category's own rewards. Before the pass has started the badge stays
                            // dark whatever the category holds.
                            return BattlePassNormalController::IsStarted() &&
                                   (pass->CanShowNoti() || game->BattlePassNormal->CanClaimExtraReward());
                          }}};

}  // namespace
