/*
 * Stores a JSON value as a kind and a payload, converts it on request and writes it as text.
 * Texts, lists and objects are heap allocations owned by the value, so a copy is deep and a move
 * hands the pointer over. An object is a vector of members in order of insertion, searched
 * linearly. Accessors that meet the wrong kind throw through Expected, and callers can extend the
 * error with the path and file while it travels up.
 */
#include "platform/data/json.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "platform/text/strings.h"
#include "platform/text/utf8.h"

namespace {

// The first double too large for int64_t. The largest int64_t itself rounds up to this, so
// comparisons must be strict.
constexpr double kTwoToThe63 = 9223372036854775808.0;

// to_chars ignores the locale and gives the shortest digits that read back as the same number; 32
// characters hold the longest of them.
template <class Number>
void WriteNumber(std::string& out, Number number) {
  char digits[32];
  out.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
}

// JSON has no literals for NaN and the infinities, so they become texts that AsDouble turns back
// into numbers.
void WriteReal(std::string& out, double number) {
  if (std::isnan(number)) {
    out += "\"NaN\"";
  } else if (std::isinf(number)) {
    out += number > 0 ? "\"Infinity\"" : "\"-Infinity\"";
  } else if (number == std::trunc(number) && std::abs(number) < 1e15) {
    // The added ".0" keeps a real recognisable as one: 3.0 is written "3.0", not "3". Below 1e15
    // the cast is exact.
    WriteNumber(out, static_cast<int64_t>(number));
    out += ".0";
  } else {
    WriteNumber(out, number);
  }
}

/// The length of the UTF-8 sequence of two or more bytes that `text` starts with, or 0 when it is malformed.
size_t SequenceLength(std::string_view text) {
  size_t length = 0;
  Utf8::Next(text, length);
  return length > 1 ? length : 0;
}

// Copies unescaped text in runs: `unwritten` marks the start of what is not yet copied. For a"b it
// appends a, then the escaped quote, and b after the loop.
void WriteString(std::string& out, const std::string& text) {
  out += '"';
  const char* const end = text.data() + text.size();
  const char* unwritten = text.data();
  for (const char* at = unwritten; at != end;) {
    const auto c = static_cast<unsigned char>(*at);
    // The number of bytes that can stay as they are: a whole UTF-8 sequence, 1 for ordinary ASCII,
    // 0 for a byte that must be replaced.
    const size_t plain = c >= 0x80 ? SequenceLength({at, end}) : c >= 0x20 && c != '"' && c != '\\';
    if (plain > 0) {
      at += plain;
      continue;
    }
    out.append(unwritten, at);
    // Steps over one byte only, so reading resumes right after a malformed byte.
    unwritten = ++at;
    switch (c) {
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case '\n':
        out += "\\n";
        break;
      default:
        // A name cut in the middle of a character must not make the whole save unreadable.
        out += c >= 0x80 ? "\\ufffd" : fmt::format("\\u{:04x}", c);
    }
  }
  out.append(unwritten, end - unwritten);
  out += '"';
}

void WriteBreak(std::string& out, int indent, int depth) {
  if (indent == 0) return;
  out += '\n';
  out.append(indent * depth, ' ');
}

}  // namespace

JsonError::JsonError(std::string problem) : problem(std::move(problem)) { Compose(); }

void JsonError::InMember(std::string_view name) { Prepend(std::string(name)); }

void JsonError::InItem(size_t index) { Prepend(fmt::format("[{}]", index)); }

// The innermost file to catch the error wins; outer files do not replace it.
void JsonError::InFile(std::string_view name) {
  if (file.empty()) file = name;
  Compose();
}

// Steps arrive from the inside out: InItem(2), InMember("waves"), InMember("level") build
// "level.waves[2]". Once a file is set the path is complete, and steps in outer files are ignored.
void JsonError::Prepend(std::string step) {
  if (!file.empty()) return;
  path = std::move(step) + (path.empty() || path.starts_with('[') ? "" : ".") + path;
  Compose();
}

