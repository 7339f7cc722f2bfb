/*
 * Reduces each field type to a `ValueType`, three functions that read, write and copy a value
 * behind a `void*`. `FieldAccess::List` gathers a record's members into a `FieldList`, each an
 * address paired with that table, which is then handled without knowing the class.
 * `JsonReader::Read`, `JsonWriter::Write` and `Cloner::Copy` enter through `ReadValue`,
 * `WriteValue` and `CopyValue`, which call back into them for nested values. In these three the
 * first test that fits picks the kind, so the order of the branches matters.
 */
#pragma once

// How each kind of field is read, written and copied. Nothing here is meant to be called directly: see fields.h.
// The templates only pick a kind and loop; the work is in value_types.cpp, so that it is compiled once.

#include <concepts>
#include <initializer_list>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/core/ref.h"
#include "platform/data/asset_ref.h"
#include "platform/data/enum.h"
#include "platform/data/json_reader.h"
#include "platform/math/vector.h"

// The fallback templates in `detail` hide these from ordinary lookup, so they are found through
// the namespace of `JsonReader`. An overload for a new type has to be declared before that type is
// first read, as `HasOwnForm` settles its kind there.
void ReadJson(const Json& json, bool& value, JsonReader& reader);
void ReadJson(const Json& json, float& value, JsonReader& reader);
void ReadJson(const Json& json, double& value, JsonReader& reader);
void ReadJson(const Json& json, uint64_t& value, JsonReader& reader);
void ReadJson(const Json& json, std::string& value, JsonReader& reader);
void ReadJson(const Json& json, Json& value, JsonReader& reader);
void ReadJson(const Json& json, AssetRef& value, JsonReader& reader);
/// `[x, y]`, `{"x": 1}` or one number for every axis. An axis that is left out keeps its value.
void ReadJson(const Json& json, Vec2& value, JsonReader& reader);
void ReadJson(const Json& json, Vec3& value, JsonReader& reader);
Json WriteJson(const AssetRef& value, JsonWriter& writer);
Json WriteJson(const Vec2& value, JsonWriter& writer);
Json WriteJson(const Vec3& value, JsonWriter& writer);

namespace detail {

template <class T>
void ReadValue(const Json& json, void* value, JsonReader& reader);
template <class T>
Json WriteValue(const void* value, JsonWriter& writer);
template <class T>
void CopyValue(const void* from, void* to, Cloner& cloner);

// One table per type, at a fixed address for the whole program, so a `Field` can keep a plain
// pointer to it.
template <class T>
inline constexpr ValueType kValueType{&ReadValue<T>, &WriteValue<T>, &CopyValue<T>};

// Records

template <class T>
struct NamedField {
  std::string_view name;
  T& field;
};

/// One field of one object.
struct Field {
  // Implicit, so that an `initializer_list<Field>` can be made from bare members. Without the test
  // for `Field`, a non-const Field would be wrapped as a value instead of copied; const members
  // are refused because reading writes through the address.
  template <class T>
    requires(!std::is_same_v<T, Field> && !std::is_const_v<T>)
  Field(T& field) : address(&field), type(&kValueType<T>) {}
  template <class T>
  Field(NamedField<T> named) : address(&named.field), type(&kValueType<T>), name(named.name) {}

  // Points into the object and owns nothing, so a `Field`, and a `FieldList` that holds it, must
  // not outlive that object.
  void* address;
  const ValueType* type;
  std::string_view name;
};

/// The text of a FIELDS list, split at its commas.
struct FieldNames {
  explicit FieldNames(std::string_view list);
  std::vector<std::string_view> names;
};

/// The fields of one object, those of its base classes first.
class FieldList {
 public:
  FieldList();
  ~FieldList();

  void Add(const FieldNames& names, std::initializer_list<Field> added);
  void Read(const Json& json, const std::type_info& owner, JsonReader& reader) const;
  Json Write(JsonWriter& writer) const;
  void CopyTo(const FieldList& target, Cloner& cloner) const;

