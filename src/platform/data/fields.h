#pragma once

// Everything needed to declare a type's data and to load, save and clone it. See docs/assets.md.

#include <memory>
#include <string_view>

#include "platform/data/asset_ref.h"
#include "platform/data/enum.h"
#include "platform/data/json.h"
#include "platform/data/type_registry.h"
#include "platform/data/value_types.h"

/// Lists the fields that are loaded, saved, cloned and bound by templates. Put it anywhere inside the class:
///
///     FIELDS(BombThrower, speed, bulletPrefab, startPosition, Named("__type", typeName))
///
/// The fields of the nearest base class with a list come first. A trailing underscore is not part of a field's name.
/// A method `void AfterLoad()`, if there is one, runs once the fields have been read or cloned.
#define FIELDS(Type, ...)                                                                     \
  friend struct ::detail::FieldAccess;                                                        \
  template <class Asker>                                                                      \
  friend std::enable_if_t<!std::is_same_v<Asker, Type>, Type*> NearestFields(Type*, Asker*) { \
    return nullptr;                                                                           \
  }                                                                                           \
  template <class ListOfFields>                                                               \
  void ListFields(ListOfFields& listOfFields) {                                               \
    static const ::detail::FieldNames namesOfFields(#__VA_ARGS__);                            \
    listOfFields.Add(namesOfFields, {__VA_ARGS__});                                           \
  }

/// In a .cpp file: lets assets and saves create the type by name wherever a pointer to one of its bases is read.
#define REGISTER_TYPE(Type) DETAIL_REGISTER(#Type, ::detail::DescribeType<Type>())

/// In a .cpp file: lets templates add the component by name, and lets it be cloned with its object.
#define REGISTER_COMPONENT(Type) DETAIL_REGISTER(#Type, ::detail::DescribeComponent<Type, SceneObject>())

#define DETAIL_REGISTER(...) \
  [[maybe_unused]] static const bool DETAIL_JOIN(kRegistered, __COUNTER__) = TypeRegistry::Add(__VA_ARGS__);
#define DETAIL_JOIN(a, b) DETAIL_JOIN_EXPANDED(a, b)
#define DETAIL_JOIN_EXPANDED(a, b) a##b

/// Inside FIELDS: gives a field another name in JSON.
template <class T>
detail::NamedField<T> Named(std::string_view name, T& field) {
  return {name, field};
}

template <class T>
Json ToJson(const T& value, JsonStyle style = JsonStyle::Stored) {
  return JsonWriter(style).Write(value);
}

/// Reads over `value`: what the JSON does not mention stays as it is. Throws JsonError.
template <class T>
void FromJson(const Json& json, T& value, JsonStyle style = JsonStyle::Stored) {
  JsonReader(style).Read(json, value);
}

template <class T>
T FromJson(const Json& json, JsonStyle style = JsonStyle::Stored) {
  T value{};
  FromJson(json, value, style);
  return value;
}

/// Copies the listed fields of `from` into `to`, with copies of all they point at (except through shared_ptr<const T>).
template <class T>
void CopyFields(const T& from, T& to) {
  Cloner(Cloner::Depth::Deep).Copy(from, to);
}

/// A copy that shares nothing changeable with `value`. Fields that are not listed start at their defaults. Given a
/// pointer, it gives a pointer to a new object of the same dynamic type.
template <class T>
T DeepClone(const T& value) {
  T copy{};
  CopyFields(value, copy);
  return copy;
}

/// A new object of the same dynamic type with the same listed fields; their shared pointers point at the same things.
template <class T>
std::shared_ptr<T> ShallowClone(const T& value) {
  return std::static_pointer_cast<T>(
      Cloner(Cloner::Depth::Shallow).CloneShared(detail::Identify(value), detail::kPointee<T>));
}

/// A new object of the type registered under `name`. Throws JsonError when there is none, or when it is no `Base`.
template <class Base>
std::shared_ptr<Base> CreateByName(std::string_view name) {
  return std::static_pointer_cast<Base>(TypeRegistry::Create(name, typeid(Base)));
}

/// The name under which the dynamic type of `value` was registered; for any other type, its name in the code.
template <class T>
std::string TypeNameOf(const T& value) {
  return TypeRegistry::NameOf(typeid(value));
}
