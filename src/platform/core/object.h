#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

#include "platform/core/cancel.h"

class Object;
class Scope;

namespace detail {

/// Watches an Object without keeping it.
class Life {
 public:
  Life() = default;
  explicit Life(const Object& object);
  Life(const Life& other) : record(other.record) {
    if (record) ++record->watchers;
  }
  Life(Life&& other) noexcept : record(std::exchange(other.record, nullptr)) {}
  Life& operator=(Life other) noexcept {
    std::swap(record, other.record);
    return *this;
  }
  ~Life() {
    if (record && --record->watchers == 0) delete record;
  }

  bool IsSet() const { return record != nullptr; }
  bool IsAlive() const { return record && record->alive; }
  /// The object while its memory exists, which can be longer than it is alive.
  Object* Memory() const { return record ? record->object : nullptr; }
  const void* Identity() const { return record; }

 private:
  friend class ::Object;
  struct Record {
    Object* object;
    uint32_t watchers = 1;
    bool alive = true;
  };
  Record* record = nullptr;
};

}  // namespace detail

/// The base of everything that a Ref can point at, that owns a subscription, or that has a member coroutine:
/// scene objects, components, services, states. Interfaces do not derive from it; the classes that implement them do.
///
/// A member coroutine keeps an object that is held by shared_ptr (as all in a scene or a Scope are) in memory until it
/// ends. If an object held in any other way goes first, its coroutines end cancelled instead of resuming.
class Object : public std::enable_shared_from_this<Object> {
 public:
  Object() { life.record = new detail::Life::Record{this}; }
  /// A copy is another object: what pointed at the first does not point at it.
  Object(const Object&) : Object() {}
  Object& operator=(const Object&) { return *this; }
  virtual ~Object();

  bool IsAlive() const { return life.IsAlive(); }
  /// Cancelled when this object is destroyed.
  CancelToken DestroyToken() const;

  /// Takes the services that this object needs: `battleData = scope.Resolve<BattleData>();`.
  virtual void Inject(Scope& scope) {}

 protected:
  void CancelDestroyToken();
  /// From here on every Ref to this object reads as empty, though its memory may remain.
  void EndLife();

 private:
  friend class detail::Life;
  friend class Scope;
  detail::Life life;
  mutable std::optional<CancelSource> destroyed;
  bool ending = false;
};

inline detail::Life::Life(const Object& object) : Life(object.life) {}
