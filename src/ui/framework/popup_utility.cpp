/*
 * Builds the arguments for the common popups, toasts and tooltips and hands them to the
 * navigator's window container, which loads them by key. Functions that return a task let the
 * caller wait for the window; the others forget the task and return at once. The checks further
 * down read player data, the clock or the network, return a bool, and can show their own toast or
 * popup on failure. They build on each other: Pay goes through CanSpentCurrency to
 * ShowNotEnoughCurrency, and IsInitTimeServer goes through ConnectInternet.
 */
#include "ui/framework/popup_utility.h"

#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "domain/items/artifact_state.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/reward_services.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "platform/audio/audio.h"
#include "platform/core/global.h"
#include "platform/data/type_registry.h"
#include "platform/net/network.h"
#include "services/ads/ad_manager.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popups/popup_yes_no_data.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/windows/base_popup.h"

/// Lets a grant show what it gave. It sits on the navigator.
class RewardPopups : public Component, public IRewardPopups {
 public:
  void ShowPopupReward(const ItemList& items) override { PopupUtility::ShowPopupReward(items); }

  void OnCreate() override {
    // The slot is filled only while it is empty, so a second component does not replace the one
    // already registered.
    if (!Global<RewardServices>().popups) Global<RewardServices>().popups = this;
  }
};

REGISTER_COMPONENT(RewardPopups)