void JsonError::Compose() { message = (file.empty() ? "" : file + ": ") + (path.empty() ? "" : path + ": ") + problem; }

Json::Json() = default;
Json::Json(std::nullptr_t) {}
Json::Json(double number) : kind(Kind::Real), payload{.real = number} {}
Json::Json(const char* text) : Json(std::string(text)) {}
Json::Json(std::string_view text) : Json(std::string(text)) {}
Json::Json(std::string text) : kind(Kind::String), payload{.text = new std::string(std::move(text))} {}

// Goes through the float's shortest decimal form: 0.1f becomes 0.1, where plain widening would be
// written as 0.10000000149011612.
Json::Json(float number) : Json(static_cast<double>(number)) {
  char digits[32];
  std::from_chars(digits, std::to_chars(digits, std::end(digits), number).ptr, payload.real);
}

// The copied pointers still belong to `other` until replaced below. If an allocation throws, the
// destructor does not run, so nothing is deleted twice.
Json::Json(const Json& other) : kind(other.kind), payload(other.payload) {
  if (kind == Kind::String) payload.text = new std::string(*payload.text);
  if (kind == Kind::Array) payload.items = new std::vector(*payload.items);
  if (kind == Kind::Object) payload.members = new std::vector(*payload.members);
}

// Making `other` null stops its destructor from deleting the payload that now belongs here.
Json::Json(Json&& other) noexcept : kind(other.kind), payload(other.payload) { other.kind = Kind::Null; }

// The argument is a finished copy before anything changes, so assigning a value to itself or one
// of its own children to it works. The old payload is freed with the argument.
Json& Json::operator=(Json other) noexcept {
  std::swap(kind, other.kind);
  std::swap(payload, other.payload);
  return *this;
}

Json::~Json() {
  if (kind == Kind::String) delete payload.text;
  if (kind == Kind::Array) delete payload.items;
  if (kind == Kind::Object) delete payload.members;
}

// The setters overwrite the payload without freeing it, so the value must not hold a text, list or
// object when they are called.
void Json::SetBool(bool value) {
  kind = Kind::Bool;
  payload.flag = value;
}

void Json::SetInteger(int64_t value) {
  kind = Kind::Integer;
  payload.integer = value;
}

// Huge is kept for numbers above the int64_t range. Equality relies on this: a small number is an
// Integer whichever type it came from.
void Json::SetInteger(uint64_t value) {
  if (std::in_range<int64_t>(value)) return SetInteger(static_cast<int64_t>(value));
  kind = Kind::Huge;
  payload.huge = value;
}

Json Json::Array() {
  Json json;
  // Allocated before the kind is set: if this throws, the value is still null and its destructor
  // deletes nothing.
  json.payload.items = new std::vector<Json>();
  json.kind = Kind::Array;
  return json;
}

Json Json::Array(std::initializer_list<Json> items) {
  Json json = Array();
  json.Items() = items;
  return json;
}

Json Json::Object() {
  Json json;
  json.payload.members = new std::vector<JsonMember>();
  json.kind = Kind::Object;
  return json;
}

Json Json::Object(std::initializer_list<JsonMember> members) {
  Json json = Object();
  json.Members() = members;
  return json;
}

std::string Json::Dump(int indent) const {
  std::string out;
  Write(out, indent, 0);
  return out;
}

