/*
 * Draws the starter pack popup and hands out the rewards of its days. PopupStarterPack turns the
 * chosen tab into a pack id, looks up that pack's config and runtime, and passes both to
 * UIStarterPackNewContent, which fills one widget for each day. A tap on a day comes back through
 * a callback to OnClaimedRewards, which checks the runtime, records the claim, grants the rewards
 * and has the popup redraw its notification marks. The pack id must be set before RefreshUI runs,
 * since the contents and the ticked tab follow from it.
 */
#include "meta/offers/popup_starter_pack.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/shop/shop_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/starter_pack_record.h"
#include "domain/rewards/rewards.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/starter_pack_bundle_runtime.h"
#include "platform/core/bus.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(UIStarterPackDayRewardsItem)
REGISTER_COMPONENT(UIStarterPackNewContent)
REGISTER_COMPONENT(PopupStarterPack)

namespace {

constexpr int kPacks = StarterPackRoammingData::PackCount;

auto& Packs() { return PlayerData::Manager().StarterPackRoammingData; }

// The id must exist in the shop database, as the result is dereferenced at once. The widgets keep
// the address of this config, so it has to outlive them.
const StarterPackItemConfig& ConfigOf(int packId) {
  return *ConfigUtils::GetDatabase<ShopScriptableObject>()->GetStarterPack(packId);
}

}  // namespace

void UIStarterPackDayRewardsItem::OnCreate() {
  // The listener reads m_Config when tapped, so one registration serves whichever day SetData gave
  // last.
  m_ClaimButton->AddListener(this, [this] { onClaimedRewards(m_Config->day); });
}

void UIStarterPackDayRewardsItem::SetData(const StarterPackDayItemConfig& config, bool canClaim, bool isCurrent,
                                          std::function<void(int)> onClaimed, bool isClaimed) {
  m_Config = &config;
  onClaimedRewards = std::move(onClaimed);
  // Days count from 0 in the config and from 1 on screen: day 0 is shown as 1.
  m_Day->SetText(LocalizeUtils::GetLocalizeCommon("day_format", {config.day + 1}));
  m_Noti->SetActive(canClaim && !isClaimed);
  m_Highlight->SetActive(isCurrent);
  m_RewardDays->SetData(config.GetTotalItems());
  m_RewardDays->SetAllBlack(isClaimed);
  m_RewardDays->SetAllHighlight(canClaim);
}

void UIStarterPackNewContent::OnCreate() {
  m_IAPButton->AddListener(this, [this] { Utils::PurchaseWithId(m_Config->productId); });
}

void UIStarterPackNewContent::SetData(const StarterPackItemConfig& config,
                                      std::shared_ptr<StarterPackBundleRuntime> runtime, Ref<IRefresh> refresh) {
  m_Config = &config;
  m_Runtime = std::move(runtime);
  m_Refresh = std::move(refresh);
  RefreshUI();
}

void UIStarterPackNewContent::RefreshUI() {
  const bool isActive = m_Runtime->IsActive();
  for (int day = 0; day < std::ssize(m_RewardDays); ++day) {
    // Earlier days stay open while the pack is active, so a missed day can be claimed later: with
    // CurrentDay 2, days 0, 1 and 2 are open and day 3 is not.
    const bool isOpen = isActive && day <= m_Runtime->CurrentDay();
    const bool isClaimed = isOpen && m_Runtime->IsClaimed(day);
    const bool isCurrent = isActive && day == m_Runtime->CurrentDay() && !m_Runtime->IsExpired();
    // The number of widgets decides how many days are drawn, so the config needs an entry for each
    // of their indexes.
    m_RewardDays[day]->SetData(
        m_Config->dayRewards.at(day), isOpen && !isClaimed, isCurrent,
        [this](int claimed) { OnClaimedRewards(claimed); }, isClaimed);
  }
  m_BundleTargetNameTxt->SetText(LocalizeUtils::GetProductName(m_Config->productId));
  m_DescProfitTxt->SetText(
      LocalizeUtils::GetLocalize("shop_windows/starter_value", {m_Config->profit, m_Config->dayRewards.size()}));
  ShowPart(m_IAPButton, !isActive);
  m_IAPButton->SetText(StoreClient().PriceText(m_Config->productId));
}

