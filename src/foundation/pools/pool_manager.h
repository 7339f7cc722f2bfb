#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/pools/request_result.h"
#include "foundation/pools/spawn_options.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/scene/transform.h"

class AddressablePool;

/// Names a pooled template. An object spawned by a text key has its scale set to one unless a scale is given; one
/// spawned by an AssetRef keeps the scale that it has. Both share the key's pool.
struct PoolKey {
  PoolKey(std::string key) : key(std::move(key)) {}
  PoolKey(std::string_view key) : key(key) {}
  PoolKey(const char* key) : key(key) {}
  PoolKey(const AssetRef& reference) : key(reference.key), keepsScale(true) {}

  std::string key;
  bool keepsScale = false;
};

/// Hands out and takes back everything that the game shows many times over: enemies, projectiles, effects, texts.
/// There is one pool per key, made on the first request. A spawn that finds a free object is done when it returns.
///
///     auto bomb = co_await PoolManager::Spawn(bulletPrefab, {.position = muzzle, .token = token});
namespace PoolManager {

/// Starts afresh for a scene: its pools hang under `groupPool` and go with it, and `resolver` injects what they hand
/// out.
void Initialize(Ref<Scope> resolver, SceneObject& groupPool);
/// Keeps the pools that there are, and registers empty ones for the keys if `prePool` is set.
void Initialize(Ref<Scope> resolver, SceneObject& groupPool, const std::vector<std::string>& prePoolAddresses,
                bool prePool);
/// Forgets all pools and disposes the resolver.
void Cleanup();

/// The object is active, injected and placed. On failure or cancellation nothing is handed out.
Task<Ref<SceneObject>> Spawn(PoolKey key, SpawnOptions options = {});
Task<Ref<SceneObject>> Spawn(PoolKey key, Vec3 position, Quat rotation, Ref<Transform> parent = {});
/// Gives the object back after `delay` seconds of game time, and ends only then.
Task<Ref<SceneObject>> SpawnAndWait(PoolKey key, float delay, SpawnOptions options = {});
/// Like `SpawnAndWait`, but it ends as soon as the object is out.
Task<Ref<SceneObject>> SpawnTimed(PoolKey key, float delay, SpawnOptions options = {});

/// Does nothing for an object that is gone, is back already or never came from a pool.
void Despawn(const Ref<SceneObject>& clone);
/// Does nothing once that use of the object is over. Keep a Rental for anything that is given back later.
inline void Despawn(const Rental& rental) { Despawn(rental.Get()); }
template <class T>
void Despawn(const std::vector<Ref<T>>& clones) {
  for (const Ref<T>& clone : clones) {
    if (clone) Despawn(clone->Owner());
  }
}
/// From this call on nobody else can give the object back. A cancellation gives it back early.
Task<> Despawn(Ref<SceneObject> clone, float delay, CancelToken token = {});
void DespawnAll(bool shouldCheckPersistent = false);

/// Destroys the key's pool with all its objects, also those that are out.
void Release(const std::string& key);
/// Brings the key's pool to `amount` instances in all.
Task<> PrePool(PoolKey key, int amount, CancelToken token = {});
/// Null if the key has no pool.
std::shared_ptr<AddressablePool> FindPool(const std::string& key);

/// A spawn that is set up step by step and answers with a result instead of throwing.
class Builder {
 public:
  explicit Builder(PoolKey key) : _key(std::move(key.key)) {}

  Builder& SetPosition(Vec3 position);
  Builder& SetRotation(Quat rotation);
  Builder& SetScale(Vec3 scale);
  Builder& SetParent(Ref<Transform> parent, bool worldPositionStays = false);
  Builder& SetExtraCapacity(int capacity);
  Builder& SetPersistent(bool isPersistent);
  Builder& SetCancellationToken(CancelToken token);
  /// Seconds of game time.
  Builder& SetDelayRequest(float delay);
  /// Uses the request up. The scale, one unless set, is there before the object becomes active.
  Task<RequestResult<Ref<SceneObject>>> CallRequest();
  void Dispose() { *this = Builder(""); }

 private:
  std::string _key;
  SpawnOptions options;
  float _delayRequest = 0;
};
using ISpawnRequestOption = Builder;

inline Builder CreateSpawnRequest(PoolKey key) { return Builder(std::move(key)); }

}  // namespace PoolManager