 private:
  const Field* Find(const std::string& name, const Field* likeliest, bool ignoreCase) const;

  std::vector<Field> fields;
};

/// Each FIELDS list adds an overload for its class, and overload resolution prefers the nearest base. If two bases have
/// lists the call is ambiguous: give the lesser one none, and name its fields in the derived class's list.
void* NearestFields(const void*, const void*);

/// The nearest class to T, other than `Skipped`, that has a FIELDS list; `void` when there is none.
template <class T, class Skipped = void>
using FieldsOwner =
    std::remove_pointer_t<decltype(NearestFields(static_cast<T*>(nullptr), static_cast<Skipped*>(nullptr)))>;

struct FieldAccess {
  // Climbs to the base classes before adding the fields of `Owner`. If C and its base B have
  // lists, `List<C>` starts with Owner C, calls itself with Owner B and then with void, which ends
  // it; B's fields are added first, then C's. The cast to `Owner&` reaches that class's own
  // `ListFields`, which a derived one hides.
  template <class T, class Owner = FieldsOwner<T>>
  static void List(T& object, FieldList& list) {
    if constexpr (!std::is_void_v<Owner>) {
      List<Owner, FieldsOwner<Owner, Owner>>(object, list);
      static_cast<Owner&>(object).ListFields(list);
    }
  }

