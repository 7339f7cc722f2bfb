#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/pools/release_event.h"
#include "platform/assets/assets.h"

/// One load of an asset, which keeps the asset in memory until it is released. Copies share the load.
class AssetHandle {
 public:
  template <class T>
  static AssetHandle Load(std::string key) {
    return AssetHandle(Hold<T>(std::move(key)));
  }

  bool IsValid() const { return load->has_value(); }
  /// Throws once the handle is released, as does `IsDone`.
  Task<> Completion() const { return load->value(); }
  bool IsDone() const { return load->value().IsDone(); }
  /// T is the type that it was loaded as.
  template <class T>
  std::shared_ptr<T> Result() const {
    return std::static_pointer_cast<T>(load->value().Result());
  }
  void Release() const { load->reset(); }

 private:
  using Loading = Task<std::shared_ptr<void>>;

  template <class T>
  static Loading Hold(std::string key) {
    co_return co_await Assets::LoadAsync<T>(std::move(key));
  }
  explicit AssetHandle(Loading loading) : load(std::make_shared<std::optional<Loading>>(std::move(loading))) {}

  std::shared_ptr<std::optional<Loading>> load;
};

/// Loads assets ahead of time and keeps them, so that they can be looked up without waiting.
class AddressablePreloader : public Object {
 public:
  using Progress = std::function<void(float)>;

  /// `progress` hears a fraction in every frame, and 1 at the end.
  template <class T>
  Task<> PreloadKeysAsync(std::vector<std::string> keys, Progress progress = {}) {
    std::vector<Task<>> loads;
    for (const std::string& key : keys) loads.push_back(CreatePreloadHandle<T>(key));
    co_await Follow(std::move(loads), std::move(progress));
  }
  template <class T>
  Task<> PreloadKeyAsync(std::string key, Progress progress = {}) {
    return PreloadKeysAsync<T>({std::move(key)}, std::move(progress));
  }
  /// Starts the key's load, unless it has been started.
  template <class T>
  Task<> CreatePreloadHandle(const std::string& key) {
    ThrowIfDisposed();
    if (!_handles.contains(key)) _handles.emplace(key, AssetHandle::Load<T>(key));
    return _handles.at(key).Completion();
  }

  /// Throws before the key's preload is complete.
  template <class T>
  std::shared_ptr<T> GetAsset(const std::string& key) const {
    return Loaded(key).Result<T>();
  }
  /// A key names one file, so the list has one entry.
  template <class T>
  std::vector<std::shared_ptr<T>> GetAssets(const std::string& key) const {
    return {GetAsset<T>(key)};
  }

  void Clear();
  void Dispose();
  bool IsDisposed() const { return disposed; }

 private:
  static Task<> Follow(std::vector<Task<>> loads, Progress progress);
  const AssetHandle& Loaded(const std::string& key) const;
  void ThrowIfDisposed() const;

  std::map<std::string, AssetHandle> _handles;
  bool disposed = false;
};

/// Releases a handle with an object or an event. Given none, it releases the handle at once and throws.
namespace HandleBindingExtensions {

AssetHandle BindTo(AssetHandle handle, const Ref<SceneObject>& owner);
AssetHandle BindTo(AssetHandle handle, const Ref<IReleaseEvent>& releaseEvent);

}  // namespace HandleBindingExtensions

/// Disposes of a preloader with an object or an event. Given none, it does so at once and throws.
namespace AddressablePreloaderExtensions {

AddressablePreloader& BindTo(AddressablePreloader& self, const Ref<SceneObject>& owner);
AddressablePreloader& BindTo(AddressablePreloader& self, const Ref<IReleaseEvent>& releaseEvent);

}  // namespace AddressablePreloaderExtensions