namespace PopupUtility {
namespace {

using LocalizeUtils::GetLocalizeCommon;

// Used to open the popup and also to recognise it on top in ShowPopupReward, so both uses must
// keep the same key.
constexpr const char* kRewardPopup = "PopupRewardItem";
constexpr const char* kMessageToast = "toast_message";
constexpr const char* kPowerToast = "ToastPowerChange";
// The overlay is loaded and hidden by this same key. With two different keys it would stay on the
// screen.
constexpr const char* kMiniLoading = "ScreenMiniLoading";

// Asked for on each call instead of being kept, so no reference to the container is held here.
Ref<WindowContainerManager> Windows() { return ScreenNavigator::ContainerManager(); }

void RequestPopup(const char* key, Args data) { Windows()->LoadModalAsync(key, std::move(data)).Forget(); }

void ToastCommon(const char* key, const TextArgs& args = {}) {
  ShowToastMessage(GetLocalizeCommon(key, args)).Forget();
}

void ToastNotEnough(const BaseItem& item) {
  Audio::PlaySound("refuse", 0.4f);
  ToastCommon("not_enough_content", {LocalizeUtils::GetLocalizeItem(item)});
}

/// The rarity and star of a copy for display, from an instance of gear or from a plain record of it.
template <class State>
std::pair<ItemRarity, int> GradeOf(const BaseItem& item) {
  // BranchType is read as a rarity. An instance of State gives the higher of the two rarities and
  // its own star: BranchType 2 with a state of rarity 4 gives 4. A plain record with BranchType 2
  // and Promote 3 gives rarity 2 and star 3.
  const ItemRarity branch{item.BranchType};
  if (const auto* state = dynamic_cast<const State*>(&item)) return {std::max(branch, state->rarity), state->star};
  return {branch, item.Promote};
}

Task<> ShowEquipmentInfo(const BaseItem& data, bool isShowMine) {
  auto item = isShowMine ? PlayerData::Manager().InventoryRoammingData->GetItem(data.uniqueKey) : nullptr;
  // Reached when the caller does not want the player's own item, or when the inventory has none
  // under this key. The popup then gets a new item built from the key and grade of the record.
  if (!item) {
    const auto [rarity, star] = GradeOf<ItemState>(data);
    item = ItemState::CreateItem(data.DbKey, rarity);
    // CreateItem gets only the key and the rarity here, so the star has to be set afterwards.
    item->star = star;
  }
  return Windows()->LoadModalAsync("PopupEquipmentInfo_V2", {item});
}

// The player's own rune is used only if it exists and isShowMine is set. Otherwise a new one is
// made from the grade, and ShowItemInfo tests that result for null.
std::shared_ptr<RuneState> RuneToShow(const BaseItem& data, bool isShowMine) {
  const auto owned = PlayerData::Manager().RuneInventoryRoammingData->GetItem(data.uniqueKey);
  if (owned && isShowMine) return owned;
  const auto [rarity, star] = GradeOf<RuneState>(data);
  return RuneState::CreateItem(data.DbKey, rarity, star);
}

// Works like RuneToShow, but the grade of a new artifact comes from Promote alone; BranchType is
// not used.
std::shared_ptr<ArtifactState> ArtifactToShow(const BaseItem& data, bool isShowMine) {
  const auto owned = PlayerData::Manager().MasteryRoamingData->GetArtifact(data.uniqueKey);
  return owned && isShowMine ? owned : ArtifactState::CreateItem(data.DbKey, data.Promote);
}

}  // namespace

void ShowPopupYesNo(std::string title, std::string description, Action actionYes, Action actionNo, std::string strYes) {
  RequestPopup("PopupYesNo", {PopupYesNoData(title, description, actionYes, actionNo, strYes)});
}

void ShowPopupConfirmYesNo(std::string title, std::string description, Action actionYes, Action actionNo,
                           std::string strYes, std::string strNo, bool canShowCloseBt) {
  RequestPopup("PopupConfirmYesNo",
               {PopupYesNoData(title, description, actionYes, actionNo, strYes, strNo, canShowCloseBt)});
}

void ShowActivityConfirmYesNo(std::string title, std::string description, Action actionYes, Action actionNo,
                              std::string strYes, std::string strNo, bool canShowCloseBt, bool closeOnConfirm,
                              int priority) {
  ShowActivityConfirmYesNo({title, description, actionYes, actionNo, strYes, strNo, canShowCloseBt}, closeOnConfirm,
                           priority);
}

void ShowActivityConfirmYesNo(PopupYesNoData question, bool closeOnConfirm, int priority) {
  // The priority is passed twice: to the navigator for the request, and to the popup among its
  // arguments.
  ScreenNavigator::Instance()->ShowSystemPopup("PopupActivityYesNo", priority, {question, closeOnConfirm, priority});
}

Task<> ShowPopupWatchAds(std::string title, std::string description, Action actionYes) {
  return Windows()->LoadModalAsync("PopupWatchAds", {title, description, actionYes});
}

void ShowPopupGoNow(std::string description, Action onClickGoNow) {
  RequestPopup("PopupGoNow", {description, onClickGoNow});
}

void ShowPopupReward(ItemList items, Action onClose, std::string title, std::string desc) {
  const Ref<BasePopup> top = Windows()->GetModal<BasePopup>();
  // Only an active reward popup is closed; another kind of popup on top stays. The closing is
  // started but not awaited, so the new popup is requested while the old one may still be leaving.
  if (top && top->Key() == kRewardPopup && top->Owner().IsActive()) top->ForceClose().Forget();
  RequestPopup(kRewardPopup, {items, onClose, title, desc});
}

// This form does not look at what is on top, so it leaves an open reward popup alone.
void ShowPopupReward(ItemPtr item, Action onClose, std::string title, std::string desc) {
  RequestPopup(kRewardPopup, {ItemList{item}, onClose, title, desc});
}

void ShowPopupUseItem(ItemList items, Action onOk, std::string title, std::string desc, bool isPrice) {
  RequestPopup("PopupUseItem", {items, onOk, title, desc, isPrice});
}

void ShowPopupGiftcodeInfo(ItemList items, Action onOk, std::string title, std::string desc) {
  RequestPopup("PopupGiftcodeInfo", {items, onOk, title, desc});
}

Task<> ShowToastMessage(std::string message) { return Windows()->LoadToastMassage(kMessageToast, message); }

void ShowToast(const LocalizedString& message) { ShowToastMessage(message.Text()).Forget(); }
void ShowToastCommingSoon() { ToastCommon("comming_soon"); }

void ShowToastMaterialNotEnough() { ToastCommon("material_null"); }

void SomethingWentWrong() { ToastCommon("something_went_wrong"); }

// Uses the same toast as ShowToastMessage but loads it through LoadToast, and the caller gets the
// toast itself back.
Task<Ref<ToastWindow>> ShowToastLimitBuy() {
  return Windows()->LoadToast(kMessageToast, false, {LocalizeUtils::GetLocalizeShop("limited_bundle")});
}

void ShowToastChangeAttribute(const ToastPowerChangeData& data) {
  // With no changes to show, this returns before the hiding below, so a power toast that is
  // already up stays.
  if (data.attributeChange.empty()) return;
  // Whoever tries on one piece after the other would see the numbers of both in one place.
  Windows()->HideToast(std::string(kPowerToast)).Forget();
  Windows()->LoadToast(kPowerToast, false, {data}).Forget();
}

Task<Ref<ToastWindow>> ShowToolTip(std::string title, std::string description, Vec3 position) {
  return Windows()->LoadToolTip("UIToolTip", {title, description, position});
}

Task<Ref<ToastWindow>> ShowToolTip(const ItemPtr& data, Vec3 position) {
  // The texts are taken from the item now; the tooltip receives only strings and a position.
  return ShowToolTip(Utils::GetTitle(*data), Utils::GetDescription(*data), position);
}

Task<Ref<ToastWindow>> ShowListItemToolTip(ItemList dataItems, Vec3 position) {
  return Windows()->LoadToolTip("UIListItemToolTip", {dataItems, position});
}

// The item type picks the window. Runes and artifacts for which no state could be had fall through
// to the tooltip at the end, as do all other types. The position matters only for that tooltip.
Task<> ShowItemInfo(const ItemPtr& data, Vec3 position, bool isShowMine) {
  if (data->ItemType == ItemType::Equipment) return ShowEquipmentInfo(*data, isShowMine);
  if (data->ItemType == ItemType::Rune) {
    if (const auto rune = RuneToShow(*data, isShowMine)) return Windows()->LoadModalAsync("PopupRuneInfor", {rune});
  } else if (data->ItemType == ItemType::Artifact) {
    if (const auto artifact = ArtifactToShow(*data, isShowMine)) {
      return Windows()->LoadModalAsync("PopupArtifactInfo", {ArtifactItemInfoData{artifact}});
    }
  }
  return ShowToolTip(data, position);
}

Task<> SetActiveMiniLoading(bool isActive) {
  return isActive ? Windows()->LoadActivityAsync({kMiniLoading, false, false})
                  : Windows()->HideActivityAsync(kMiniLoading);
}

Task<> CloseAll() { return Windows()->PopAllModalAsync(); }

// The result says only whether the network is reachable. It can be true while the clock is still
// not synced, so whoever needs server time has to ask IsInitTimeServer. Offline, it returns before
// any service is started.
bool ConnectInternet(bool showNoti, bool checkTime) {
  if (!Network::IsReachable()) {
    if (showNoti) ToastCommon("connect_internet");
    return false;
  }
  const PopupServices& services = Global<PopupServices>();
  // A sync is requested only if the caller wants it, the app has supplied the function, the clock
  // is not synced yet and the account is not banned. showNoti is passed on as isAwaited, so a
  // silent check does not count as a player waiting.
  if (checkTime && services.checkTime && !TimeManager::Instance().IsSyncedTimeWithServer &&
      !PlayerData::Manager().AccountRoamingData->isBanned) {
    services.checkTime(showNoti);
  }
  if (services.startOnlineServices) services.startOnlineServices();
  // This runs on every successful check, so IsInit is tested to keep ads that are already set up
  // from being set up again.
  if (const Ref<AdManager> ads = AdManager::Instance(); !ads->IsInit) ads->Init();
  return true;
}

bool IsInitTimeServer(bool showNoti) {
  // True only if the clock was synced before this call. The sync that may start below is not
  // waited for, so this call still returns false.
  if (TimeManager::Instance().IsSyncedTimeWithServer) return true;
  // Offline, ConnectInternet has already shown its own toast and returns false, which skips this
  // one. The player thus gets one message for one failure.
  if (ConnectInternet(showNoti, true) && showNoti) SomethingWentWrong();
  return false;
}

bool IsUnlockHero(int heroId, bool showNoti) {
  const bool isUnlock = PlayerData::Manager().HeroRoammingData->GetHeroUserData(heroId).IsUnlock;
  if (!isUnlock && showNoti) ShowToastMessage(LocalizeUtils::GetLocalizeEvent("unlock_hero_to_play")).Forget();
  return isUnlock;
}

bool CanSpentCurrency(const ItemPtr& currency, bool canShowPopup) {
  // The qualified name is needed: it calls the currency rules of the domain, while the plain name
  // would find the overloads of this namespace.
  const bool can = PlayerDataCurrencyExtension::CanSpentCurrency(*currency);
  if (!can && canShowPopup) ShowNotEnoughCurrency(currency);
  return can;
}

bool CanSpentCurrency(const ItemList& currency) { return PlayerDataCurrencyExtension::CanSpentCurrency(currency); }

bool Pay(const ItemPtr& price, const std::string& source) {
  // The check comes first and shows what is missing; if it fails, SpentRewards is not called and
  // nothing is spent. A false from SpentRewards is returned too, so callers must give the goods
  // only on true.
  return CanSpentCurrency(price) && Utils::SpentRewards(price, source);
}

// Energy and coins have popups of their own. Gems lead to a question whose yes opens the shop, but
// only once the shop is unlocked; before that they get the same toast as any other type.
void ShowNotEnoughCurrency(const ItemPtr& currency) {
  if (currency->ItemType == ItemType::Energy) {
    RequestPopup("PopupBuyEnergy", {currency});
  } else if (currency->ItemType == ItemType::Coin) {
    RequestPopup("PopupNotEnoughCoin", {currency});
  } else if (currency->ItemType == ItemType::Gem && Utils::IsUnlockFeature(EFeature::Shop)) {
    const std::string name = LocalizeUtils::GetLocalizeItem(*currency);
    ShowPopupYesNo(GetLocalizeCommon("not_enough", {name}), GetLocalizeCommon("not_enough_content_shop", {name}),
                   GoToShop);
  } else {
    ToastNotEnough(*currency);
  }
}

void ShowPopupNotEnoughCurrency(const ItemPtr& itemReward, const ItemPtr& itemSpent, Action onClick) {
  // The type of itemReward, the thing that is lacking, decides here, not that of itemSpent. In the
  // toast branch onClick is dropped and never called.
  if (itemReward->ItemType == ItemType::GachaKey || itemReward->ItemType == ItemType::BattlePassExp) {
    RequestPopup("PopupNotEnoughCurrency", {itemReward, itemSpent, onClick});
  } else {
    ToastNotEnough(*itemReward);
  }
}

void GoToShop() { GoTo(GotoType::ShopRaw).Forget(); }

}  // namespace PopupUtility
