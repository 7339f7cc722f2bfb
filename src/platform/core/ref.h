#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <stdexcept>
#include <typeinfo>

#include "platform/core/object.h"

/// Thrown when an empty Ref is used.
struct EmptyRefError : std::logic_error {
  using std::logic_error::logic_error;
};

namespace detail {
[[noreturn]] void ThrowEmptyRef(const std::type_info& pointerType, bool wasSet);
[[noreturn]] void ThrowNotAnObject(const std::type_info& type);

/// The Object behind a class or one of its interfaces.
template <class T>
const Object& ObjectOf(const T& target) {
  if constexpr (std::derived_from<T, Object>) {
    return target;
  } else {
    const auto* object = dynamic_cast<const Object*>(&target);
    if (!object) ThrowNotAnObject(typeid(target));
    return *object;
  }
}
}  // namespace detail

/// Points at an Object, or at one of its interfaces, without owning it. It reads as empty once the target is
/// destroyed, and using it then throws. T may be an incomplete type where the Ref is only stored or passed on.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}

  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(U* pointer) : target(pointer) {
    if (pointer) life = detail::Life(detail::ObjectOf(*pointer));
  }
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(U& object) : Ref(&object) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(const std::shared_ptr<U>& pointer) : Ref(pointer.get()) {}
  template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
  Ref(const Ref<U>& other) : target(other.Get()), life(other.life) {}
  /// From an object and its T part, where T is only declared.
  Ref(Object* object, T* part) : target(part), life(object ? detail::Life(*object) : detail::Life()) {}

  /// Null when empty.
  T* Get() const { return life.IsAlive() ? target : nullptr; }
  /// The target as an Object, without needing T's definition.
  Object* GetObject() const { return life.IsAlive() ? life.Memory() : nullptr; }
  explicit operator bool() const { return life.IsAlive(); }
  /// True for a Ref that had a target which has since been destroyed.
  bool WasDestroyed() const { return life.IsSet() && !life.IsAlive(); }
  void Reset() { *this = nullptr; }

  T* operator->() const {
    if (!life.IsAlive()) [[unlikely]]
      detail::ThrowEmptyRef(typeid(T*), life.IsSet());
    return target;
  }
  T& operator*() const { return *operator->(); }

  /// The target as another class or interface; empty if it is not one.
  template <class U>
  Ref<U> As() const {
    Ref<U> result;
    result.target = dynamic_cast<U*>(GetObject());
    if (result.target) result.life = life;
    return result;
  }
  template <class U>
  bool Is() const {
    return dynamic_cast<U*>(GetObject()) != nullptr;
  }
  /// Unlike Is, false for a class derived from U.
  template <class U>
  bool IsExactly() const {
    const Object* object = GetObject();
    return object && typeid(*object) == typeid(U);
  }

  /// Refs compare by the object that they were given, alive or not, so they can be keys of unordered containers.
  template <class U>
  bool operator==(const Ref<U>& other) const {
    return Identity() == other.Identity();
  }
  template <class U>
  bool operator==(U* pointer) const {
    return GetObject() == (pointer ? &detail::ObjectOf(*pointer) : nullptr);
  }
  bool operator==(std::nullptr_t) const { return !life.IsAlive(); }
  const void* Identity() const { return life.Identity(); }

 private:
  template <class U>
  friend class Ref;
  T* target = nullptr;
  detail::Life life;
};

template <class T>
Ref(T*) -> Ref<T>;

template <class T>
struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& ref) const { return std::hash<const void*>()(ref.Identity()); }
};
