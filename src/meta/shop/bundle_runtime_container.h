#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "meta/shop/i_bundle_runtime.h"

/// Everything that is for sale, by product and in the order in which it was added.
class BundleRuntimeContainer {
 public:
  explicit BundleRuntimeContainer(Ref<Scope> resolver = {}) : resolver(std::move(resolver)) {}

  /// Refuses a second runtime of one product, which is logged.
  void Add(std::shared_ptr<IBundleRuntime> runtime);
  /// Null when there is none.
  std::shared_ptr<IBundleRuntime> Get(const std::string& productId) const;
  int Count() const { return static_cast<int>(_bundleRunetimes.size()); }

  // One that fails is logged, and does not keep the others from their turn.

  /// Initialises the offers that were added since the last call.
  void Init();
  void Update() { ForEach(&IBundleRuntime::Update); }
  void NewDay() { ForEach(&IBundleRuntime::OnRefreshNextDay); }

 private:
  void ForEach(void (IBundleRuntime::*step)(), size_t first = 0);

  std::vector<std::shared_ptr<IBundleRuntime>> _bundleRunetimes;
  std::map<std::string, std::shared_ptr<IBundleRuntime>> _cacheBundle;
  size_t initialized = 0;
  Ref<Scope> resolver;
};
