#include "foundation/pools/addressable_preloader.h"

#include <algorithm>

#include "platform/core/reactive.h"
#include "platform/core/wait.h"

namespace {

Ref<IReleaseEvent> ReleaseEventOf(const Ref<SceneObject>& owner) {
  return owner ? owner->GetOrAddComponent<ComponentReleaseEvent>() : nullptr;
}

void Bind(const Ref<IReleaseEvent>& event, std::function<void()> release, const char* messageWithoutEvent) {
  if (!event) {
    release();
    throw std::invalid_argument(messageWithoutEvent);
  }
  Observe(event->Dispatched).Take(1).Subscribe(std::move(release));
}

std::function<void()> Disposer(Ref<AddressablePreloader> preloader) {
  return [preloader] {
    if (preloader) preloader->Dispose();
  };
}

}  // namespace

Task<> AddressablePreloader::Follow(std::vector<Task<>> loads, Progress progress) {
  for (;;) {
    const auto done = std::ranges::count_if(loads, &Task<>::IsDone);
    if (done == std::ssize(loads)) break;
    if (progress) progress(static_cast<float>(done) / static_cast<float>(loads.size()));
    co_await NextFrame();
  }
  if (progress) progress(1);
  co_await WhenAll(loads);
}

const AssetHandle& AddressablePreloader::Loaded(const std::string& key) const {
  ThrowIfDisposed();
  const auto found = _handles.find(key);
  if (found == _handles.end()) {
    throw std::logic_error(fmt::format("The key {0} is not preloaded. Call {1}(s) first.", key, "PreloadKey"));
  }
  if (!found->second.IsDone()) {
    throw std::logic_error(fmt::format("Preloading of the key {0} is not completed yet.", key));
  }
  return found->second;
}

void AddressablePreloader::Clear() {
  ThrowIfDisposed();
  _handles.clear();
}

void AddressablePreloader::Dispose() {
  _handles.clear();
  disposed = true;
}

void AddressablePreloader::ThrowIfDisposed() const {
  if (disposed) throw ObjectDisposedError("AddressablePreloader");
}

AssetHandle HandleBindingExtensions::BindTo(AssetHandle handle, const Ref<SceneObject>& owner) {
  Bind(
      ReleaseEventOf(owner), [handle] { handle.Release(); },
      "owner is null so the handle can't be bound and will be released immediately.");
  return handle;
}

AssetHandle HandleBindingExtensions::BindTo(AssetHandle handle, const Ref<IReleaseEvent>& releaseEvent) {
  Bind(
      releaseEvent, [handle] { handle.Release(); },
      "releaseEvent is null so the handle can't be bound and will be released immediately.");
  return handle;
}

AddressablePreloader& AddressablePreloaderExtensions::BindTo(AddressablePreloader& self,
                                                             const Ref<SceneObject>& owner) {
  Bind(ReleaseEventOf(owner), Disposer(self),
       "owner is null so the preloader can't be bound and will be disposed immediately.");
  return self;
}

AddressablePreloader& AddressablePreloaderExtensions::BindTo(AddressablePreloader& self,
                                                             const Ref<IReleaseEvent>& releaseEvent) {
  Bind(releaseEvent, Disposer(self),
       "releaseEvent is null so the preloader can't be bound and will be disposed immediately.");
  return self;
}
