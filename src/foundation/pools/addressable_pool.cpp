/*
 * Keeps instances of one asset for reuse, moving them between a stack of free ones under a holder
 * object and a table of rented ones. Warmup brings the total of both to a target; Rent takes a
 * free instance, growing the pool first if there is none, and wraps it in a PooledObject.
 * Disposing of that wrapper sends the instance back through Return. Loading spans several frames,
 * so a flag holds off other calls meanwhile, and the disposed flag is checked again after waits
 * and callbacks. Disposing of the pool destroys rented and free instances alike.
 */
#include "foundation/pools/addressable_pool.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/logging/debug.h"
#include "foundation/pools/release_event.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/scene/scenes.h"
#include "platform/scene/transform.h"

PooledObject::PooledObject(std::shared_ptr<AddressablePool> pool, Ref<SceneObject> instance, bool isPersistent)
    : IsPersistent(isPersistent), Id(Random::NewGuid()), Pool(pool), Instance(std::move(instance)) {}

void PooledObject::Dispose() {
  // Marked first, because the instance's OnDisable may give it back again.
  if (std::exchange(IsDisposed, true)) return;
  // The link to the pool is weak, so a wrapper that outlives its pool does nothing here.
  if (const auto pool = Pool.lock()) pool->Return(*this);
}

AddressablePool::AddressablePool(std::string poolKey, std::string poolName, bool persistent)
    : key(std::move(poolKey)),
      holder(SceneObject::Create(poolName.empty() ? fmt::format("{0}Pool", key) : std::move(poolName))),
      _persistent(persistent) {
  Scenes::KeepAcrossLoads(*holder);
  // If the holder goes first, its release event disposes of the pool too.
  holder->AddComponent<ComponentReleaseEvent>()->Dispatched.Subscribe(this, &AddressablePool::Dispose);
}

// Only the address is kept, so the scope must outlive its use here. Rent with SpawnOptions
// dereferences it, so this has to be called before.
void AddressablePool::Inject(Scope& scope) { Resolver = &scope; }

Task<> AddressablePool::Warmup(int target, Progress progress, CancelToken cancellationToken) {
  ThrowIfDisposed();
  if (target < 1) throw std::out_of_range("capacity");
  if (_isWarmingUp) throw std::logic_error("This operation cannot be performed until the running Warmup is complete.");

  capacity = target;
  // The target counts rented instances as well. With 3 rented and 2 free, a target of 8 creates 3
  // and a target of 4 destroys 1 free one.
  const int missing = target - InstanceCount();
  if (missing == 0) co_return;
  if (missing > 0) {
    co_await Grow(missing, progress, cancellationToken);
  } else {
    Shrink(-missing);
  }
  if (progress) progress(1);
}

Task<> AddressablePool::Warmup(int target, CancelToken cancellationToken) {
  // Cancellation ends this overload without an exception, which is why the Rent that uses it looks
  // at the token afterwards.
  return Warmup(target, Progress(), std::move(cancellationToken)).WasCancelled();
}

Task<> AddressablePool::Grow(int missing, Progress progress, CancelToken token) {
  _isWarmingUp = true;
  const Task<> fetch = Assets::Fetch(key);
  bool cancelled = false;
  while (!fetch.IsDone() && !cancelled) {
    if (progress) progress(0);
    cancelled = co_await NextFrame(token).WasCancelled();
  }
  // Cleared before anything below can throw; otherwise waiting Rent calls would never go on and
  // later Warmup calls would be refused.
  _isWarmingUp = false;
  if (cancelled) {
    // Warmup has already raised the capacity to the target, so it is put back to what really
    // exists.
    capacity = InstanceCount();
    throw Cancelled();
  }
  fetch.Result();
  // The pool may have been disposed of during the frames spent waiting, and its holder destroyed
  // with it.
  ThrowIfDisposed();
  for (int i = 0; i < missing; ++i) {
    _usableObjects.push_back(Instantiate(key, {.parent = holder->GetTransform(), .active = false}));
  }
}

void AddressablePool::Shrink(int surplus) {
  for (int i = 0; i < surplus; ++i) {
    // Only free instances are taken. One that was destroyed elsewhere comes out as null and just
    // leaves the stack.
    if (const Ref<SceneObject> instance = PopFree()) instance->Destroy();
  }
}

Task<AddressablePool::Rented> AddressablePool::Rent(SpawnOptions options) {
  ThrowIfDisposed();
  while (_isWarmingUp) co_await NextFrame(options.token);
  // With a capacity of 4, all rented, and extraCapacity 2, this warms up to 6 and so adds 2 free
  // instances.
  if (_usableObjects.empty()) co_await Warmup(capacity + options.extraCapacity, Progress(), options.token);
  // What it was to be attached to is gone, so nobody wants it any more.
  if (options.parent.WasDestroyed()) throw Cancelled();

  const Rented rented = Take();
  try {
    Place(*rented, *Resolver, options);
  } catch (...) {
    // A failed placement gives the instance back, so it does not stay listed as rented with nobody
    // holding it.
    rented->Dispose();
    throw;
  }
  // Switched on last, so that its own code first runs with dependencies injected and the transform
  // set.
  rented->Instance->SetActive(true);
  co_return rented;
}

