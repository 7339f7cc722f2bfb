/*
 * Wraps another runtime and forwards to it. The answers about the product are final, so that a
 * wrapper cannot contradict its source; the steps that change something are open to overriding.
 */
#pragma once

#include <memory>

#include "meta/shop/i_bundle_runtime.h"

/// The base of what adds something to a product. It passes everything on.
class BundleRuntimeDecorator : public IBundleRuntime {
 public:
  std::string ProductId() const final { return _source->ProductId(); }
  bool CanBuy() const final { return _source->CanBuy(); }
  std::string IncludedIn() const final { return _source->IncludedIn(); }
  bool CanShowPopupToastSuccess() const final { return _source->CanShowPopupToastSuccess(); }
  ItemList Rewards() const final { return _source->Rewards(); }
  std::string RewardSource() const final { return _source->RewardSource(); }

  // An override should call this one as well, or the source does not learn of the purchase.
  void BuyBundle() override { _source->BuyBundle(); }
  void Init() override { _source->Init(); }
  void Update() override { _source->Update(); }
  void OnRefreshNextDay() override { _source->OnRefreshNextDay(); }

 protected:
  // The source must not be null, since it is used unchecked.
  explicit BundleRuntimeDecorator(std::shared_ptr<IBundleRuntime> source) : _source(std::move(source)) {}

  std::shared_ptr<IBundleRuntime> _source;
};
