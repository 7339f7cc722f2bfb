/*
 * Shows the fishing event's exchange as two tabs of offers, grouped in tiers that open as the
 * season's catch grows. A tab press stores its index and refreshes the popup, which takes the
 * currency and the tiers of that tab and gives each tier a row. The row compares the catch with
 * the tier's requirement, looks up the controller of each offer and hands it the lock.
 */
#include "config/core/localize_utils.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/season_event_records.h"
#include "meta/fishing/event_summer_controller.h"
#include "meta/live_events/event_popups.h"
#include "meta/live_events/tooltip_button.h"
#include "platform/core/bus.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/page_list.h"

namespace {

// Position of the pearl tab. Whatever differs from it is treated as the shell tab, so the order of
// the toggles must match.
constexpr int kGoldTab = 1;

std::string UnlockText(int weight) {
  if (weight == 0) return LocalizeUtils::GetLocalizeEvent("open_from_the_start");
  return LocalizeUtils::GetLocalizeEvent("unlock_exchange_shop", {weight});
}

}  // namespace

/// An offer of the fishing exchange. It stays shut until the season's catch weighs enough.
class UIEventSummerExchangeShopItem : public UIExchangeShopItem {
 public:
  void SetData(std::shared_ptr<ExchangeItemController> controller) override {
    // The pointer is moved into the base class, which leaves the parameter empty, so the lines
    // below read the member.
    UIExchangeShopItem::SetData(std::move(controller));
    const bool isPaidInShells = _controller->Spents->ItemType == ItemType::ExchangeFishShop;
    // Index 0 is for shells alone; whatever else an offer costs, pearls or broken hooks, it takes
    // index 1 and the tinted limit below.
    background->sprite = spritesBackground.at(isPaidInShells ? 0 : 1);
    if (!isPaidInShells) textLimit->SetText(Format("<color=#{0}>{1}</color>", "d17d18", _controller->GetLimit()));
  }

  // Serves both tabs, whatever the name says. The weight is kept so that a tap on a shut offer can
  // name it.
  void SetUnlockGoldShop(bool locked, int weightUnlock) {
    isLock = locked;
    _weightUnlock = weightUnlock;
    goLock->SetActive(isLock);
  }

  void OnClickButtonExchange() override {
    if (!isLock) return UIExchangeShopItem::OnClickButtonExchange();
    PopupUtility::ShowToastMessage(UnlockText(_weightUnlock)).Forget();
  }

 private:
  Ref<Image> background;
  std::vector<Sprite> spritesBackground;  // for what is paid in shells, and for the rest
  Ref<SceneObject> goLock;
  FIELDS(UIEventSummerExchangeShopItem, background, spritesBackground, goLock)
  bool isLock = false;
  int _weightUnlock = 0;
};

/// The offers that open at one weight.
class UIListEventSummerExchangeShopItem : public Component {
 public:
  void SetData(const EventSummerController& controller, int tabIndex, const ExchangeEventSummerItemConfig& tier) {
    // A catch that equals the requirement opens the tier: with 50 required, 49.9 is shut and 50 is
    // open. The whole row shares this one answer.
    const bool isLocked = controller.UserData().totalWeightFish < static_cast<float>(tier.require);
    textRequire->SetText(UnlockText(tier.require));
    ShowRows<UIEventSummerExchangeShopItem>(
        items, "UIEventSummerExchangeShopItem", tier.exchanges,
        [&](UIEventSummerExchangeShopItem& item, const ExchangeExtendItemConfig& offer) {
          item.SetData(tabIndex == kGoldTab ? controller.GetExchangeItemGold(offer.exchangeItemId)
                                            : controller.GetExchangeItem(offer.exchangeItemId));
          item.SetUnlockGoldShop(isLocked, tier.require);
        });
  }

 private:
  Ref<Label> textRequire;
  Ref<Transform> items;
  FIELDS(UIListEventSummerExchangeShopItem, textRequire, items)
};

/// The fishing event's exchanges: one takes shells and broken hooks, the other pearls.
class PopupEventSummerExchangeShop : public PopupOf<EventSummerController, EventExchangePopup> {
 public:
  PopupEventSummerExchangeShop() : PopupOf(ItemType::ExchangeFishShop) {}

  void OnStart() override {
    PopupOf::OnStart();
    tabs->onPressed.Subscribe(this, [this](int tab) {
      // Stored first, because Refresh reads the tab from the field.
      _tabIndex = tab;
      Refresh();
      ZQAnalyticsService::button_click(ButtonClickCategory::summer,
                                       tab == kGoldTab ? ButtonClick::premium_exchange : ButtonClick::normal_exchange,
                                       0);
    });
  }

  // ScreenEventSummer hides its currency bar on the first message and shows it again on the
  // second, so the two must stay paired.
  void OnEnable() override { Bus::Publish(ShowPopupEventSummerExchangeShop{true}); }
  void OnDisable() override { Bus::Publish(ShowPopupEventSummerExchangeShop{false}); }

 private:
  SeasonEvent& Event() const override { return *_controller; }
  void Refresh() override {
    const bool isGold = _tabIndex == kGoldTab;
    // Set ahead of the base refresh, so that it already runs with the currency of the open tab.
    currency = isGold ? ItemType::ExcahngeGoldShop : ItemType::ExchangeFishShop;
    PopupOf::Refresh();
    // The next line takes its icon from the tooltip's data, so this has to come first.
    ShowToolTip->SetData(MakeItem(currency, 1));
    Utils::ShowSprite(iconItemSpent, Utils::GetIcon(*ShowToolTip->Data)).Forget();
    ShowPart(textUnlockGoldShop, isGold);
    ShowRows<UIListEventSummerExchangeShopItem>(
        tiers, "UIListEventSummerExchangeShopItem", _controller->ShopTiers(isGold),
        [this](UIListEventSummerExchangeShopItem& row, const ExchangeEventSummerItemConfig& tier) {
          row.SetData(*_controller, _tabIndex, tier);
        });
  }

  Ref<Image> iconItemSpent;
  Ref<ButtonShowToolTip> ShowToolTip;
  Ref<Tabs> tabs;
  Ref<Transform> tiers;
  Ref<Label> textUnlockGoldShop;
  FIELDS(PopupEventSummerExchangeShop, iconItemSpent, ShowToolTip, tabs, tiers, textUnlockGoldShop)
  int _tabIndex = 0;
};

REGISTER_COMPONENT(UIEventSummerExchangeShopItem)
REGISTER_COMPONENT(UIListEventSummerExchangeShopItem)
REGISTER_COMPONENT(PopupEventSummerExchangeShop)
