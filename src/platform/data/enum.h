#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/text/strings.h"

/// Declares an `enum class` whose members can be named, parsed, listed, logged and written by name in assets:
///
///     ENUM(ItemRarity, None = -1, Common, Rare, Epic = 10)
///
/// A value is made of whole-number literals, earlier members, brackets and the operators ~ + - << & |.
#define ENUM(Name, ...)            \
  enum class Name { __VA_ARGS__ }; \
  [[maybe_unused]] constexpr ::detail::EnumSource EnumSourceOf(Name) { return {#Name, #__VA_ARGS__}; }

/// ENUM for use inside a class.
#define NESTED_ENUM(Name, ...)     \
  enum class Name { __VA_ARGS__ }; \
  [[maybe_unused]] friend constexpr ::detail::EnumSource EnumSourceOf(Name) { return {#Name, #__VA_ARGS__}; }

/// ENUM whose members are bits, with the operators | & ^ ~. Assets write a combination as a list of names.
#define FLAG_ENUM(Name, ...)                                                                  \
  ENUM(Name, __VA_ARGS__)                                                                     \
  [[maybe_unused]] constexpr Name operator|(Name a, Name b) { return Name(int(a) | int(b)); } \
  [[maybe_unused]] constexpr Name operator&(Name a, Name b) { return Name(int(a) & int(b)); } \
  [[maybe_unused]] constexpr Name operator^(Name a, Name b) { return Name(int(a) ^ int(b)); } \
  [[maybe_unused]] constexpr Name operator~(Name a) { return Name(~int(a)); }                 \
  [[maybe_unused]] constexpr Name& operator|=(Name& a, Name b) { return a = a | b; }          \
  [[maybe_unused]] constexpr Name& operator&=(Name& a, Name b) { return a = a & b; }          \
  [[maybe_unused]] constexpr Name& operator^=(Name& a, Name b) { return a = a ^ b; }          \
  [[maybe_unused]] constexpr bool IsFlagEnum(Name) { return true; }

namespace detail {

struct EnumSource {
  const char* name;
  const char* members;
};

}  // namespace detail

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) { EnumSourceOf(value); };

template <class E>
concept FlagEnum = NamedEnum<E> && requires(E value) { IsFlagEnum(value); };

/// The members of one enumeration, read from the text of its declaration when they are first needed.
class EnumTable {
 public:
  struct Member {
    std::string_view name;
    int64_t value;
  };

  EnumTable(detail::EnumSource source, bool flags);

  template <NamedEnum E>
  static const EnumTable& Of() {
    static const EnumTable table(EnumSourceOf(E{}), FlagEnum<E>);
    return table;
  }

  std::string_view TypeName() const { return typeName; }
  bool IsFlags() const { return flags; }
  /// In the order of declaration.
  const std::vector<Member>& Members() const { return members; }
  /// The first member declared with this value, or null.
  const Member* Find(int64_t value) const;
  const Member* Find(std::string_view name, bool ignoreCase = false) const;
  /// The member's name; for any other value, its number.
  std::string Name(int64_t value) const;

 private:
  std::string_view typeName;
  bool flags;
  std::vector<Member> members;
  std::vector<size_t> byValue;  // indices into `members`
  std::vector<size_t> byName;
};

namespace detail {

std::string SnakeCase(std::string_view name);

}  // namespace detail

/// "HeroShard". In all three forms a value that is no member gives its number.
template <NamedEnum E>
std::string EnumName(E value) {
  return EnumTable::Of<E>().Name(static_cast<int64_t>(value));
}

/// "heroshard"
template <NamedEnum E>
std::string EnumLowerName(E value) {
  return Strings::ToLower(EnumName(value));
}

/// "hero_shard". Capitals in a row are split too: `SSR` gives "s_s_r".
template <NamedEnum E>
std::string EnumSnakeName(E value) {
  return detail::SnakeCase(EnumName(value));
}

template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view name, bool ignoreCase = false) {
  const EnumTable::Member* member = EnumTable::Of<E>().Find(name, ignoreCase);
  return member ? std::optional(static_cast<E>(member->value)) : std::nullopt;
}

template <NamedEnum E>
std::optional<E> ParseSnakeEnum(std::string_view name) {
  for (const EnumTable::Member& member : EnumTable::Of<E>().Members()) {
    if (detail::SnakeCase(member.name) == name) return static_cast<E>(member.value);
  }
  return std::nullopt;
}

template <NamedEnum E>
bool IsEnumMember(E value) {
  return EnumTable::Of<E>().Find(static_cast<int64_t>(value)) != nullptr;
}

/// Every member, in the order of declaration.
template <NamedEnum E>
const std::vector<E>& EnumValues() {
  static const std::vector<E> values = [] {
    std::vector<E> all;
    for (const EnumTable::Member& member : EnumTable::Of<E>().Members()) all.push_back(static_cast<E>(member.value));
    return all;
  }();
  return values;
}

/// Whether every bit of `flag` is set in `value`.
template <FlagEnum E>
constexpr bool HasFlag(E value, E flag) {
  return (value & flag) == flag;
}

template <NamedEnum E>
struct fmt::formatter<E> : fmt::formatter<fmt::string_view> {
  template <class Context>
  auto format(E value, Context& context) const {
    return fmt::formatter<fmt::string_view>::format(EnumName(value), context);
  }
};
