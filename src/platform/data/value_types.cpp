/*
 * Converts basic values, vectors, enumerations, pointers and whole field lists between JSON and
 * memory. FieldList::Read matches members to fields and passes each to ReadMember, which calls the
 * field type's own `read` and adds the member's name to any error on its way out. Nested values
 * repeat this, so an error gathers its path from the inside outwards. The reader's style decides
 * how much is forgiven: with Stored, null mostly leaves a value as it was and quoted numbers are
 * accepted, while Asset insists on the exact kind.
 */
#include "platform/data/value_types.h"

#include <fmt/format.h>

#include <charconv>
#include <span>

namespace {

constexpr std::string_view kAxes[] = {"x", "y", "z"};

// In an asset, null is not let through here, so it reaches the conversions that reject it.
bool KeepsDefault(const Json& json, const JsonReader& reader) { return json.IsNull() && !reader.IsStrict(); }

/// The number that the whole of `text` spells, or null.
Json ParseNumber(const std::string& text) {
  const char* const end = text.data() + text.size();
  // Trailing text makes it fail, so "12px" and an empty string are no numbers.
  const auto spells = [&](auto& number) {
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end;
  };
  // Whole numbers are tried first to keep all their digits. "18446744073709551615" is too large
  // for int64_t but fits uint64_t, and "1.5" stops at the point and becomes a double.
  if (int64_t number; spells(number)) return number;
  if (uint64_t number; spells(number)) return number;
  if (double number; spells(number)) return number;
  return {};
}

// `as` is the Json accessor for the wanted type, and it also checks kind and range. Text that
// spells no number falls through to it, so the error is about the original string.
template <class Number>
Number ReadNumber(const Json& json, Number current, Number (Json::*as)() const, const JsonReader& reader) {
  if (KeepsDefault(json, reader)) return current;
  if (json.IsString() && !reader.IsStrict()) {
    if (const Json number = ParseNumber(json.AsString()); !number.IsNull()) return (number.*as)();
  }
  return (json.*as)();
}

void ReadAxes(const Json& json, std::span<float> axes, JsonReader& reader) {
  // One number sets all axes, so 2 gives a Vec3 of 2, 2, 2.
  if (json.IsNumber()) {
    std::ranges::fill(axes, json.AsFloat());
  } else if (json.IsArray() && json.Size() >= 2 && json.Size() <= axes.size()) {
    // A Vec3 read from [1, 2] gets a new x and y and keeps its z.
    for (size_t axis = 0; axis < json.Size(); ++axis) axes[axis] = json.At(axis).AsFloat();
  } else if (json.IsObject()) {
    size_t found = 0;
    for (size_t axis = 0; axis < axes.size(); ++axis) found += reader.ReadMember(json, kAxes[axis], axes[axis]);
    // Fewer members found than present means that one is unknown: {"x": 1, "w": 2} finds 1 of 2.
    if (reader.IsStrict() && found != json.Size()) json.Expected("a vector");
  } else if (!KeepsDefault(json, reader)) {
    json.Expected(axes.size() == 2 ? "[x, y]" : "[x, y] or [x, y, z]");
  }
}

Json WriteAxes(std::span<const float> axes, const JsonWriter& writer) {
  // Starts as null, which Push turns into an array and operator[] into an object. An asset gets
  // [1, 2] where stored data gets {"x": 1, "y": 2}.
  Json json;
  for (size_t axis = 0; axis < axes.size(); ++axis) {
    (writer.Style() == JsonStyle::Asset ? json.Push({}) : json[kAxes[axis]]) = axes[axis];
  }
  return json;
}

/// Whatever a type's own ReadJson or AfterLoad throws, only a JsonError can be told which field it is about.
void ReadOrThrowJsonError(const Json& json, void* value, const ValueType& type, JsonReader& reader) {
  // JsonError is itself a std::exception, so it must be caught first to pass with its path intact.
  try {
    type.read(json, value, reader);
  } catch (const JsonError&) {
    throw;
  } catch (const std::exception& error) {
    throw JsonError(error.what());
  }
}

}  // namespace

