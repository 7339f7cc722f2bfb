/*
 * Presents the gift for a first purchase, hands it out once, and sends players who have not bought
 * yet to the starter packs. The remote config picks a gift number, which selects the popup's
 * layout and, through Gift, its rewards. That number travels as the popup's argument and is kept
 * in abValue, where the hero decoration reads it too. Initialize must therefore have run before
 * the decoration's Setup. The claimed state and the next time to show live in the shop record.
 */
#include "meta/offers/popup_first_purchase.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/remote/remote_records.h"
#include "config/shop/shop_table.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupFirstPurchase)
REGISTER_COMPONENT(FirstPurchaseHeroABTest)

namespace {

/// Which gift the first purchase brings.
struct FirstPurchaseValueConfig {
  // Zero is the plain gift, and the one used when the remote record is absent or unreadable.
  int fp_rewards = 0;
  FIELDS(FirstPurchaseValueConfig, fp_rewards)
};

/// The plain one, unless the remote config names another that can be read.
int ChosenGift(const IRemoteConfigService& remoteConfig) {
  const auto choice = ReadRemoteRecord<FirstPurchaseValueConfig>(remoteConfig, "ab_first_purchase");
  return choice.value_or(FirstPurchaseValueConfig()).fp_rewards;
}

ItemList Gift(int abValue) {
  const auto shop = ConfigUtils::GetDatabase<ShopScriptableObject>();
  const FirstPurchaseRewardConfig* gift = shop->GetFirstPurchaseReward(abValue);
  // An unknown number falls back to gift 0, which must therefore be in the table, as its pointer
  // is not checked.
  return Utils::ConvertBaseItem((gift ? gift : shop->GetFirstPurchaseReward(0))->rewards);
}

// Returns a reference, so that changes and Save act on the player's own record and not on a copy.
auto& Shop() { return PlayerData::Manager().ShopRoammingData; }

}  // namespace

Task<> OpenFirstPurchase(Ref<IRemoteConfigService> remoteConfig) {
  const int gift = ChosenGift(*remoteConfig);
  // There are two layouts but possibly more gifts: gift 2 opens the second layout and still looks
  // up its own rewards by the number 2.
  return ScreenNavigator::ContainerManager()->LoadModalAsync(
      gift == 0 ? "PopupFirstPurchase_AB_0" : "PopupFirstPurchase_AB_1", {gift});
}

void PopupFirstPurchase::OnCreate() {
  BasePopup::OnCreate();
  m_ClaimButton->AddListener(this, &PopupFirstPurchase::Claim);
  m_GotoStartPackButton->AddListener(this, &PopupFirstPurchase::GoToStarterPacks);
}

Task<> PopupFirstPurchase::Initialize(Args args) {
  abValue = args.Get<int>(0);
  Refresh();
  return BasePopup::Initialize(args);
}

void PopupFirstPurchase::Refresh() {
  m_ListRewardItem->SetData(Gift(abValue));
  // Before a purchase the popup offers the way to the starter packs. After one it offers the
  // claim, and once that is claimed neither button shows.
  const bool hasPurchased = PlayerData::Manager().AnalyticsRoamingData->totalPurchase > 0;
  description->SetKey({"common", hasPurchased ? "first_purchase_thanks" : "first_purchase_desc"});
  ShowPart(m_ClaimButton, hasPurchased && !Shop()->IsClaimedFirstPurchase());
  ShowPart(m_GotoStartPackButton, !hasPurchased);
}

void PopupFirstPurchase::Claim() {
  // A second tap while the popup is closing must not pay the gift twice.
  if (Shop()->IsClaimedFirstPurchase()) return;
  // Marked as claimed before the menu is told to refresh, so listeners already see the new state.
  Shop()->ClaimFirstPurchaseReward();
  Bus::Publish(OnRefreshMainMenu{});
  Close();
  // Uses the same lookup as Refresh, so what is paid matches what was displayed.
  Utils::AddRewards(Gift(abValue), ZQAnalyticsServiceSource::first_purchase);
}