Task<AddressablePool::Rented> AddressablePool::Rent(int extraCapacity, CancelToken cancellationToken) {
  ThrowIfDisposed();
  while (_isWarmingUp) co_await NextFrame(cancellationToken);
  if (_usableObjects.empty()) co_await Warmup(capacity + extraCapacity, cancellationToken);
  if (_usableObjects.empty() && cancellationToken.IsCancelled()) {
    throw std::logic_error("The spawn was cancelled while the pool of " + key + " grew");
  }
  // Unlike the other overload, this one leaves injecting, placing and switching on to the caller.
  co_return Take();
}

void AddressablePool::Place(PooledObject& rented, Scope& resolver, const SpawnOptions& options) {
  rented.Instance->Inject(resolver);
  Transform& transform = rented.Instance->GetTransform();
  transform.SetParent(options.parent, options.worldPositionStays);
  transform.SetLocalPosition(options.position);
  transform.SetLocalRotation(options.rotation);
  // Return reads this to decide whether to restore the local scale. When the world position was
  // kept, the local scale was not simply carried over.
  rented.inheritsScale = options.parent && !options.worldPositionStays;
}

Ref<SceneObject> AddressablePool::PopFree() {
  if (_usableObjects.empty()) throw std::logic_error("The pool of " + key + " has no free object");
  // The most recently returned instance goes out first. It can be null, so callers have to check
  // it.
  Ref<SceneObject> instance = std::move(_usableObjects.back());
  _usableObjects.pop_back();
  return instance;
}

AddressablePool::Rented AddressablePool::Take() {
  ThrowIfDisposed();
  const Ref<SceneObject> instance = PopFree();
  if (!instance) throw std::logic_error("The " + key + " you are trying to use has been destroyed outside the pool");
  instance->BeginRental();
  // This needs the pool to be owned by a shared_ptr; shared_from_this throws otherwise.
  const auto self = std::static_pointer_cast<AddressablePool>(shared_from_this());
  const auto rented = std::make_shared<PooledObject>(self, instance, _persistent);
  // The table shares ownership of the wrapper, so a rental lasts until it is returned, even if the
  // renter drops its pointer.
  _busyObjects.emplace(rented->Id, rented);
  return rented;
}

void AddressablePool::Return(const PooledObject& obj) {
  if (disposed) return Debug::LogError("AddressablePool Is Disposed");
  const Ref<SceneObject> instance = obj.Instance;
  if (!instance) return;

  // What hangs in something that is switched off must not wake up for a moment on its way out of there.
  if (!instance->IsActive()) instance->SetActive(false);
  // It keeps its place in the world, where its last user may still look it up. It must not keep a parent's scale,
  // which would multiply with every use.
  Transform& transform = instance->GetTransform();
  // Read before the move, because changing the parent can rewrite the local scale.
  const Vec3 ownScale = transform.LocalScale();
  transform.SetParent(holder->GetTransform());
  // One that is being destroyed does not move, and must not wait on the stack for the next rent to find it gone.
  if (!instance || transform.Parent() != Ref(&holder->GetTransform())) return;
  if (obj.inheritsScale) transform.SetLocalScale(ownScale);

  instance->EndRental();
  if (instance) instance->SetActive(false);
  const auto record = _busyObjects.extract(obj.Id);
  // Checked again because ending the rental and switching off can run other code, and a disposed
  // pool must not collect instances.
  if (!disposed) _usableObjects.push_back(instance);
}

void AddressablePool::Dispose() {
  if (std::exchange(disposed, true)) return;
  // A rented instance may hang anywhere; the free ones go with the holder.
  std::vector<Ref<SceneObject>> rentedOut;
  // The table is emptied before anything is destroyed, so callbacks find no rentals in it.
  for (const auto& [id, rented] : std::exchange(_busyObjects, {})) {
    if (rented->Instance) rentedOut.push_back(rented->Instance);
  }
  // Sorting by id makes the order of destruction independent of the table's order.
  std::ranges::sort(rentedOut, {}, [](const auto& instance) { return instance->InstanceId(); });
  for (const auto& instance : rentedOut) instance->Destroy();
  capacity = 0;
  _usableObjects.clear();
  // The holder may already be gone when its own release event led here.
  if (holder) holder->Destroy();
}

void AddressablePool::ThrowIfDisposed() const {
  if (disposed) throw ObjectDisposedError("AddressablePool");
}

int AddressablePool::InstanceCount() const { return static_cast<int>(_busyObjects.size() + _usableObjects.size()); }