void UIStarterPackNewContent::OnClaimedRewards(int day) {
  if (!m_Runtime->IsActive()) return;
  // The day widgets pass on taps whatever their state, so a day that is still closed is turned
  // away here with a message.
  if (m_Runtime->CurrentDay() < day) {
    return PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("unlock_next_day")).Forget();
  }
  if (m_Runtime->IsClaimed(day)) return;
  // The claim is recorded before the rewards are added, so a second tap stops at the IsClaimed
  // check above and grants nothing twice.
  m_Runtime->Claim(day);
  Utils::AddRewards(m_Config->GetDayRewards(day),
                    Format(ZQAnalyticsServiceSource::starter_pack, m_Runtime->packId, day));
  RefreshUI();
  Bus::Publish(OnRefreshMainMenu{});
  if (m_Refresh) m_Refresh->OnRefresh().Forget();
}

void StarterPackImageRef::Show(int set, bool isChosen) const {
  // With set 1 on a tab that is not chosen, each picture is hidden and only the button art at
  // index 1 shows.
  for (int i = 0; i < std::ssize(m_BundleGO); ++i) m_BundleGO[i]->SetActive(isChosen && i == set);
  for (int i = 0; i < std::ssize(m_Buttons); ++i) m_Buttons[i]->SetActive(i == set);
}

void PopupStarterPack::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  iapController = scope.Resolve<IAPController>();
}

void PopupStarterPack::OnCreate() {
  BasePopup::OnCreate();
  for (int tab = 0; tab < std::ssize(m_BtnPacks); ++tab) {
    m_BtnPacks[tab]->AddListener(this, [this, tab] { Choose(tab); });
  }
  Bus::Subscribe<AfterBuyIAPComplete>(this, [this] {
    // A purchase may complete while the popup is hidden; Initialize draws it afresh when it is
    // next opened.
    if (Owner().IsActive()) RefreshUI();
  });
}

Task<> PopupStarterPack::Initialize(Args args) {
  const StarterPackUserBundle* due = Packs()->GetBundleCanClaim();
  // An explicit argument wins, then a pack with a reward waiting, then the first pack of the
  // player's set.
  packID = args.GetOr<int>(0, due ? due->PackID : kPacks * Packs()->VersionSelectedPack);
  RefreshUI();
  if (!Packs()->FirstShow) {
    Packs().Update([](StarterPackRoammingData& packs) -> void { packs.FirstShow = true; });
  }
  return BasePopup::Initialize(args);
}

void PopupStarterPack::Choose(int tab) {
  // Pack ids run through the sets in order. With three packs in a set, tab 2 of set 1 is pack 5,
  // and RefreshUI gets the tab back as 5 % 3 = 2.
  packID = tab + kPacks * Packs()->VersionSelectedPack;
  RefreshUI();
  ZQAnalyticsService::product_show(ZQAnalyticsServiceSource::ProductShowTypeClickOpen, ConfigOf(packID).productId, "");
}

void PopupStarterPack::RefreshUI() {
  const int set = Packs()->VersionSelectedPack;
  const int chosen = packID % kPacks;
  for (int tab = 0; tab < std::ssize(m_BtnPacks); ++tab) {
    m_BtnPacks[tab]->SetText(StoreClient().PriceText(ConfigOf(kPacks * set + tab).productId));
    m_BtnPacks[tab]->SetTick(tab == chosen);
    m_Visuals[tab].Show(set, tab == chosen);
  }
  OnRefresh().Forget();
  const StarterPackItemConfig& config = ConfigOf(packID);
  const auto runtime = iapController->GetBundleRuntime<StarterPackBundleRuntime>(config.productId);
  m_Contents->SetData(config, runtime, this);

  const bool isRunning = runtime->IsActive() && !runtime->IsExpired();
  ShowPart(m_TimeRemain, isRunning);
  if (!isRunning) return;
  m_TimeRemain->SetTimeFreeInDay();
  // The whole popup is redrawn when the countdown ends, because the runtime is then asked again
  // which day is open.
  m_TimeRemain->SetEndTimeCallback([this] { RefreshUI(); });
}

Task<> PopupStarterPack::OnRefresh() {
  for (int tab = 0; tab < std::ssize(m_Noti); ++tab) {
    m_Noti[tab]->SetActive(Packs()->GetBundle(kPacks * Packs()->VersionSelectedPack + tab).CanClaimReward());
  }
  return {};
}

GALLERY(StarterPack) {
  AddOverMenu(gallery, "PopupStarterPack", "PopupStarterPack");
  AddOverMenu(gallery, "PopupStarterPackBought", "PopupStarterPack", [] {
    Packs()->BuyBundle(4, 0);
    // Empty arguments leave the choice of pack to Initialize.
    return Args();
  });
}