void PopupFirstPurchase::GoToStarterPacks() {
  ZQAnalyticsService::button_click(ButtonClickCategory::first_top_up, ButtonClick::go_to, 0);
  auto& features = PlayerData::Manager().FeatureUnlockRoamingData;
  // The player may come here before the feature has opened by itself. It is unlocked first, so
  // that the jump below has somewhere to lead.
  if (!features->FeatureIsUnlocked(EFeature::Starter_Pack)) {
    features.Update([](FeatureUnlockRoamingData& record) { record.UnlockFeature(EFeature::Starter_Pack); });
    Bus::Publish(OnNofityFeatureOnly{EFeature::Starter_Pack});  // The menu shows its button.
  }
  PlayerData::Manager().StarterPackRoammingData.Update([](StarterPackRoammingData& packs) {
    // Moves the time that NotifyPopupStarterPack waits for by one interval: a stored 1000 with an
    // interval of 300 becomes 1300.
    packs.NextTimeShow += ConfigConstants::Starter_Pack_Show_Popup_Duration();
  });
  Close();
  PopupUtility::GoTo(GotoType::Starter_Pack).Forget();
}

Task<> FirstPurchaseHeroABTest::Setup(Ref<Component> source, CancelToken token) {
  const ItemList gift = Gift(source.As<PopupFirstPurchase>()->ABValue());
  // Takes the first hero or hero shard in the gift. In both cases DbKey is read as the hero's id.
  const auto hero = std::ranges::find_if(gift, [](const ItemPtr& item) {
    return item->ItemType == ItemType::Hero || item->ItemType == ItemType::HeroShard;
  });
  // A gift without a hero leaves the figure untouched and plays no voice.
  if (hero == gift.end()) co_return;
  const int heroId = (*hero)->DbKey;
  const auto weapon = PlayerData::Manager().InventoryRoammingData->GetItem(EquipmentType::Weapon);
  // The figure wears the player's current weapon. Voice and animation wait for it to load, and a
  // cancelled token stops them from starting.
  co_await skeletonHero->SetData(heroId, weapon).WithCancellation(token);
  SoundFXWrapper::PlaySFXHeroVoice(heroId);
  skeletonHero->SetAnimation(animationRun, false).AddAnimation(animationIdle, true);
}

Task<> NotifyPopupFirstPurchase::Action() {
  // A single reading of the clock serves both the test and the next time, so the interval counts
  // from the moment that was tested.
  const int64_t now = TimeManager::Instance().NowInSeconds();
  auto& shop = Shop();
  if (!Utils::IsUnlockFeature(EFeature::First_Purchase) || shop->IsClaimedFirstPurchase() ||
      now < shop->nextTimeFirstPurchaseShow) {
    co_return;
  }
  shop->nextTimeFirstPurchaseShow = now + ConfigConstants::First_Purchase_Show_Popup_Duration();
  shop.Save();
  // Opening comes first because the exit event belongs to the popup, which can only be fetched
  // once it is there.
  co_await OpenFirstPurchase(remoteConfig);
  const Ref<PopupFirstPurchase> popup = ScreenNavigator::ContainerManager()->GetModal<PopupFirstPurchase>();
  if (!popup) co_return;
  co_await ShowUntilFinished([&](FinishNotify finish) {
    popup->callbackExit.Subscribe(finish);
    // There is nothing more to start here, so an empty task is returned and the wait ends when the
    // popup's exit event calls finish.
    return Task<>();
  });
}

GALLERY(FirstPurchase) {
  AddOverMenu(gallery, "PopupFirstPurchase_AB_0", "PopupFirstPurchase_AB_0", [] { return Args{0}; });
  AddOverMenu(gallery, "PopupFirstPurchase_AB_1", "PopupFirstPurchase_AB_1", [] {
    // Pretends that one purchase was made, so this entry opens with the claim button if the gift
    // is still unclaimed. The entry above leaves the count as it is.
    PlayerData::Manager().AnalyticsRoamingData->totalPurchase = 1;
    return Args{1};
  });
}
