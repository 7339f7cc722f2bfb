/*
 * Pages through the reward trails on show and lets the player claim their steps in order.
 * PopupContinuousBundle holds the list of trails and the open page, and its Refresh fills one
 * UIContinuousBundle per step from that trail. A claim goes from the step's button to its level
 * controller, and the trail's OnRefresh then brings the popup back to Refresh. The list is taken
 * once in Initialize, so trails that appear later are not added while the popup is open.
 */
#include "meta/offers/popup_continuous_bundle.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/setup/game_setup.h"
#include "config/shop/continuous_bundle_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/continuous_bundle_record.h"
#include "foundation/helpers/app_scope.h"
#include "meta/ads/ads_runtime.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIContinuousBundle)
REGISTER_COMPONENT(PopupContinuousBundle)

void UIContinuousBundle::Inject(Scope& scope) { gameData = scope.Resolve<IGameData>(); }

void UIContinuousBundle::OnCreate() {
  buttonBuyFree->AddListener(this, [this] { levelController->ClaimFree(); });
  buttonBuyIAP->AddListener(this, [this] { levelController->ClaimIAP(); });
  buttonAds->AddListener(this, &UIContinuousBundle::WatchAd);
}

// Draws a step by comparing its index with the next one to be claimed. If next is 2, steps 0 and 1
// are behind the player and their button is set inactive, step 2 carries the notice, and step 3
// onwards shows the lock.
void UIContinuousBundle::SetData(int index, std::shared_ptr<ContinuousBundleLevelController> level) {
  levelController = std::move(level);
  const ContinuousBundleLevelConfig& config = levelController->Config();
  const int next = levelController->UserData().BundleIdUnlock;
  // The sprites must follow the order of the reward types, and a type without a sprite makes at()
  // throw.
  background->sprite = backgroundSprites.at(static_cast<size_t>(config.rewardType));
  ShowPart(title, GameSetup::Instance()->IsTest);
  title->SetText(GameSetup::Instance()->IsTest ? Format("title {0}", index) : "");
  listBaseItem->SetData(levelController->Rewards());
  goLock->SetActive(next < index);
  for (const Ref<SceneObject>& noti : goNoti) noti->SetActive(next == index);
  // Arrow types count from 1 and the list from 0, so type 2 lights goArrows[1] and type 0 lights
  // none.
  for (int i = 0; i < std::ssize(goArrows); ++i) goArrows[i]->SetActive(static_cast<int>(config.arrowType) == i + 1);

  buttonAds->SetData(*gameData->GetAdsRuntime(AdsType::ContinuousBundle), {});
  const std::pair<RewardType, Ref<BaseButton>> buttons[] = {
      {RewardType::Free, buttonBuyFree}, {RewardType::IAP, buttonBuyIAP}, {RewardType::Ads, buttonAds}};
  // The three buttons share one place, and the kind of price picks which is visible.
  for (const auto& [type, button] : buttons) {
    ShowPart(button, config.rewardType == type);
    if (config.rewardType == type) button->SetActiveButton(index >= next, true);
  }
  if (config.rewardType == RewardType::IAP) buttonBuyIAP->SetText(StoreClient().PriceText(config.productId));
}

void UIContinuousBundle::WatchAd() {
  // Checked before the ad starts, so nobody watches one for a step that cannot be claimed.
  if (!levelController->CanClaim()) return;
  gameData->GetAdsRuntime(AdsType::ContinuousBundle)->AddRewards(levelController->Rewards());
  // The lambda keeps its own pointer to the level. Turning the page gives this row another
  // levelController, and the reward must still go to the step the ad was started for.
  gameData->ShowAds(AdsType::ContinuousBundle, [level = levelController] { level->ClaimAds(); });
}

void PopupContinuousBundle::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  iapController = scope.Resolve<IAPController>();
}

void PopupContinuousBundle::OnCreate() {
  BasePopup::OnCreate();
  buttonLeft->onClick.Subscribe(this, [this] { Step(-1); });
  buttonRight->onClick.Subscribe(this, [this] { Step(1); });
}

Task<> PopupContinuousBundle::Initialize(Args args) {
  pages = iapController->GetContinuousBundlesCanShowInMenu();
  page = 0;
  // Without this argument the popup opens on the first page and marks no trail as shown.
  if (const auto first = args.GetOr<std::shared_ptr<ContinuousBundleController>>(0, {})) {
    first->UserData().ShowedInMainMenu = first->UserData().SeasonId;
    const auto found = std::ranges::find(pages, first->Id, [](const auto& trail) { return trail->Id; });
    // A trail that has left the list since the caller picked it leaves page at 0. It is marked and
    // saved all the same.
    if (found != pages.end()) page = static_cast<int>(found - pages.begin());
    PlayerData::Manager().ContinuousBundleRoammingData.Save();
  }
  Refresh();
  return BasePopup::Initialize(args);
}

void PopupContinuousBundle::DidPushEnter(Args args) {
  BasePopup::DidPushEnter(args);
  // Refresh returns early on an empty list and leaves the widgets unfilled, so the popup must not
  // stay open. The menu is told to refresh, as it may still be offering a trail.
  if (!pages.empty()) return;
  Bus::Publish(OnRefreshMainMenu{});
  Close();
}

void PopupContinuousBundle::Step(int steps) {
  const int count = static_cast<int>(pages.size());
  // Only the sign of steps matters.
  page = steps > 0 ? Utils::NextInt(page, count) : Utils::PreInt(page, count);
  Refresh();
}

void PopupContinuousBundle::Refresh() {
  if (pages.empty()) return;
  ContinuousBundleController& trail = *pages[page];
  // The old subscription goes first, so that only the trail on the open page can trigger a redraw.
  onClaim.Dispose();
  onClaim = trail.OnRefresh.Subscribe(this, &PopupContinuousBundle::Refresh);
  // Must come before the reads below, so that the rows show the state after any reset.
  trail.CheckAndResetReward();

  title->SetText(LocalizeUtils::GetLocalize(trail.ConfigTrigger().productId));
  textProfit->SetText(trail.ConfigTrigger().profit + "%");
  // The callback is in place before the time is handed over on the next line.
  timeRemain->SetEndTimeCallback([this] { Close(); });
  timeRemain->SetTimeRemain(trail.GetTimeRemain(), TimeRemainFormatType::AutoFullLong);
  for (int i = 0; i < std::ssize(bundles); ++i) bundles[i]->SetData(i, trail.GetLevelController(i));
  // With 3 pages and page 1 open, last is 2: both arrows show, dots 0 to 2 are active and dot 1
  // has its mark lit. A single page shows neither arrow.
  const int last = static_cast<int>(pages.size()) - 1;
  ShowPart(buttonLeft, page > 0);
  ShowPart(buttonRight, page < last);
  for (int i = 0; i < std::ssize(goNodes); ++i) {
    goNodes[i]->SetActive(i <= last);
    goNodes[i]->GetTransform().Child(0).Owner().SetActive(i == page);
  }
}

GALLERY(ContinuousBundle) {
  AddOverMenu(gallery, "PopupContinuousBundle", "PopupContinuousBundle", [] {
    // The level is raised before the conditions are checked, so the check sees it. Claiming step 0
    // opens the popup on a trail already under way, and at(0) needs at least one trail to exist.
    PlayerData::Manager().AccountRoamingData->level = 15;
    const Ref<IAPController> offers = Global<AppScope>().scope->Resolve<IAPController>();
    offers->CheckConditionBundle();
    offers->ContinuousBundle.at(0)->GetLevelController(0)->Claim();
    return Args();
  });
}
