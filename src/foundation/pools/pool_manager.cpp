#include "foundation/pools/pool_manager.h"

#include <map>
#include <unordered_map>

#include "foundation/logging/debug.h"
#include "foundation/pools/addressable_pool.h"
#include "foundation/pools/release_event.h"
#include "platform/core/global.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/draw/particle_system.h"

namespace {

using Rented = AddressablePool::Rented;
using SpawnResult = RequestResult<Ref<SceneObject>>;

struct Pools {
  /// What is out, by instance id.
  std::map<int, Rented> Links;
  std::unordered_map<std::string, std::shared_ptr<AddressablePool>> keyPoolMap;
  Ref<Transform> GroupPool;
  Ref<Scope> s_resolver;
};

Pools& State() { return Global<Pools>(); }

std::shared_ptr<AddressablePool> FindOrCreatePool(const std::string& key, bool persistent) {
  if (auto pool = PoolManager::FindPool(key)) return pool;
  Pools& state = State();
  if (!state.GroupPool || !state.s_resolver) throw std::logic_error("PoolManager is not initialized; asked for " + key);
  const auto pool = std::make_shared<AddressablePool>(key, "AddressablePool (" + key + ")", persistent);
  pool->Inject(*state.s_resolver);
  pool->Parent()->GetTransform().SetParent(state.GroupPool);
  // Even when the manager has forgotten it, a pool lasts as long as its holder, to take its objects along.
  pool->Parent()->GetComponent<ComponentReleaseEvent>()->Dispatched.Subscribe([pool] {});
  state.keyPoolMap.emplace(key, pool);
  return pool;
}

Ref<SceneObject> Register(const Rented& rented) {
  State().Links.try_emplace(rented->Instance->InstanceId(), rented);
  return rented->Instance;
}

/// Null if the object is not out.
Rented Unregister(const SceneObject& clone) {
  auto link = State().Links.extract(clone.InstanceId());
  return link ? std::move(link.mapped()) : nullptr;
}

/// Objects of a pool that has ended are about to be destroyed, and have nowhere to go back to.
void GiveBack(const Rented& rented) {
  const auto pool = rented ? rented->Pool.lock() : nullptr;
  if (pool && !pool->IsDisposed()) rented->Dispose();
}

Task<SpawnResult> RunRequest(std::string key, SpawnOptions options, float delay) {
  if (key.empty()) co_return SpawnResult::Failure("Key " + key + " can not be null or empty.");
  Rented rented;
  SpawnResult result = SpawnResult::Cancelled("Task had been cancelled!");
  try {
    if (delay > 0) co_await Delay(delay, options.token);
    rented = co_await FindOrCreatePool(key, options.isPersistent)->Rent(options.extraCapacity, options.token);
    if (options.parent.WasDestroyed()) throw Cancelled();
    AddressablePool::Place(*rented, *State().s_resolver, options);
    rented->Instance->GetTransform().SetLocalScale(options.scale.value_or(Vec3(1)));
    rented->Instance->SetActive(true);
    co_return SpawnResult::Success(Register(rented));
  } catch (const Cancelled&) {
  } catch (const ObjectDisposedError&) {  // The scene has ended meanwhile.
  } catch (const std::exception& error) {
    result = SpawnResult::Failure(std::string("Exception Msg: ") + error.what());
  }
  GiveBack(rented);
  co_return result;
}

}  // namespace

void PoolManager::Initialize(Ref<Scope> resolver, SceneObject& groupPool) {
  State() = {.GroupPool = groupPool.GetTransform(), .s_resolver = std::move(resolver)};
  Global<EffectDespawner>().despawn = [](SceneObject& effect) {
    const Rental rental(effect);
    Despawn(rental);
    return !rental;
  };
}

void PoolManager::Initialize(Ref<Scope> resolver, SceneObject& groupPool,
                             const std::vector<std::string>& prePoolAddresses, bool prePool) {
  State().GroupPool = groupPool.GetTransform();
  State().s_resolver = std::move(resolver);
  if (!prePool) return;
  for (const std::string& key : prePoolAddresses) FindOrCreatePool(key, false);
}

