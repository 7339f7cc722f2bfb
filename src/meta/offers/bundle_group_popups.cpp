/*
 * Shows the offers of one category in three kinds of popup, and a single offer as a plain list.
 * The base class takes the category from the arguments and calls Restart, and does so again after
 * a purchase or a shop refresh while the popup is open. Two of the popups then reorder the shared
 * category so that the offers to show come first, and use the returned count as their range; the
 * one with buttons keeps the order and hides the buttons it can't use. Views are bound by product
 * id, and the offers stay in the category.
 */
#include "meta/offers/bundle_group_popups.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/rewards/reward_lists.h"
#include "meta/offers/bundle_groups.h"
#include "meta/offers/popup_bundle.h"
#include "meta/offers/ui_bundle.h"
#include "meta/shop/bundle_runtime.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/services/store_client.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/rect_transform.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/small_widgets.h"

REGISTER_COMPONENT(PopupBundleGroup)
REGISTER_COMPONENT(PopupBundleGroupScrolling)
REGISTER_COMPONENT(PopupBundleGroupScrollingNew)
REGISTER_COMPONENT(UIBundleGroupContent)

using ZQAnalyticsServiceSource::ProductShowTypeClickNext;
using ZQAnalyticsServiceSource::ProductShowTypeClickOpen;

void BundleGroupPopup::OnCreate() {
  BasePopup::OnCreate();
  // The messages can arrive before the first Initialize, when there is no category yet, or while
  // the popup is closed. Both are skipped, since the next opening restarts it anyway.
  const auto restartIfOpen = [this] {
    if (Owner().IsActive() && bundleDatas) Restart();
  };
  Bus::Subscribe<AfterBuyIAPComplete>(this, restartIfOpen);
  Bus::Subscribe<RefreshScreenShop>(this, restartIfOpen);
}

Task<> BundleGroupPopup::Initialize(Args args) {
  // The first argument must be the category, held as a shared pointer. It is stored before
  // Restart, which reads it.
  bundleDatas = args.Get<std::shared_ptr<BundleCategoryDatas>>(0);
  Restart();
  return BasePopup::Initialize(args);
}

void PopupBundleGroup::OnCreate() {
  BundleGroupPopup::OnCreate();
  for (int i = 0; i < std::ssize(buttonBundles); ++i) {
    // The index is captured by value, so each button keeps its own.
    buttonBundles[i]->AddListener(this, [this, i] {
      selectBundle = i;
      Refresh();
    });
  }
}

void PopupBundleGroup::Restart() {
  const auto& offers = bundleDatas->bundles;
  // Selects the first offer that can show and has a button: if offer 0 has ended and 1 and 2 can
  // show, 1 is chosen. When none qualifies, the selection stays as it was.
  for (int i = 0; i < std::min(std::ssize(buttonBundles), std::ssize(offers)); ++i) {
    if (!offers[i]->CanShowBundle()) continue;
    selectBundle = i;
    break;
  }
  Refresh();
}

void PopupBundleGroup::Refresh() {
  const auto& offers = bundleDatas->bundles;
  // Runs over the buttons rather than the offers, so that buttons beyond the last offer are hidden
  // too.
  for (int i = 0; i < std::ssize(buttonBundles); ++i) {
    const bool isShown = i < std::ssize(offers) && offers[i]->CanShowBundle();
    ShowPart(buttonBundles[i], isShown);
    if (!isShown) continue;
    buttonBundles[i]->SetText(LocalizeUtils::GetProductName(offers[i]->ProductId()));
    buttonBundles[i]->SetActiveButton(i == selectBundle, true);
  }
  content->SetData(offers.at(selectBundle)->ProductId(), ProductShowTypeClickOpen);
}

void PopupBundleGroupScrolling::Restart() {
  // Sorting comes before the reload: afterwards the indexes below bundleCount are just the offers
  // that can show, and the list asks for no others.
  bundleCount = bundleDatas->SortShown();
  scroller->Delegate() ? scroller->ReloadData(0) : scroller->SetDelegate(this);
  empty->SetActive(bundleCount == 0);
}

float PopupBundleGroupScrolling::GetCellViewSize(RecyclingList&, int) {
  // The views stand side by side, so the size of a cell is the width of its prefab.
  return contentPrefab->GetComponent<RectTransform>()->Size().x;
}

Task<Ref<ListCell>> PopupBundleGroupScrolling::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  // All offers share one prefab, already at hand, so nothing is awaited and a recycled view is
  // simply bound to another product.
  const Ref<UIBundle> cell = list->GetCellView<UIBundle>(*contentPrefab);
  cell->SetData(bundleDatas->bundles.at(dataIndex)->ProductId());
  co_return cell;
}