  // Runs at most one hook, the nearest that can be reached. A class whose `AfterLoad` hides its
  // base's has to call that one itself if it is still needed.
  template <class T>
  static void AfterLoad(T& object) {
    if constexpr (requires { object.AfterLoad(); }) {
      object.AfterLoad();
    } else if constexpr (!std::is_void_v<FieldsOwner<T, T>>) {
      AfterLoad<FieldsOwner<T, T>>(object);  // It may be private to a base.
    }
  }
};

// Kinds of values

/// This `ReadJson`, and the `WriteJson` below, lose only to a function for exactly T, so a class does not take on the
/// form of its base.
template <class T>
std::false_type ReadJson(const Json&, T&, JsonReader&);
template <class T>
std::false_type WriteJson(const T&, JsonWriter&);

// The fallback above returns `std::false_type`, so only a real overload passes the test for void.
// An `int` finds no `int&` overload, lands on the fallback and is handled as an integer instead.
template <class T>
concept HasOwnForm = requires(const Json& json, T& value, JsonReader& reader) {
  { ReadJson(json, value, reader) } -> std::same_as<void>;
};
template <class T>
concept Record =
    std::is_class_v<T> && (!std::is_void_v<FieldsOwner<T>> || std::is_polymorphic_v<T> || std::is_empty_v<T>);
template <class T>
concept Map = requires { typename T::mapped_type; };
// A map has a `key_type` too, so `Map` must be tested before this.
template <class T>
concept Set = requires { typename T::key_type; };
template <class T>
concept List = requires(T& list) { list.emplace_back(); };
template <class T>
concept FixedList = requires(T& list) { list.fill(list[0]); };

// A type that cannot be made without arguments, an abstract class among them, gets neither
// factory. The `shared_ptr<void>` still destroys a T, since `make_shared` fixes how; `createOwned`
// hands over a bare pointer whose type the caller must restore before deleting it.
template <class T>
constexpr TypeInfo DescribeType() {
  TypeInfo info{&typeid(T), &kValueType<T>, std::is_polymorphic_v<T>};
  if constexpr (std::is_default_constructible_v<T>) {
    info.createShared = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
    info.createOwned = []() -> void* { return new T(); };
  }
  return info;
}

template <class T, class Owner>
TypeInfo DescribeComponent() {
  TypeInfo info{&typeid(T), &kValueType<T>, true};
  if constexpr (std::is_default_constructible_v<T>) {
    info.addTo = [](Owner& owner) -> Component* { return owner.template AddComponent<T>().Get(); };
  }
  return info;
}

template <class T>
inline constexpr TypeInfo kPointee = DescribeType<std::remove_const_t<T>>();

template <class E>
const EnumTable* NamesOf() {
  if constexpr (NamedEnum<E>) {
    return &EnumTable::Of<E>();
  } else {
    return nullptr;
  }
}

// `ReadValue` casts the result to the field's type, which loses nothing only while it lies within
// `lowest` and `highest`, -128 to 127 for an `int8_t`.
int64_t ReadInteger(const Json& json, int64_t current, int64_t lowest, int64_t highest, const JsonReader& reader);
int64_t ReadEnum(const Json& json, int64_t current, const EnumTable* names, const JsonReader& reader);
Json WriteEnum(int64_t value, const EnumTable* names, const JsonWriter& writer);
ObjectLink ReadLink(const Json& json, const char* mangledType, JsonReader& reader);
std::shared_ptr<void> ReadSharedPointer(const Json& json, const TypeInfo& base, JsonReader& reader);
/// Null reads as an empty list or map.
const std::vector<Json>& ItemsOf(const Json& json);
const std::vector<JsonMember>& MembersOf(const Json& json);
void ExpectItems(const Json& json, size_t count, const JsonReader& reader);
void ReadItem(const Json& list, size_t index, void* value, const ValueType& type, JsonReader& reader);
void ReadMember(const Json& json, std::string_view name, void* value, const ValueType& type, JsonReader& reader);
void ReadKey(const std::string& name, bool isText, void* key, const ValueType& type, JsonReader& reader);
void AddEntry(Json& map, Json key, Json value);
[[noreturn]] void CannotWrite(const std::type_info& type);

template <class T>
void ReadValue(const Json& json, void* address, JsonReader& reader) {
  T& value = *static_cast<T*>(address);
  if constexpr (HasOwnForm<T>) {
    ReadJson(json, value, reader);
  } else if constexpr (std::is_integral_v<T>) {
    value =
        static_cast<T>(ReadInteger(json, value, std::numeric_limits<T>::min(), std::numeric_limits<T>::max(), reader));
  } else if constexpr (std::is_enum_v<T>) {
    value = static_cast<T>(ReadEnum(json, static_cast<int64_t>(value), NamesOf<T>(), reader));
  } else if constexpr (kIs<T, Ref>) {
    using Target = FirstArgument<T>;
    const ObjectLink link = ReadLink(json, MangledName<Target>(), reader);
    value = T(link.object, static_cast<Target*>(link.part));
  } else if constexpr (kIs<T, std::optional>) {
    if (json.IsNull()) return value.reset();
    // A value that is already there is read over, not replaced: with the Vec2 (3, 4) inside,
    // `{"x": 1}` gives (1, 4), while an empty optional starts from a default Vec2.
    if (!value) value = typename T::value_type{};
    reader.Read(json, *value);
  } else if constexpr (kIs<T, std::shared_ptr>) {
    using Target = typename T::element_type;
    value = std::static_pointer_cast<Target>(ReadSharedPointer(json, kPointee<Target>, reader));
  } else if constexpr (kIs<T, std::unique_ptr>) {
    using Target = typename T::element_type;
    const auto destroy = [](void* object) { delete static_cast<Target*>(object); };
    // The old object is destroyed only after `ReadOwned` has returned, so an exception while
    // reading leaves it in place.
    value.reset(json.IsNull() ? nullptr : static_cast<Target*>(reader.ReadOwned(json, kPointee<Target>, destroy)));
  } else if constexpr (kIs<T, std::pair>) {
    ExpectItems(json, 2, reader);
    ReadItem(json, 0, &value.first, kValueType<typename T::first_type>, reader);
    ReadItem(json, 1, &value.second, kValueType<typename T::second_type>, reader);
  } else if constexpr (Record<T>) {
    reader.ReadFields(json, value);
  } else if constexpr (Map<T>) {
    using Key = typename T::key_type;
    const std::vector<JsonMember>& members = MembersOf(json);
    value.clear();
    for (const JsonMember& member : members) {
      Key key{};
      ReadKey(member.name, !std::is_integral_v<Key> && !std::is_enum_v<Key>, &key, kValueType<Key>, reader);
      // Two names that give equal keys share one entry, and the later is read over the earlier.
      ReadMember(member.value, member.name, &value[key], kValueType<typename T::mapped_type>, reader);
    }
  } else if constexpr (Set<T> || List<T>) {
    using Item = typename T::value_type;
    if constexpr (kIs<Item, Ref>) {
      // One string can stand for a list of Refs: `ExpandList` turns it into something that is read
      // into the same list. Without links the string falls through and is treated as an ordinary
      // list.
      if (json.IsString() && reader.Links()) return reader.Read(reader.Links()->ExpandList(json.AsString()), value);
    }
    const size_t count = ItemsOf(json).size();
    value.clear();
    if constexpr (kIs<T, std::vector>) value.reserve(count);
    for (size_t index = 0; index < count; ++index) {
      // Elements of a set are const and `vector<bool>` packs its bits, so neither offers an
      // address to read into; the item is read aside and then inserted. The end is the right hint
      // for a sorted set written in order, and for a vector it appends.
      if constexpr (Set<T> || std::is_same_v<Item, bool>) {
        Item item{};
        ReadItem(json, index, &item, kValueType<Item>, reader);
        value.insert(value.end(), std::move(item));
      } else {
        ReadItem(json, index, &value.emplace_back(), kValueType<Item>, reader);
      }
    }
  } else if constexpr (FixedList<T>) {
    ExpectItems(json, value.size(), reader);
    // Bounded by both sizes in case `ExpectItems` returns on a mismatch: for an array of 3, two
    // items leave the last element as it was, and a fourth item is ignored.
    for (size_t index = 0; index < value.size() && index < json.Size(); ++index) {
      ReadItem(json, index, &value[index], kValueType<typename T::value_type>, reader);
    }
  } else {
    static_assert(sizeof(T) == 0, "This type cannot be a field: give it a FIELDS list or a ReadJson function");
  }
}

template <class T>
Json WriteValue(const void* address, JsonWriter& writer) {
  const T& value = *static_cast<const T*>(address);
  // Comes before the `HasOwnForm` branch, because numbers and strings have a `ReadJson` above but
  // no `WriteJson`.
  if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string> || std::is_same_v<T, Json>) {
    return Json(value);
  } else if constexpr (HasOwnForm<T>) {
    if constexpr (std::is_same_v<decltype(WriteJson(value, writer)), Json>) {
      return WriteJson(value, writer);
    } else if constexpr (Record<T>) {
      return writer.WriteFields(value);
    } else {
      // Fails at run time and not at compile time, since `kValueType` instantiates this function
      // even for a type that is only read.
      CannotWrite(typeid(T));
    }
  } else if constexpr (std::is_enum_v<T>) {
    return WriteEnum(static_cast<int64_t>(value), NamesOf<T>(), writer);
  } else if constexpr (kIs<T, Ref>) {
    return Json();
  } else if constexpr (kIs<T, std::optional>) {
    return value ? writer.Write(*value) : Json();
  } else if constexpr (kIs<T, std::shared_ptr> || kIs<T, std::unique_ptr>) {
    return value ? writer.WritePointee(Identify(*value), kPointee<typename T::element_type>) : Json();
  } else if constexpr (kIs<T, std::pair>) {
    return Json::Array({writer.Write(value.first), writer.Write(value.second)});
  } else if constexpr (Record<T>) {
    return writer.WriteFields(value);
  } else if constexpr (Map<T>) {
    Json map = Json::Object();
    for (const auto& entry : value) AddEntry(map, writer.Write(entry.first), writer.Write(entry.second));
    return map;
  } else {
    Json list = Json::Array();
    for (const typename T::value_type& item : value) list.Push(writer.Write(item));
    return list;
  }
}