void ReadJson(const Json& json, bool& value, JsonReader& reader) {
  if (KeepsDefault(json, reader)) return;
  // Stored data may hold 0 or 1 for a flag, and any integer but 0 reads as true.
  value = json.IsInteger() && !reader.IsStrict() ? json.AsInt64() != 0 : json.AsBool();
}

void ReadJson(const Json& json, float& value, JsonReader& reader) {
  value = ReadNumber(json, value, &Json::AsFloat, reader);
}

void ReadJson(const Json& json, double& value, JsonReader& reader) {
  value = ReadNumber(json, value, &Json::AsDouble, reader);
}

void ReadJson(const Json& json, uint64_t& value, JsonReader& reader) {
  value = ReadNumber(json, value, &Json::AsUint64, reader);
}

void ReadJson(const Json& json, std::string& value, JsonReader& reader) {
  // Unlike a number, a string is emptied by null, in both styles.
  if (json.IsNull()) {
    value.clear();
  } else if (!reader.IsStrict() && (json.IsNumber() || json.IsBool())) {
    // The number 5 becomes "5" and true becomes "true".
    value = json.Dump();
  } else {
    value = json.AsString();
  }
}

void ReadJson(const Json& json, Json& value, JsonReader&) { value = json; }

void ReadJson(const Json& json, AssetRef& value, JsonReader& reader) {
  ReadJson(json, value.key, reader);
  reader.Mention("asset", value.key);
}

// The span reaches the other axes from x, so the floats of Vec2 and Vec3 must lie next to each
// other in the order x, y, z.
void ReadJson(const Json& json, Vec2& value, JsonReader& reader) { ReadAxes(json, {&value.x, 2}, reader); }
void ReadJson(const Json& json, Vec3& value, JsonReader& reader) { ReadAxes(json, {&value.x, 3}, reader); }

Json WriteJson(const AssetRef& value, JsonWriter&) { return value.key; }
Json WriteJson(const Vec2& value, JsonWriter& writer) { return WriteAxes({&value.x, 2}, writer); }
Json WriteJson(const Vec3& value, JsonWriter& writer) { return WriteAxes({&value.x, 3}, writer); }

