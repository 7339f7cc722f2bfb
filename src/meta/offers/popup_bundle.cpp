/*
 * Shows a single offer in a view loaded from the template that its config names. Initialize reads
 * the arguments, tells the offer that it is shown, and starts Refresh without waiting for it.
 * Refresh hides the views already built and asks GetBundle for the right one, which is built on
 * first need and then reused. On exit the opener's callback runs, and a prompt waiting on it can
 * go on.
 */
#include "meta/offers/popup_bundle.h"

#include "config/shop/offers.h"
#include "meta/offers/ui_bundle.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/iap_controller.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/seasonal_window.h"

REGISTER_COMPONENT(PopupBundle)

Task<Ref<UIBundle>> LoadBundleView(std::string key, Ref<Transform> parent, Ref<Scope> resolver) {
  // The arguments are taken by value because they must outlive this suspension. If the parent is
  // destroyed meanwhile the wait is cancelled, so nothing is built under it.
  co_await Assets::Fetch(key).WithCancellation(parent->Owner().DestroyToken());
  co_return Instantiate<UIBundle>(key, {.parent = parent, .scope = resolver.Get()});
}

void PopupBundle::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  resolver = scope;
  iapController = scope.Resolve<IAPController>();
}

Task<> PopupBundle::Initialize(Args args) {
  productId = args.Get<std::string>(0);
  onClose = args.GetOr<std::function<void()>>(1, {});
  sourceAnalytic = args.GetOr<std::string>(2, {});
  const auto offer = iapController->GetBundleRuntime<BundleRuntime>(productId);
  offer->ShowBundle();
  // An offer with no time left to count, zero or less, gets no timed closing.
  if (const int64_t left = offer->GetTimeRemain(); left > 0) CloseWithSeason(this, left).Forget();
  Refresh().Forget();
  return BasePopup::Initialize(args);
}

Task<> PopupBundle::Refresh() {
  // Hidden before the load, so an earlier offer is not on screen while the new one arrives.
  ShowParts(views, false);
  const Ref<UIBundle> view = co_await GetBundle(productId);
  ShowPart(view, true);
  view->SetData(productId, sourceAnalytic);
}

Task<Ref<UIBundle>> PopupBundle::GetBundle(std::string shownProduct) {
  for (const Ref<UIBundle>& view : views) {
    if (view->Owner().name == shownProduct) co_return view;
  }
  const std::string key = iapController->GetBundleRuntime<BundleRuntime>(shownProduct)->Config()->prefabBundleName;
  const Ref<UIBundle> view = co_await LoadBundleView(key, TransformInit, resolver);
  // The object's name is the key that the search above compares, so renaming it elsewhere would
  // cause a second build.
  view->Owner().name = shownProduct;
  co_return views.emplace_back(view);
}

void PopupBundle::DidPopExit(Args args) {
  BasePopup::DidPopExit(args);
  // Emptied before it is called, so a second exit cannot run the callback again.
  if (const auto callback = std::exchange(onClose, {})) callback();
}

GALLERY(PopupBundle) {
  for (const char* offer : {"bundle_mentor", "remove_ads"}) {
    AddOverMenu(gallery, std::string("offers/") + offer, "PopupBundle", [offer] { return Args{offer}; });
  }
}