void PopupBundleGroupScrollingNew::Inject(Scope& scope) {
  BundleGroupPopup::Inject(scope);
  // Kept for the views that are built later, when a page is first asked for.
  resolver = scope;
}

void PopupBundleGroupScrollingNew::OnCreate() {
  BundleGroupPopup::OnCreate();
  prevButton->onClick.Subscribe(this, [this] { Step(-1); });
  nextButton->onClick.Subscribe(this, [this] { Step(1); });
}

void PopupBundleGroupScrollingNew::Restart() {
  selectBundle = 0;
  Refresh().Forget();
}

void PopupBundleGroupScrollingNew::Step(int bundles) {
  isNextClickForAnalytics = true;
  // With three offers, a step forward from 2 stays at 2. With none, the inner max keeps the upper
  // bound at 0, as clamp needs a bound that is not below the lower one.
  selectBundle = std::clamp(selectBundle + bundles, 0, std::max(bundleCount - 1, 0));
  Refresh().Forget();
}

Task<> PopupBundleGroupScrollingNew::Refresh() {
  // Sorted and counted anew for each page, because offers run out while the popup is open. The
  // dots, the arrows and the page below all rely on this count.
  bundleCount = bundleDatas->SortCountingDown();
  pagination->SetMaxCells(bundleCount);
  pagination->Init();
  empty->SetActive(bundleCount == 0);
  // The popup's own close button is needed only when there is no offer, since a shown view brings
  // its own.
  ShowPart(buttonClose, bundleCount == 0);
  ShowPart(nextButton, selectBundle < bundleCount - 1);
  ShowPart(prevButton, selectBundle > 0);
  if (bundleCount > 0) pagination->ActiveDot(selectBundle);
  return ShowBundle(selectBundle);
}

Task<> PopupBundleGroupScrollingNew::ShowBundle(int index) {
  // The old view is put away before the new one loads, so it can't be seen or pressed under the
  // new page's arrows and dots.
  if (currentBundle) currentBundle->GetTransform().SetParent(reusePlacement, false);
  currentBundle = nullptr;
  if (bundleCount == 0) co_return;

  const BundleConfigItem* offer = bundleDatas->bundles.at(index)->Config();
  // Reading the flag also clears it, so only the view that follows an arrow press counts as a next
  // click; a restart counts as an opening.
  const char* source =
      std::exchange(isNextClickForAnalytics, false) ? ProductShowTypeClickNext : ProductShowTypeClickOpen;
  // If request 1 is still loading when an arrow makes request 2, the first finds 1 != 2 and stops.
  // Its view stays among the built ones, ready for a later visit.
  const int request = ++requests;
  const Ref<UIBundle> view = co_await GetView(offer);
  // Another page may have been asked for while this one loaded.
  if (request != requests) co_return;
  view->GetTransform().SetParent(contentPlacement, false);
  currentBundle = view;
  // Bound again even when the view was built earlier, as the offer may have changed since.
  view->SetData(offer->productId, source);
  view->SetActiveButtonClose(true);
}

Task<Ref<UIBundle>> PopupBundleGroupScrollingNew::GetView(const BundleConfigItem* offer) {
  // A view is built once for each product and found again by its object's name, which is set to
  // the product id below. Two offers with the same prefab still get separate views.
  for (const Ref<UIBundle>& view : inActiveBundle) {
    if (view->Owner().name == offer->productId) co_return view;
  }
  const Ref<UIBundle> view = co_await LoadBundleView(offer->prefabBundleName, reusePlacement, resolver);
  view->Owner().name = offer->productId;
  co_return inActiveBundle.emplace_back(view);
}

void UIBundleGroupContent::OnCreate() {
  // The product is read at the press, so this one listener serves whichever offer SetUp stored
  // last.
  m_IAPButton->AddListener(this, [this] { Utils::PurchaseWithId(product); });
}

void UIBundleGroupContent::SetUp(const BundleConfigItem& offer) {
  product = offer.productId;
  m_ListRewards->SetData(Utils::ConvertBaseItem(offer.rewards));
  m_TitleTxt->SetText(LocalizeUtils::GetProductName(product));
  m_DescTxt->SetText(LocalizeUtils::GetProductDescription(product));
  m_IAPButton->SetText(StoreClient().PriceText(product));
  // The icon is optional in a layout; the other parts must be there.
  if (m_IconImg) Utils::ShowSprite(m_IconImg, Utils::GetSpriteAtlasMainMenu(offer.icon)).Forget();
}
