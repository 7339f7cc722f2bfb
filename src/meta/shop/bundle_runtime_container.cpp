/*
 * Keeps each runtime in a list, which sets the order of calls, and in a map for lookup by product.
 */
#include "meta/shop/bundle_runtime_container.h"

#include "platform/core/log.h"
#include "platform/core/scope.h"

void BundleRuntimeContainer::Add(std::shared_ptr<IBundleRuntime> runtime) {
  const std::string productId = runtime->ProductId();
  // The map is tried first, so a duplicate does not reach the list.
  if (!_cacheBundle.try_emplace(productId, runtime).second) return Log::Error("\"{}\" is for sale twice", productId);
  if (resolver) runtime->Inject(*resolver);
  _bundleRunetimes.push_back(std::move(runtime));
}

std::shared_ptr<IBundleRuntime> BundleRuntimeContainer::Get(const std::string& productId) const {
  const auto found = _cacheBundle.find(productId);
  return found == _cacheBundle.end() ? nullptr : found->second;
}

void BundleRuntimeContainer::Init() {
  // The new count is stored before any step runs: with 3 done and 5 held, indices 3 and 4 get
  // their turn, and one that fails is not tried again.
  ForEach(&IBundleRuntime::Init, std::exchange(initialized, _bundleRunetimes.size()));
}

void BundleRuntimeContainer::ForEach(void (IBundleRuntime::*step)(), size_t first) {
  for (size_t index = first; index < _bundleRunetimes.size(); ++index) {
    const std::shared_ptr<IBundleRuntime> runtime = _bundleRunetimes[index];
    try {
      (*runtime.*step)();
    } catch (...) {
      Log::Exception(runtime->ProductId());
    }
  }
}
