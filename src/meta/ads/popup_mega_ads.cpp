/*
 * Shows the ad ladder and the mega chest, and hands out what the chest holds. All state is in the
 * shop record's megaAdsUserData; the widgets are painted from it and keep only what a click needs.
 * A step adds its rewards to the MegaAds placement and starts the ad, and when that has been
 * watched the popup repaints every step and the chest. Opening the chest pays the waiting rewards
 * first and then clears them in the record.
 */
#include "config/ads/mega_ads_table.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/rewards.h"
#include "foundation/logging/debug.h"
#include "meta/daily_login/daily_login_views.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/ads/mega_ads.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr int kChestRates = 999999;  // the argument for which "PopupGachaRate" shows those of the mega chest

auto& Shop() { return PlayerData::Manager().ShopRoammingData; }
// This is a reference into the shop record, so each call sees the current state.
MegaAdsUserData& Ladder() { return Shop()->megaAdsUserData; }

// While it is closed, a link to it leads to the main menu without a word.
const GotoTargets kMegaAds{{.type = GotoType::MegaAds, .open = [](int, Arg) -> Task<> {
                              if (!Utils::IsUnlockFeature(EFeature::Mega_ad)) {
                                co_return co_await ScreenNavigator::CloseAllScreen(false);
                              }
                              co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupMegaAds");
                            }}};

}  // namespace

using MegaAdRewardItem = UIDailyLoginReward;

/// A step of the ad ladder: watched, open or still locked.
class MegaAdsUIItem : public Component {
 public:
  void Inject(Scope& scope) override { gameData = scope.Resolve<IGameData>(); }
  void OnStart() override { watchButton->AddListener(this, &MegaAdsUIItem::WatchAdsClick); }

  // A step is open only when it is neither claimed nor locked. Both flags are kept because the
  // click handler goes by them.
  void SetData(const ItemPtr& item, bool isClaimed, bool isLocked) {
    _isClaimed = isClaimed;
    _locked = isLocked;
    const bool isOpen = !isClaimed && !isLocked;
    rewardItem->SetData(item, isOpen);
    greyClaimedItemBg->SetActive(isClaimed);
    claimedText->SetActive(isClaimed);
    // A locked step keeps its button, so that a tap can tell the player why nothing happens.
    ShowPart(watchButton, !isClaimed);
    lockedOverlay->SetActive(isLocked);
    notiIcon->SetActive(isOpen);
  }

  std::function<void()> OnWatchComplete;

 private:
  void WatchAdsClick() {
    if (_locked) return PopupUtility::ShowToast({"common", "not_eligible_for_mega_ad"});
    if (_isClaimed) return;
    // Only the open step gets this far, and its index is the milestone, so the ladder's own
    // counter finds the right rewards.
    const ItemList rewards = ConfigUtils::GetDatabase<MegaAdsConfig>()->GetMineStonesRewards(Ladder().megaAdsMilestone);
    // The rewards must be added before the ad starts, as the placement pays what it holds when the
    // ad has been watched.
    gameData->GetAdsRuntime(AdsType::MegaAds)->AddRewards(rewards);
    // The step may be gone by the time the ad ends, hence the test.
    gameData->ShowAds(AdsType::MegaAds, [self = Ref(this)] {
      if (self && self->OnWatchComplete) self->OnWatchComplete();
    });
  }

  Ref<SceneObject> greyClaimedItemBg;
  Ref<BaseButton> watchButton;
  Ref<SceneObject> claimedText;
  Ref<SceneObject> lockedOverlay;
  Ref<MegaAdRewardItem> rewardItem;
  Ref<SceneObject> notiIcon;
  FIELDS(MegaAdsUIItem, greyClaimedItemBg, watchButton, claimedText, lockedOverlay, rewardItem, notiIcon)

  bool _isClaimed = false;
  bool _locked = false;
  Ref<IGameData> gameData;
};

/// The day's ladder of ads, and the chest that every tenth ad of the game fills.
class PopupMegaAds : public BasePopup {
 public:
  void OnCreate() override {
    BasePopup::OnCreate();
    megaChestButton->AddListener(this, &PopupMegaAds::OnClickMegaChestButton);
    buttonRate->AddListener(this, &PopupMegaAds::OnClickButtonRate);
    // One watched ad changes more than its own step, because the next one opens, so the whole
    // ladder is repainted.
    for (const auto& step : megaAdsUIItems) step->OnWatchComplete = [this] { RepaintAdsItems(); };
    Bus::Subscribe<NewDay>(this, [this] {
      // A popup that is not on screen can skip the new day, since Initialize calls ShowToday as
      // well.
      if (IsActiveAndEnabled()) ShowToday();
    });
  }

  Task<> Initialize(Args args) override {
    ShowToday();
    return BasePopup::Initialize(args);
  }

 private:
  void ShowToday() {
    // The order matters: the reset comes before the rewards are drawn, and the painting reads the
    // outcome of both.
    MegaAds::ResetIfNewDay();
    MegaAds::RandomTheRewards();
    RepaintAdsItems();
  }

