#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

class Component;
class SceneObject;
struct ValueType;

/// How to make, read, write and copy objects of one class without knowing the class.
struct TypeInfo {
  const std::type_info* type = nullptr;
  const ValueType* value = nullptr;
  bool polymorphic = false;
  // Each is null where it does not apply.
  std::shared_ptr<void> (*createShared)() = nullptr;
  void* (*createOwned)() = nullptr;
  Component* (*addTo)(SceneObject& owner) = nullptr;
  std::string_view name;  // set by registration
};

/// An object's address and type, both those of its most derived class.
struct AnyObject {
  void* address = nullptr;
  const std::type_info* type = nullptr;

  /// The address of its part of the given class, or null when it has none.
  void* As(const std::type_info& base) const { return As(base.name()); }
  /// Takes the class by its mangled name, which is known even where the class is only declared.
  void* As(const char* mangledName) const;
};

/// The types that REGISTER_TYPE and REGISTER_COMPONENT have made known. It is complete before `main` starts.
namespace TypeRegistry {

bool Add(std::string_view name, TypeInfo info);
const TypeInfo* Find(std::string_view name);
const TypeInfo* Find(const std::type_info& type);
/// Sorted by name.
std::vector<const TypeInfo*> All();

bool Derives(const std::type_info& type, const std::type_info& base);
std::string NameOf(const std::type_info& type);
/// The result points at the `base` part of the new object.
std::shared_ptr<void> Create(std::string_view name, const std::type_info& base);

}  // namespace TypeRegistry

namespace detail {

template <class T, template <class...> class Template>
inline constexpr bool kIs = false;
template <template <class...> class Template, class... Arguments>
inline constexpr bool kIs<Template<Arguments...>, Template> = true;

template <template <class> class Template, class Argument>
Argument* PointerToArgument(const Template<Argument>&);
/// T, given a `Ref<T>`.
template <class Wrapper>
using FirstArgument = std::remove_pointer_t<decltype(PointerToArgument(std::declval<Wrapper>()))>;

std::string Demangle(const char* mangledName);

template <class T>
const char* MangledName() {
  return typeid(std::remove_cv_t<T>*).name() + 1;  // A pointer's is "P" and then its target's.
}

template <class T>
AnyObject Identify(const T& object) {
  if constexpr (std::is_polymorphic_v<T>) {
    return {const_cast<void*>(dynamic_cast<const void*>(&object)), &typeid(object)};
  } else {
    return {const_cast<T*>(&object), &typeid(T)};
  }
}

}  // namespace detail
