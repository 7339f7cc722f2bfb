/*
 * Finds the class of an object, from a name in the JSON or from its run-time type, and then makes,
 * reads, writes or copies it through the function pointers of its TypeInfo. The "$type" that
 * WritePointee adds is what ChooseType looks for first when reading. Objects are handled by the
 * address of their most derived class, and AnyObject::As turns that into the address of the `base`
 * part before a pointer is handed out. ChooseType leaves the naming member in the reader for the
 * next field list to take, so nothing else may be read in between.
 */
#include "platform/data/json_reader.h"

#include <fmt/format.h>

namespace {

constexpr std::string_view kTypeMember = "$type";

const TypeInfo& DynamicType(AnyObject object, const TypeInfo& base) {
  // Returning `base` itself lets WritePointee compare addresses to see whether a "$type" is
  // needed. It also lets a class that is not registered pass here.
  if (*object.type == *base.type) return base;
  const TypeInfo* info = TypeRegistry::Find(*object.type);
  if (!info) throw JsonError(fmt::format("{} lacks REGISTER_TYPE", TypeRegistry::NameOf(*object.type)));
  return *info;
}

const TypeInfo& Creatable(const TypeInfo& info) {
  if (!info.createShared) throw JsonError(fmt::format("a {} cannot be created", TypeRegistry::NameOf(*info.type)));
  return info;
}

}  // namespace

void JsonReader::Mention(std::string_view kind, const std::string& key) const {
  if (links && !key.empty()) links->Mention(kind, key);
}

const TypeInfo& JsonReader::ChooseType(const Json& json, const TypeInfo& base) {
  // A "$type" must name a fitting class or reading fails, while a "type" that names none falls
  // back to `base` if that can be created.
  const Json* certain = json.Find(kTypeMember);
  const Json* name = certain ? certain : json.Find("type");
  const TypeInfo* named = name && name->IsString() ? TypeRegistry::Find(name->AsString()) : nullptr;
  if (named && (base.polymorphic ? TypeRegistry::Derives(*named->type, *base.type) : *named->type == *base.type)) {
    typeMember = name;
    return Creatable(*named);
  }
  if (!certain && base.createShared) return base;  // A "type" that names no subclass may be one of its fields.

  const std::string baseName = TypeRegistry::NameOf(*base.type);
  if (!name) json.Expected(fmt::format("an object whose \"type\" names a kind of {}", baseName));
  throw JsonError(fmt::format("unknown type {} for a {}", name->Dump(), baseName));
}

std::shared_ptr<void> JsonReader::ReadShared(const Json& json, const TypeInfo& base) {
  const TypeInfo& info = ChooseType(json, base);
  const std::shared_ptr<void> object = info.createShared();
  info.value->read(json, object.get(), *this);
  // Shares ownership of the whole object but points at its `base` part, which may lie at another
  // address.
  return {object, AnyObject{object.get(), info.type}.As(*base.type)};
}

void* JsonReader::ReadOwned(const Json& json, const TypeInfo& base, void (*destroy)(void* base)) {
  const TypeInfo& info = ChooseType(json, base);
  void* const object = info.createOwned();
  // Until release, `part` destroys the object through its `base` pointer if reading throws.
  std::unique_ptr<void, void (*)(void*)> part(AnyObject{object, info.type}.As(*base.type), destroy);
  info.value->read(json, object, *this);
  return part.release();
}

Json JsonWriter::WritePointee(AnyObject object, const TypeInfo& base) {
  const TypeInfo& info = DynamicType(object, base);
  // Counts pointees within pointees, not levels of JSON: 128 / 4 lets 32 of them nest, and the
  // next one throws.
  if (++depth > Json::kMaxDepth / 4) throw JsonError("nested too deeply; do objects point at each other?");
  Json json = info.value->write(object.address, *this);
  --depth;
  if (&info != &base) json.Members().insert(json.Members().begin(), {std::string(kTypeMember), info.name});
  return json;
}

std::shared_ptr<void> Cloner::CloneShared(AnyObject object, const TypeInfo& base) {
  // The entry is filled before the fields are copied, so an object that is reached again through
  // its own fields finds this copy instead of recursing forever. The reference outlasts entries
  // added meanwhile, as a std::map does not move its nodes.
  std::shared_ptr<void>& copy = copies[object.address];
  if (!copy) {
    const TypeInfo& info = Creatable(DynamicType(object, base));
    copy = info.createShared();
    info.value->copy(object.address, copy.get(), *this);
  }
  return {copy, AnyObject{copy.get(), object.type}.As(*base.type)};
}

// Owned copies are not entered in `copies`, so each call makes a new one.
void* Cloner::CloneOwned(AnyObject object, const TypeInfo& base) {
  const TypeInfo& info = Creatable(DynamicType(object, base));
  void* const copy = info.createOwned();
  info.value->copy(object.address, copy, *this);
  return AnyObject{copy, info.type}.As(*base.type);
}