void Json::Write(std::string& out, int indent, int depth) const {
  switch (kind) {
    case Kind::Null:
      out += "null";
      return;
    case Kind::Bool:
      out += payload.flag ? "true" : "false";
      return;
    case Kind::Integer:
      return WriteNumber(out, payload.integer);
    case Kind::Huge:
      return WriteNumber(out, payload.huge);
    case Kind::Real:
      return WriteReal(out, payload.real);
    case Kind::String:
      return WriteString(out, *payload.text);
    case Kind::Array:
    case Kind::Object:
      break;
  }
  const bool array = IsArray();
  const size_t size = Size();
  out += array ? '[' : '{';
  for (size_t index = 0; index < size; ++index) {
    if (index > 0) out += ',';
    WriteBreak(out, indent, depth + 1);
    if (array) {
      (*payload.items)[index].Write(out, indent, depth + 1);
    } else {
      const JsonMember& member = (*payload.members)[index];
      WriteString(out, member.name);
      out += indent > 0 ? ": " : ":";
      member.value.Write(out, indent, depth + 1);
    }
  }
  // The closing bracket goes back to the parent's depth; an empty list or object stays "[]" or
  // "{}".
  if (size > 0) WriteBreak(out, indent, depth);
  out += array ? ']' : '}';
}

bool Json::AsBool() const {
  if (!IsBool()) Expected("true or false");
  return payload.flag;
}

int Json::AsInt() const {
  const int64_t number = AsInt64();
  if (!std::in_range<int>(number)) Expected("a whole number of 32 bits");
  return static_cast<int>(number);
}

int64_t Json::AsInt64() const {
  if (kind == Kind::Integer) return payload.integer;
  // A whole real is accepted, so 3.0 reads as 3 while 3.5 throws. NaN fails the first comparison
  // and infinity the second.
  if (kind == Kind::Real && payload.real == std::trunc(payload.real) && std::abs(payload.real) < kTwoToThe63) {
    return static_cast<int64_t>(payload.real);
  }
  Expected("a whole number");
}

// Only Huge reaches beyond the int64_t range; a real of 2^63 or more is refused by AsInt64.
uint64_t Json::AsUint64() const {
  if (kind == Kind::Huge) return payload.huge;
  const int64_t number = AsInt64();
  if (number < 0) Expected("a number that is not negative");
  return number;
}

float Json::AsFloat() const {
  const auto number = static_cast<float>(AsDouble());
  // A finite double such as 1e300 turns infinite as a float and is refused, but a stored infinity
  // passes.
  if (std::isinf(number) && std::isfinite(AsDouble())) Expected("a number of ordinary size");
  return number;
}

// Integers beyond 2^53 may be rounded.
double Json::AsDouble() const {
  if (kind == Kind::Real) return payload.real;
  if (kind == Kind::Integer) return static_cast<double>(payload.integer);
  if (kind == Kind::Huge) return static_cast<double>(payload.huge);
  if (kind == Kind::String) {
    if (*payload.text == "NaN") return std::numeric_limits<double>::quiet_NaN();
    if (*payload.text == "Infinity") return std::numeric_limits<double>::infinity();
    if (*payload.text == "-Infinity") return -std::numeric_limits<double>::infinity();
  }
  Expected("a number");
}

const std::string& Json::AsString() const {
  if (!IsString()) Expected("a text");
  return *payload.text;
}

size_t Json::Size() const { return IsArray() ? payload.items->size() : IsObject() ? payload.members->size() : 0; }

const std::vector<Json>& Json::Items() const {
  if (kind != Kind::Array) Expected("a list");
  return *payload.items;
}

std::vector<Json>& Json::Items() {
  if (kind != Kind::Array) Expected("a list");
  return *payload.items;
}

const Json& Json::At(size_t index) const {
  if (index >= Items().size()) Expected(fmt::format("a list of at least {}", index + 1));
  return Items()[index];
}

// Null becomes a list on the first push. The returned reference holds only until the list grows
// again.
Json& Json::Push(Json item) {
  if (IsNull()) *this = Array();
  return Items().emplace_back(std::move(item));
}

const std::vector<JsonMember>& Json::Members() const {
  if (kind != Kind::Object) Expected("an object");
  return *payload.members;
}

std::vector<JsonMember>& Json::Members() {
  if (kind != Kind::Object) Expected("an object");
  return *payload.members;
}

