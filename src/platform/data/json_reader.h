#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "platform/data/json.h"
#include "platform/data/type_registry.h"

class Cloner;
class JsonReader;
class JsonWriter;
class Object;

enum class JsonStyle {
  /// Saves and server traffic. Enumerations are numbers. Reading forgives what another version may have written:
  /// unknown members, names in another case, null for a value, a number in quotes.
  Stored,
  /// Files written by hand. Enumerations are names, and anything unknown is an error.
  Asset,
};

/// Reads, writes and copies values of one type through plain pointers.
struct ValueType {
  void (*read)(const Json& json, void* value, JsonReader& reader);
  Json (*write)(const void* value, JsonWriter& writer);
  void (*copy)(const void* from, void* to, Cloner& cloner);
};

/// What a `Ref<T>` holds: the object whose life it follows, and that object's T part.
struct ObjectLink {
  Object* object = nullptr;
  void* part = nullptr;
};

/// Resolves the names by which an asset points outside itself.
class JsonLinks {
 public:
  virtual ~JsonLinks() = default;
  /// For a `Ref<T>`.
  virtual ObjectLink FindObject(const std::string& path, const char* mangledType) = 0;
  /// For a list of `Ref<T>` written as one path: the list of paths that it stands for.
  virtual Json ExpandList(const std::string& path) { return Json::Array({path}); }
  /// For a `shared_ptr<T>` written as a key. The result points at the T.
  virtual std::shared_ptr<void> LoadShared(const std::string& key, const TypeInfo& type) = 0;
  /// Says that the asset relies on another thing of some kind ("asset", "string"), for the asset checks.
  virtual void Mention(std::string_view kind, const std::string& key) = 0;
};

/// Turns JSON into values. A type with a form of its own declares, beside itself,
///
///     void ReadJson(const Json& json, Color& value, JsonReader& reader);  // throws JsonError
///     Json WriteJson(const Color& value, JsonWriter& writer);             // only if it is ever written
class JsonReader {
 public:
  explicit JsonReader(JsonStyle style, JsonLinks* links = nullptr) : style(style), links(links) {}

  bool IsStrict() const { return style == JsonStyle::Asset; }
  /// Null unless an asset is being loaded.
  JsonLinks* Links() const { return links; }
  /// Has the asset checks verify that `key` names a thing of this kind. See AssetCheck::Resolve.
  void Mention(std::string_view kind, const std::string& key) const;

  template <class T>
  void Read(const Json& json, T& value);
  /// Reads one member if it is there, and says whether it was.
  template <class T>
  bool ReadMember(const Json& object, std::string_view name, T& value);
  /// Reads by the FIELDS list, for a ReadJson that only adds short forms.
  template <class T>
  void ReadFields(const Json& json, T& value);

  /// The class that `json` names in "$type" or "type", or else `base` itself. The object must be read next.
  const TypeInfo& ChooseType(const Json& json, const TypeInfo& base);
  /// A new object of the class chosen. The results point at its `base` part.
  std::shared_ptr<void> ReadShared(const Json& json, const TypeInfo& base);
  void* ReadOwned(const Json& json, const TypeInfo& base, void (*destroy)(void* base));
  /// The member that named the class of the object about to be read, and so is none of its fields. Answers once.
  const Json* TakeTypeMember() { return std::exchange(typeMember, nullptr); }

 private:
  JsonStyle style;
  JsonLinks* links;
  const Json* typeMember = nullptr;
};

/// Turns values into JSON.
class JsonWriter {
 public:
  explicit JsonWriter(JsonStyle style) : style(style) {}

  JsonStyle Style() const { return style; }

  template <class T>
  Json Write(const T& value);
  template <class T>
  Json WriteFields(const T& value);
  /// Names the object's class in "$type" when that is not `base`.
  Json WritePointee(AnyObject object, const TypeInfo& base);

 private:
  JsonStyle style;
  int depth = 0;
};

/// Copies values by their field lists. What two fields share in the source, they share in the copy.
class Cloner {
 public:
  enum class Depth { Shallow, Deep };

  explicit Cloner(Depth depth) : depth(depth) {}
  virtual ~Cloner() = default;

  template <class T>
  void Copy(const T& from, T& to);

  /// The results point at the `base` part of the copy.
  std::shared_ptr<void> CloneShared(AnyObject object, const TypeInfo& base);
  void* CloneOwned(AnyObject object, const TypeInfo& base);

  /// Whether a shared pointer to this object is copied as it is.
  virtual bool Shares(AnyObject object) const { return depth == Depth::Shallow; }
  /// Where a copied `Ref` points.
  virtual ObjectLink Relink(ObjectLink link) const { return link; }

 private:
  Depth depth;
  std::map<const void*, std::shared_ptr<void>> copies;
};
