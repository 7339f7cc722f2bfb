/*
 * Lists the packs of a star event as cards, those that can be bought first, in a frame as wide as
 * the widest card needs. Each card listens to its pack and has the whole list drawn anew when the
 * pack changes, so that a used-up pack moves to the end.
 */
#include <algorithm>

#include "meta/shop/iap_controller.h"
#include "meta/star_event/event_star_pack.h"
#include "meta/star_event/event_star_window.h"
#include "platform/core/scope.h"
#include "platform/ui/rect_transform.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/ui_base_tab_content.h"

/// A pack in the list.
class UIEventStarBundleItem : public EventBundleCard {
 public:
  /// `refresh` orders the list anew once the pack was taken.
  void SetData(const std::shared_ptr<EventStarPackRuntime>& pack, Ref<IRefresh> refresh) {
    EventBundleCard::SetData(pack);
    // The list may give this card another pack on the next redraw. The old subscription is dropped
    // so that the card answers only for the pack it shows.
    purchases.Dispose();
    purchases = pack->OnRefresh.Subscribe(this, [refresh] { refresh->OnRefresh().Forget(); });
  }

  /// Rewards beyond the third make it wider.
  static float GetPreferWidth(const EventStarPackRuntime& pack) {
    constexpr float kWidth = 1134;
    constexpr float kWidthOfSlot = 200;
    constexpr int kSlots = 3;
    // Five rewards give 1134 + 2 * 200 = 1534, while three or fewer stay at 1134. The size is
    // signed, so fewer than three give a negative difference that the maximum lifts to 0.
    return kWidth + kWidthOfSlot * static_cast<float>(std::max<int>(0, std::ssize(pack.Config.rewards) - kSlots));
  }

  void Refresh() override {
    EventBundleCard::Refresh();
    const bool costsAd = _controller->Config.rewardType == RewardType::Ads;
    bgAds->SetActive(costsAd);
    bgNotAds->SetActive(!costsAd);
    if (goRemain->IsActiveSelf()) ShowPart(buttonAds->TimeRemain, false);  // One countdown is enough.
  }

 private:
  Ref<SceneObject> bgAds;
  Ref<SceneObject> bgNotAds;
  FIELDS(UIEventStarBundleItem, bgAds, bgNotAds)
  Subscription purchases;
};

/// The packs of the star event. Argument: `EventStarDataSource`.
class PopupEventStarPack : public EventStarWindow<>, public IRefresh {
 public:
  void Inject(Scope& scope) override {
    EventStarWindow::Inject(scope);
    offers = scope.Resolve<IAPController>();
  }

  Task<> Initialize(Args args) override {
    // Read before the base starts, since SecondsLeft goes through this controller.
    args.Read(_controller);
    return EventStarWindow::Initialize(args);
  }

  Task<> OnRefresh() override {
    Refresh();
    return {};
  }

 private:
  void Refresh() override {
    // Comes before the sorting, which asks every pack whether it can be bought.
    offers->NewDay();
    // A copy, so that sorting leaves the controller's own order alone.
    auto packs = _controller.Controller->Packs;
    // False sorts before true, so a pack with id 5 that can be bought comes before a used-up one
    // with id 1.
    std::ranges::sort(packs, {}, [](const auto& pack) { return std::pair(!pack->CanBuy(), pack->Config.bundleId); });
    float width = 0;
    for (const auto& pack : packs) width = std::max(width, UIEventStarBundleItem::GetPreferWidth(*pack));
    frame->SetSize(kAxisX, width + frameMargin);
    _scroller->Show<UIEventStarBundleItem>(
        packs, [this](UIEventStarBundleItem& row, const auto& pack) { row.SetData(pack, Ref<IRefresh>(this)); });
    // Each redraw goes back to the start of the list.
    _scroller->scrollRect->SetScrollPosition(0);
  }

  Ref<PageList> _scroller;
  Ref<RectTransform> frame;
  float frameMargin = 0;  // what it is wider than the widest pack
  FIELDS(PopupEventStarPack, _scroller, frame, frameMargin)
  Ref<IAPController> offers;
};

REGISTER_COMPONENT(UIEventStarBundleItem)
REGISTER_COMPONENT(PopupEventStarPack)