  void RepaintAdsItems() {
    ShowChest();
    const int next = Ladder().megaAdsMilestone;
    // The shorter list sets the bound: with 6 widgets and 4 rewards, 4 are painted and the others
    // stay as they are.
    const auto steps = std::min(std::ssize(megaAdsUIItems), std::ssize(Ladder().randomRewards));
    for (int step = 0; step < steps; ++step) {
      // With next at 2, steps 0 and 1 are claimed, step 2 is open and those from 3 on are locked.
      megaAdsUIItems[step]->SetData(Ladder().randomRewards.at(step), step<next, step> next);
    }
  }

  void ShowChest() {
    // The chest counts as full when rewards are waiting in it, whatever the ad counter says.
    const bool isFull = !Ladder().unclaimedRewards.empty();
    canOpenMegaChestGo->SetActive(isFull);
    cantOpenMegaChestGo->SetActive(!isFull);
    // The button takes clicks even when the chest is not full, so that OnClickMegaChestButton can
    // give the reason.
    megaChestButton->SetActiveButton(isFull, /*canClick=*/true);
    constexpr int kMax = MegaAdsConfig::MAX_ADS_PROGRESS;
    // With adsCount at 3 and rewards waiting, the bar stays full; once the chest is opened it
    // drops to 3.
    const int progress = isFull ? kMax : std::min(Ladder().adsCount, kMax);
    // Without the cast, whole-number division would give 0 until the bar is full.
    adsProgressSlider->SetValue(static_cast<float>(progress) / kMax);
    adsProgressText->SetText(fmt::format("{}/{}", progress, kMax));
  }

  void OnClickMegaChestButton() {
    // Waiting rewards come first, so neither the ad count nor the daily limit can hold them back.
    if (!Ladder().unclaimedRewards.empty()) return OpenMegaChest();
    const auto refuse = [](const std::string& reason, const char* toast) {
      Debug::Log(reason);
      PopupUtility::ShowToast({"common", toast});
    };
    if (Ladder().currentMilestone < MegaAdsConfig::MAX_ADS_PROGRESS) {
      refuse(fmt::format("Complete {} ads to claim the mega chest, current milestone: {}",
                         MegaAdsConfig::MAX_ADS_PROGRESS, Ladder().currentMilestone),
             "not_eligible_for_mega_chest");
    } else if (Ladder().megaChestCountToday < MegaAdsConfig::MAX_MEGA_CHEST_PER_DAY) {
      // Enough ads and chests left for today, but no rewards waiting: the chest is just painted
      // again, without a toast.
      ShowChest();
    } else {
      refuse(fmt::format("You only can claim {} mega chest per day", MegaAdsConfig::MAX_MEGA_CHEST_PER_DAY),
             "you_can_only_claim_5_chest_perday");
    }
  }

  void OpenMegaChest() {
    // Paid before the update below, which empties this very list.
    Utils::AddRewards(Ladder().unclaimedRewards, ZQAnalyticsServiceSource::mega_chest);
    Shop().Update([](ShopRoammingData& shop) -> void {
      MegaAdsUserData& ladder = shop.megaAdsUserData;
      // Ads counted while the chest was waiting carry over to the next one; a negative count is
      // taken as 0.
      ladder.currentMilestone = std::max(ladder.adsCount, 0);
      ladder.unclaimedRewards.clear();
      ladder.megaChestStackToClaim = 0;
    });
    RepaintAdsItems();
  }

  void OnClickButtonRate() {
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupGachaRate", {kChestRates}).Forget();
  }

  Ref<BaseButton> megaChestButton;
  Ref<ProgressBar> adsProgressSlider;
  Ref<Label> adsProgressText;
  std::vector<Ref<MegaAdsUIItem>> megaAdsUIItems;
  Ref<SceneObject> canOpenMegaChestGo;
  Ref<SceneObject> cantOpenMegaChestGo;
  Ref<BaseButton> buttonRate;
  FIELDS(PopupMegaAds, megaChestButton, adsProgressSlider, adsProgressText, megaAdsUIItems, canOpenMegaChestGo,
         cantOpenMegaChestGo, buttonRate)
};

REGISTER_COMPONENT(MegaAdsUIItem)
REGISTER_COMPONENT(PopupMegaAds)

GALLERY(MegaAds) {
  AddOverMenu(gallery, "PopupMegaAds", "PopupMegaAds", [] {
    // One ladder ad and six others: the first step is claimed and the chest is partly filled.
    for (int ad = 0; ad < 7; ++ad) MegaAds::Count(ad == 0 ? AdsType::MegaAds : AdsType::ShopGem);
    return Args();
  });
  AddOverMenu(gallery, "PopupMegaAds_full", "PopupMegaAds", [] {
    // Six ladder ads and four others make the ten that fill the chest.
    for (int ad = 0; ad < 10; ++ad) MegaAds::Count(ad < 6 ? AdsType::MegaAds : AdsType::ShopGem);
    return Args();
  });
}