template <class T>
void CopyValue(const void* source, void* target, Cloner& cloner) {
  const T& from = *static_cast<const T*>(source);
  T& to = *static_cast<T*>(target);
  if constexpr (std::is_scalar_v<T> || (HasOwnForm<T> && !Record<T>)) {
    to = from;
  } else if constexpr (kIs<T, Ref>) {
    using Target = FirstArgument<T>;
    // Assigning the Ref would keep the copy pointing at the source's object; here the cloner gets
    // to name another one, as both object and part.
    const ObjectLink link = cloner.Relink({from.GetObject(), const_cast<std::remove_const_t<Target>*>(from.Get())});
    to = T(link.object, static_cast<Target*>(link.part));
  } else if constexpr (kIs<T, std::optional>) {
    if (!from) return to.reset();
    to = typename T::value_type{};
    cloner.Copy(*from, *to);
  } else if constexpr (kIs<T, std::shared_ptr>) {
    using Target = typename T::element_type;
    // A null pointer, a const pointee and whatever the cloner says is shared are assigned, so both
    // copies point at one object; the rest is cloned.
    const bool shared = !from || std::is_const_v<Target> || cloner.Shares(Identify(*from));
    to = shared ? from : std::static_pointer_cast<Target>(cloner.CloneShared(Identify(*from), kPointee<Target>));
  } else if constexpr (kIs<T, std::unique_ptr>) {
    using Target = typename T::element_type;
    to.reset(from ? static_cast<Target*>(cloner.CloneOwned(Identify(*from), kPointee<Target>)) : nullptr);
  } else if constexpr (kIs<T, std::pair>) {
    cloner.Copy(from.first, to.first);
    cloner.Copy(from.second, to.second);
  } else if constexpr (Record<T>) {
    // A short form may set more than the listed fields.
    if constexpr (HasOwnForm<T> && std::is_trivially_copyable_v<T>) to = from;
    FieldList fromFields, toFields;
    FieldAccess::List(const_cast<T&>(from), fromFields);
    FieldAccess::List(to, toFields);
    fromFields.CopyTo(toFields, cloner);
    // Comes after the fields are in place, as in `ReadFields`, so the hook can rebuild what it
    // derives from them.
    FieldAccess::AfterLoad(to);
  } else if constexpr (Map<T>) {
    to.clear();
    for (const auto& entry : from) cloner.Copy(entry.second, to[entry.first]);
  } else if constexpr (Set<T> || std::is_scalar_v<typename T::value_type>) {
    to = from;
  } else if constexpr (List<T>) {
    to.clear();
    for (const auto& item : from) cloner.Copy(item, to.emplace_back());
  } else {
    for (size_t index = 0; index < from.size(); ++index) cloner.Copy(from[index], to[index]);
  }
}

}  // namespace detail