void PoolManager::Cleanup() {
  State().keyPoolMap.clear();
  State().Links.clear();
  if (State().s_resolver) State().s_resolver->Dispose();
}

Task<Ref<SceneObject>> PoolManager::Spawn(PoolKey key, SpawnOptions options) {
  Rented rented;
  try {
    rented = co_await FindOrCreatePool(key.key, options.isPersistent)->Rent(options);
  } catch (const ObjectDisposedError&) {
    throw Cancelled();  // The scene has ended meanwhile.
  }
  if (options.scale || !key.keepsScale) rented->Instance->GetTransform().SetLocalScale(options.scale.value_or(Vec3(1)));
  co_return Register(rented);
}

Task<Ref<SceneObject>> PoolManager::Spawn(PoolKey key, Vec3 position, Quat rotation, Ref<Transform> parent) {
  return Spawn(std::move(key), {.position = position, .rotation = rotation, .parent = std::move(parent)});
}

Task<Ref<SceneObject>> PoolManager::SpawnAndWait(PoolKey key, float delay, SpawnOptions options) {
  const Ref<SceneObject> clone = co_await Spawn(std::move(key), options);
  co_await Despawn(clone, delay, options.token);
  co_return clone;
}

Task<Ref<SceneObject>> PoolManager::SpawnTimed(PoolKey key, float delay, SpawnOptions options) {
  const Ref<SceneObject> clone = co_await Spawn(std::move(key), options);
  Despawn(clone, delay, options.token).Forget();
  co_return clone;
}

void PoolManager::Despawn(const Ref<SceneObject>& clone) {
  if (clone) GiveBack(Unregister(*clone));
}

Task<> PoolManager::Despawn(Ref<SceneObject> clone, float delay, CancelToken token) {
  if (!clone) co_return Debug::LogWarning("Despawning a null object: null");
  const Rented rented = Unregister(*clone);
  if (!rented) co_return Debug::LogWarning("Despawning an object that was not spawned from a pool: " + clone->name);
  const bool cancelled = co_await Delay(delay, token).WasCancelled();
  GiveBack(rented);
  if (cancelled) throw Cancelled();
}

void PoolManager::DespawnAll(bool shouldCheckPersistent) {
  // A copy, because an object that is switched off may spawn or give back others.
  for (const auto& [id, rented] : std::map(State().Links)) {
    if (rented->IsDisposed || (shouldCheckPersistent && rented->IsPersistent)) continue;
    State().Links.erase(id);
    GiveBack(rented);
  }
}

void PoolManager::Release(const std::string& key) {
  if (const auto entry = State().keyPoolMap.extract(key)) entry.mapped()->Dispose();
}

Task<> PoolManager::PrePool(PoolKey key, int amount, CancelToken token) {
  co_await FindOrCreatePool(key.key, false)->Warmup(amount, token);
}

std::shared_ptr<AddressablePool> PoolManager::FindPool(const std::string& key) {
  const auto found = State().keyPoolMap.find(key);
  return found != State().keyPoolMap.end() ? found->second : nullptr;
}

namespace PoolManager {

Builder& Builder::SetPosition(Vec3 position) {
  options.position = position;
  return *this;
}

Builder& Builder::SetRotation(Quat rotation) {
  options.rotation = rotation;
  return *this;
}

Builder& Builder::SetScale(Vec3 scale) {
  options.scale = scale;
  return *this;
}

Builder& Builder::SetParent(Ref<Transform> parent, bool worldPositionStays) {
  options.parent = std::move(parent);
  options.worldPositionStays = worldPositionStays;
  return *this;
}

Builder& Builder::SetExtraCapacity(int capacity) {
  options.extraCapacity = capacity;
  return *this;
}

Builder& Builder::SetPersistent(bool isPersistent) {
  options.isPersistent = isPersistent;
  return *this;
}

Builder& Builder::SetCancellationToken(CancelToken token) {
  options.token = std::move(token);
  return *this;
}

Builder& Builder::SetDelayRequest(float delay) {
  _delayRequest = delay;
  return *this;
}

Task<SpawnResult> Builder::CallRequest() {
  Builder request = *this;
  Dispose();
  return RunRequest(std::move(request._key), std::move(request.options), request._delayRequest);
}

}  // namespace PoolManager