namespace detail {

// Splits the text of a field list at its commas. " this->speed_, Wrap(a, b)" gives "speed" and
// "Wrap(a, b)". The names are views into `list`, which must outlive them.
FieldNames::FieldNames(std::string_view list) {
  size_t start = 0;
  int brackets = 0;
  for (size_t at = 0; at <= list.size(); ++at) {
    // An imagined comma after the end closes the last name.
    const char c = at < list.size() ? list[at] : ',';
    brackets += (c == '(') - (c == ')');
    // Commas within round brackets belong to one entry. Splitting there would shift the later
    // names away from their fields.
    if (c != ',' || brackets > 0) continue;
    std::string_view name = list.substr(start, at - start);
    while (name.starts_with(' ')) name.remove_prefix(1);
    while (name.ends_with(' ') || name.ends_with('_')) name.remove_suffix(1);
    if (name.starts_with("this->")) name.remove_prefix(name.find('>') + 1);
    names.push_back(name);
    start = at + 1;
  }
}

FieldList::FieldList() = default;
FieldList::~FieldList() = default;

// `names` must hold at least as many names as there are fields in `added`, in the same order.
void FieldList::Add(const FieldNames& names, std::initializer_list<Field> added) {
  const size_t count = added.size();
  fields.insert(fields.end(), added);
  // Taken after the insertion, which may have moved the whole array.
  Field* const field = fields.data() + fields.size() - count;
  const std::string_view* const name = names.names.data();
  for (size_t index = 0; index < count; ++index) {
    // A field that brings its own name keeps it.
    if (field[index].name.empty()) field[index].name = name[index];
  }
}

// Tries the guess, then an exact match, and only then one that ignores case, so a field spelled
// exactly wins over an earlier one that differs in case.
const Field* FieldList::Find(const std::string& name, const Field* likeliest, bool ignoreCase) const {
  const std::string_view sought = name;
  const Field* const first = fields.data();
  const Field* const end = first + fields.size();
  // The guess is one past the last field once that field has been read, and must not be looked
  // into then.
  if (likeliest != end && likeliest->name == sought) return likeliest;
  for (const Field* field = first; field != end; ++field) {
    if (field->name.size() == sought.size() && field->name == sought) return field;
  }
  for (const Field* field = first; ignoreCase && field != end; ++field) {
    if (Strings::EqualsIgnoreCase(field->name, sought)) return field;
  }
  return nullptr;
}

void FieldList::Read(const Json& json, const std::type_info& owner, JsonReader& reader) const {
  // Taken before any return, or it would be left over for the next object read.
  const Json* const typeMember = reader.TakeTypeMember();
  if (KeepsDefault(json, reader)) return;
  // An asset may give the values by position, which makes the order of the field list part of the
  // format. A shorter array leaves the remaining fields as they are.
  if (json.IsArray() && reader.IsStrict()) {
    if (json.Size() > fields.size()) json.Expected(fmt::format("at most {} values", fields.size()));
    for (size_t index = 0; index < json.Size(); ++index) {
      ReadMember(json.At(index), fields[index].name, fields[index].address, *fields[index].type, reader);
    }
    return;
  }

  const Field* next = fields.data();  // Members mostly come in the order of the list.
  for (const JsonMember& member : json.Members()) {
    // Compares addresses and not names, so a class with a field called "type" still gets it when
    // that member did not choose the class.
    if (&member.value == typeMember) continue;
    if (const Field* field = Find(member.name, next, !reader.IsStrict())) {
      ReadMember(member.value, member.name, field->address, *field->type, reader);
      next = field + 1;
    } else if (reader.IsStrict()) {
      const std::string ownerName = TypeRegistry::NameOf(owner);
      // ChooseType lets a "type" that names no class pass, in case it is a field. Here it has
      // turned out to be none.
      JsonError error(member.name == "type" ? fmt::format("unknown type {} for a {}", member.value.Dump(), ownerName)
                                            : fmt::format("unknown field of {}", ownerName));
      error.InMember(member.name);
      throw error;
    }
  }
}

Json FieldList::Write(JsonWriter& writer) const {
  // Starts as an object so that a class without fields gives {} and not null.
  Json json = Json::Object();
  std::vector<JsonMember>& members = json.Members();
  members.reserve(fields.size());
  for (const Field& field : fields)
    members.push_back({std::string(field.name), field.type->write(field.address, writer)});
  return json;
}

// Pairs the fields by position, so both lists must describe the same class.
void FieldList::CopyTo(const FieldList& target, Cloner& cloner) const {
  for (size_t index = 0; index < fields.size(); ++index) {
    fields[index].type->copy(fields[index].address, target.fields[index].address, cloner);
  }
}

int64_t ReadInteger(const Json& json, int64_t current, int64_t lowest, int64_t highest, const JsonReader& reader) {
  const int64_t number = ReadNumber(json, current, &Json::AsInt64, reader);
  // With limits of 0 and 255, 300 is refused. A value kept because of null is checked as well.
  if (number < lowest || number > highest) json.Expected(fmt::format("a number from {} to {}", lowest, highest));
  return number;
}

int64_t ReadEnum(const Json& json, int64_t current, const EnumTable* names, const JsonReader& reader) {
  if (!names) return ReadNumber(json, current, &Json::AsInt64, reader);
  if (json.IsArray() && names->IsFlags()) {
    int64_t flags = 0;
    // Each item starts from 0, so a null in stored data adds no bits. Names worth 1 and 4 combine
    // to 5.
    for (const Json& item : json.Items()) flags |= ReadEnum(item, 0, names, reader);
    return flags;
  }
  if (json.IsString()) {
    if (const EnumTable::Member* member = names->Find(json.AsString(), !reader.IsStrict())) return member->value;
    // In stored data, text such as "3" goes on to ReadInteger, which accepts quoted numbers. In an
    // asset, text must be a member's name.
    if (reader.IsStrict() || ParseNumber(json.AsString()).IsNull()) {
      throw JsonError(fmt::format("{} has no member {}", names->TypeName(), json.Dump()));
    }
  }
  // The number need not belong to a member, but it must fit an int.
  return ReadInteger(json, current, std::numeric_limits<int>::min(), std::numeric_limits<int>::max(), reader);
}

Json WriteEnum(int64_t value, const EnumTable* names, const JsonWriter& writer) {
  if (!names || writer.Style() == JsonStyle::Stored) return value;
  // A member equal to the whole value comes first, so a named combination is written as one name.
  if (const EnumTable::Member* member = names->Find(value)) return member->name;
  if (!names->IsFlags()) return value;

  Json flags = Json::Array();
  for (const EnumTable::Member& member : names->Members()) {
    // A member of 0 would match every value. One with several bits counts only if all of them are
    // still set.
    if (member.value == 0 || (value & member.value) != member.value) continue;
    flags.Push(member.name);
    // Clears the bits just named, so that no later member repeats them. With members worth 1 and
    // 4, the value 13 leaves 8, which is added as a number that ReadEnum can read back.
    value &= ~member.value;
  }
  if (value != 0) flags.Push(value);
  return flags;
}

ObjectLink ReadLink(const Json& json, const char* mangledType, JsonReader& reader) {
  if (json.IsNull()) return {};
  if (!reader.Links()) throw JsonError("only a template can point at an object");
  return reader.Links()->FindObject(json.AsString(), mangledType);
}

std::shared_ptr<void> ReadSharedPointer(const Json& json, const TypeInfo& base, JsonReader& reader) {
  if (json.IsNull()) return nullptr;
  // With links, a string is a key to something shared. Anything else describes a new object in
  // place.
  if (json.IsString() && reader.Links()) return reader.Links()->LoadShared(json.AsString(), base);
  return reader.ReadShared(json, base);
}

const std::vector<Json>& ItemsOf(const Json& json) {
  // Static, because the caller gets a reference that must outlast the call.
  static const std::vector<Json> kNone;
  return json.IsNull() ? kNone : json.Items();
}

const std::vector<JsonMember>& MembersOf(const Json& json) {
  static const std::vector<JsonMember> kNone;
  return json.IsNull() ? kNone : json.Members();
}

// Stored lists may have another length, but ItemsOf runs first, so a value that is neither null
// nor a list fails in both styles.
void ExpectItems(const Json& json, size_t count, const JsonReader& reader) {
  if (ItemsOf(json).size() != count && reader.IsStrict()) json.Expected(fmt::format("a list of {}", count));
}

void ReadItem(const Json& list, size_t index, void* value, const ValueType& type, JsonReader& reader) {
  const Json& item = list.At(index);
  try {
    ReadOrThrowJsonError(item, value, type, reader);
  } catch (JsonError& error) {
    error.InItem(index);
    throw;
  }
}

void ReadMember(const Json& json, std::string_view name, void* value, const ValueType& type, JsonReader& reader) {
  try {
    ReadOrThrowJsonError(json, value, type, reader);
  } catch (JsonError& error) {
    error.InMember(name);
    throw;
  }
}

void ReadKey(const std::string& name, bool isText, void* key, const ValueType& type, JsonReader& reader) {
  // JSON names are always text. For a key type that is not text, "12" is read as the number 12,
  // while "1.5" and names of enumeration members stay strings.
  const Json number = isText ? Json() : ParseNumber(name);
  ReadMember(number.IsInteger() ? number : Json(name), name, key, type, reader);
}

void AddEntry(Json& map, Json key, Json value) {
  // The reverse of ReadKey: a key of 12 becomes the name "12". Nothing checks whether the name is
  // already there.
  map.Members().push_back({key.IsString() ? key.AsString() : key.Dump(), std::move(value)});
}

void CannotWrite(const std::type_info& type) {
  throw JsonError(fmt::format("{} lacks a WriteJson function", TypeRegistry::NameOf(type)));
}

}  // namespace detail
