#pragma once

#include "ui/framework/windows/base_popup.h"

class IAPController;
class UIBundle;

/// Shows one offer. Arguments: its product, what to do when the popup has closed, and what opened it for analytics.
class PopupBundle : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;
  void Inject(Scope& scope) override;

 private:
  Task<> Refresh();
  /// Each view is kept, under the name of its product.
  Task<Ref<UIBundle>> GetBundle(std::string shownProduct);

  Ref<Transform> TransformInit;
  FIELDS(PopupBundle, TransformInit)

  std::vector<Ref<UIBundle>> views;
  std::string productId;
  std::function<void()> onClose;
  std::string sourceAnalytic;
  Ref<IAPController> iapController;
  Ref<Scope> resolver;
};

/// Builds the view of an offer from the offer's own template.
Task<Ref<UIBundle>> LoadBundleView(std::string key, Ref<Transform> parent, Ref<Scope> resolver);