template <class T>
void JsonReader::Read(const Json& json, T& value) {
  detail::ReadValue<T>(json, &value, *this);
}

// Returns whether the member exists, not whether its value was usable; when it is missing, `value`
// is left untouched. Outside strict mode case is ignored, so "Speed" also finds "speed".
template <class T>
bool JsonReader::ReadMember(const Json& object, std::string_view name, T& value) {
  const Json* member = IsStrict() ? object.Find(name) : object.FindIgnoringCase(name);
  if (member) detail::ReadMember(*member, name, &value, detail::kValueType<T>, *this);
  return member != nullptr;
}

// Goes straight to the field list without asking for `HasOwnForm`, so a `ReadJson` overload may
// call it for its own type without ending up in itself.
template <class T>
void JsonReader::ReadFields(const Json& json, T& value) {
  detail::FieldList fields;
  detail::FieldAccess::List(value, fields);
  fields.Read(json, typeid(T), *this);
  detail::FieldAccess::AfterLoad(value);
}

template <class T>
Json JsonWriter::Write(const T& value) {
  return detail::WriteValue<T>(&value, *this);
}

template <class T>
Json JsonWriter::WriteFields(const T& value) {
  detail::FieldList fields;
  detail::FieldAccess::List(const_cast<T&>(value), fields);
  return fields.Write(*this);
}

// Copying onto itself has to be skipped, because the branches for lists and maps clear the target
// before they read the source.
template <class T>
void Cloner::Copy(const T& from, T& to) {
  if (&from != &to) detail::CopyValue<T>(&from, &to, *this);
}
