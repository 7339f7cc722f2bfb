#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/pools/spawn_options.h"
#include "platform/core/task.h"
#include "platform/scene/scene_object.h"

class AddressablePool;

/// One rent of an instance. Disposing it gives the instance back, once.
class PooledObject {
 public:
  PooledObject(std::shared_ptr<AddressablePool> pool, Ref<SceneObject> instance, bool isPersistent = false);

  void Dispose();

  bool IsDisposed = false;
  const bool IsPersistent;
  const std::string Id;
  const std::weak_ptr<AddressablePool> Pool;
  const Ref<SceneObject> Instance;
  /// True if the instance was placed so that it takes on its parent's scale.
  bool inheritsScale = false;
};

/// The instances of one template: the free ones, inactive under a holder object, and those that are rented out. It
/// goes with its holder. Game code reaches pools through PoolManager.
class AddressablePool : public Object {
 public:
  using Progress = std::function<void(float)>;
  using Rented = std::shared_ptr<PooledObject>;
  static constexpr int kDefaultGrowth = 15;

  /// Hold it in a shared_ptr. Without a name it is called after its key.
  explicit AddressablePool(std::string key, std::string poolName = {}, bool persistent = false);

  /// Makes or destroys free instances until there are `capacity` in all.
  Task<> Warmup(int capacity, Progress progress, CancelToken cancellationToken = {});
  /// Like the other `Warmup`, but a cancellation ends it quietly.
  Task<> Warmup(int capacity, CancelToken cancellationToken = {});

  /// An instance that is injected, placed and active. The scale is left to the caller.
  Task<Rented> Rent(SpawnOptions options);
  /// An instance as it lies in the pool, for a caller that places it itself.
  Task<Rented> Rent(int extraCapacity = kDefaultGrowth, CancelToken cancellationToken = {});
  /// Injects the instance and sets its parent, position and rotation.
  static void Place(PooledObject& rented, Scope& resolver, const SpawnOptions& options);
  void Return(const PooledObject& obj);
  /// Destroys every instance, rented or free.
  void Dispose();

  void Inject(Scope& scope) override;

  const std::string& Key() const { return key; }
  Ref<SceneObject> Parent() const { return holder; }
  /// The total that the last warm-up aimed at.
  int Capacity() const { return capacity; }
  int UsableObjectsCount() const { return static_cast<int>(_usableObjects.size()); }
  bool IsDisposed() const { return disposed; }

  Ref<Scope> Resolver;

 private:
  void ThrowIfDisposed() const;
  int InstanceCount() const;
  Task<> Grow(int missing, Progress progress, CancelToken token);
  void Shrink(int surplus);
  Ref<SceneObject> PopFree();
  Rented Take();

  std::string key;
  Ref<SceneObject> holder;
  std::map<std::string, Rented> _busyObjects;
  std::vector<Ref<SceneObject>> _usableObjects;
  int capacity = 0;
  bool _isWarmingUp = false;
  bool _persistent;
  bool disposed = false;
};
