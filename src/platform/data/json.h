#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

/// Text that is not JSON, or JSON of the wrong shape. Reads "file: path.to[2].field: problem".
class JsonError : public std::exception {
 public:
  explicit JsonError(std::string problem);

  const char* what() const noexcept override { return message.c_str(); }

  /// The readers that the error passes on its way out say where they were. Once it has a file it is complete.
  void InMember(std::string_view name);
  void InItem(size_t index);
  void InFile(std::string_view name);
  const std::string& Path() const { return path; }

 private:
  void Prepend(std::string step);
  void Compose();

  std::string file;
  std::string path;
  std::string problem;
  std::string message;
};

struct JsonMember;

/// A JSON value. Objects keep their members in order, and whole numbers keep all 64 bits.
///
///     Json body = Json::Object({{"id", 7}, {"tags", Json::Array({"a", "b"})}});
///     int id = Json::Parse(text).At("id").AsInt();
///
/// Asking for the wrong kind, or for a missing member or item, throws JsonError.
class Json {
 public:
  static constexpr int kMaxDepth = 128;

  Json();
  Json(std::nullptr_t);
  template <std::same_as<bool> Bool>  // Keeps pointers from turning into `true`.
  Json(Bool flag) : Json() {
    SetBool(flag);
  }
  template <std::integral Integer>
    requires(!std::same_as<Integer, bool>)
  Json(Integer number) : Json() {
    SetInteger(static_cast<std::conditional_t<std::is_signed_v<Integer>, int64_t, uint64_t>>(number));
  }
  /// Keeps the float's shortest text: 0.1f is written as 0.1.
  Json(float number);
  Json(double number);
  Json(const char* text);
  Json(std::string_view text);
  Json(std::string text);
  Json(const Json& other);
  Json(Json&& other) noexcept;
  Json& operator=(Json other) noexcept;
  ~Json();

  static Json Array();
  static Json Array(std::initializer_list<Json> items);
  static Json Object();
  static Json Object(std::initializer_list<JsonMember> members);

  /// Comments are allowed. Of two members with one name, the last counts.
  static Json Parse(std::string_view text);
  /// For files written by hand, where two members with one name are a mistake.
  static Json ParseStrict(std::string_view text);
  /// Compact text; with an indent, one member to a line.
  std::string Dump(int indent = 0) const;

  bool IsNull() const { return kind == Kind::Null; }
  bool IsBool() const { return kind == Kind::Bool; }
  bool IsInteger() const { return kind == Kind::Integer || kind == Kind::Huge; }
  bool IsNumber() const { return IsInteger() || kind == Kind::Real; }
  bool IsString() const { return kind == Kind::String; }
  bool IsArray() const { return kind == Kind::Array; }
  bool IsObject() const { return kind == Kind::Object; }

  bool AsBool() const;
  int AsInt() const;
  int64_t AsInt64() const;
  uint64_t AsUint64() const;
  float AsFloat() const;
  double AsDouble() const;
  const std::string& AsString() const;

  /// The number of items or members; 0 for any other kind.
  size_t Size() const;

  const std::vector<Json>& Items() const;
  std::vector<Json>& Items();
  const Json& At(size_t index) const;
  /// Null becomes an array.
  Json& Push(Json item);

  const std::vector<JsonMember>& Members() const;
  std::vector<JsonMember>& Members();
  /// Null when there is no such member or this is no object.
  const Json* Find(std::string_view name) const;
  Json* Find(std::string_view name);
  const Json* FindIgnoringCase(std::string_view name) const;
  bool Has(std::string_view name) const { return Find(name) != nullptr; }
  const Json& At(std::string_view name) const;
  /// Adds the member when it is missing. Null becomes an object.
  Json& operator[](std::string_view name);
  /// A missing member reads as null.
  const Json& operator[](std::string_view name) const;
  /// Removes the member and returns its value, or null when there was none.
  Json Remove(std::string_view name);
  /// Lays `overrides` over this value: objects are merged member by member, anything else is replaced.
  void Merge(const Json& overrides);

  /// The order of members does not count, and 1 equals 1.0.
  bool operator==(const Json& other) const;

  /// Throws "expected <what>, found <this value>".
  [[noreturn]] void Expected(std::string_view what) const;

 private:
  enum class Kind : uint8_t { Null, Bool, Integer, Huge, Real, String, Array, Object };

  void SetBool(bool value);
  void SetInteger(int64_t value);
  void SetInteger(uint64_t value);
  void Write(std::string& out, int indent, int depth) const;

  // Owning pointers in a plain union keep a value at 16 bytes and quick to move, even in unoptimised builds.
  union Payload {
    bool flag;
    int64_t integer;
    uint64_t huge;  // above the range of `integer`
    double real;
    std::string* text;
    std::vector<Json>* items;
    std::vector<JsonMember>* members;
  };

  Kind kind = Kind::Null;
  Payload payload{};
};

struct JsonMember {
  std::string name;
  Json value;
};