// Searches from the end, so the last of several members with the same name counts. Gives null for
// anything but an object.
const Json* Json::Find(std::string_view name) const {
  if (!IsObject()) return nullptr;
  const JsonMember* const first = payload.members->data();
  for (const JsonMember* member = first + payload.members->size(); member != first;) {
    --member;
    if (member->name.size() == name.size() && member->name == name) return &member->value;
  }
  return nullptr;
}

Json* Json::Find(std::string_view name) { return const_cast<Json*>(std::as_const(*this).Find(name)); }

// An exact match comes first; otherwise the earliest member that differs only in case.
const Json* Json::FindIgnoringCase(std::string_view name) const {
  if (const Json* exact = Find(name); exact || !IsObject()) return exact;
  for (const JsonMember& member : Members()) {
    if (Strings::EqualsIgnoreCase(member.name, name)) return &member.value;
  }
  return nullptr;
}

const Json& Json::At(std::string_view name) const {
  const Json* member = Find(name);
  if (!member) Expected(fmt::format("an object with \"{}\"", name));
  return *member;
}

// Null becomes an object, and a missing name is added as null; other kinds throw in Members().
// Adding another member may invalidate the reference.
Json& Json::operator[](std::string_view name) {
  if (IsNull()) *this = Object();
  if (Json* member = Find(name)) return *member;
  Members().push_back({std::string(name), Json()});
  return Members().back().value;
}

const Json& Json::operator[](std::string_view name) const {
  // One shared null stands for whatever is absent, so lookups can be chained through missing
  // members without a check.
  static const Json kNull;
  const Json* member = Find(name);
  return member ? *member : kNull;
}

Json Json::Remove(std::string_view name) {
  Json* member = Find(name);
  if (!member) return {};
  Json value = std::move(*member);
  // Removes duplicates too, or an earlier one would surface in the next Find. The name is copied
  // because the view may point into a member that is being moved or destroyed.
  std::erase_if(Members(), [name = std::string(name)](const JsonMember& other) { return other.name == name; });
  return value;
}

// Only two objects are merged member by member: {"a":{"x":1,"y":2}} with {"a":{"y":3}} gives
// {"a":{"x":1,"y":3}}. Lists are replaced whole, and a null override stores null rather than
// removing the member.
void Json::Merge(const Json& overrides) {
  if (!IsObject() || !overrides.IsObject()) {
    *this = overrides;
    return;
  }
  for (const auto& [name, value] : overrides.Members()) (*this)[name].Merge(value);
}

bool Json::operator==(const Json& other) const {
  // A real equals an integer of the same value, so 1 == 1.0. Without a real, the kinds must match.
  if (IsNumber() && other.IsNumber() && (kind == Kind::Real || other.kind == Kind::Real)) {
    return AsDouble() == other.AsDouble();
  }
  if (kind != other.kind) return false;
  switch (kind) {
    case Kind::Bool:
      return payload.flag == other.payload.flag;
    case Kind::Integer:
      return payload.integer == other.payload.integer;
    case Kind::Huge:
      return payload.huge == other.payload.huge;
    case Kind::String:
      return AsString() == other.AsString();
    case Kind::Array:
      return Items() == other.Items();
    case Kind::Object:
      // The order of members does not matter.
      return Size() == other.Size() && std::ranges::all_of(Members(), [&other](const JsonMember& member) {
               const Json* counterpart = other.Find(member.name);
               return counterpart && *counterpart == member.value;
             });
    // Two nulls; reals were compared above.
    default:
      return true;
  }
}

// Always throws, which is why accessors can end with a call to it instead of a return. The quoted
// value is cut after 60 bytes to keep messages short.
void Json::Expected(std::string_view what) const {
  constexpr size_t kLongestQuote = 60;
  std::string found = Dump();
  if (found.size() > kLongestQuote) found = found.substr(0, kLongestQuote) + "...";
  throw JsonError(fmt::format("expected {}, found {}", what, found));
}
