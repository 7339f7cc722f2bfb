#pragma once

#include <array>
#include <concepts>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/data/enum.h"
#include "platform/text/number_text.h"

/// A value as the player reads it: numbers in a style of number_text.h, "True" or "False", an ENUM member by name,
/// an empty optional as nothing, and any class by its ToString(style) or ToString().
template <class T>
std::string ToText(const T& value, std::string_view style = {}) {
  if constexpr (std::convertible_to<const T&, std::string_view>) {
    return std::string(std::string_view(value));
  } else if constexpr (std::same_as<T, bool>) {
    return value ? "True" : "False";
  } else if constexpr (std::same_as<T, char>) {
    return std::string(1, value);
  } else if constexpr (std::signed_integral<T>) {
    return NumberText::Write(static_cast<int64_t>(value), style);
  } else if constexpr (std::unsigned_integral<T>) {
    return NumberText::Write(static_cast<uint64_t>(value), style);
  } else if constexpr (std::floating_point<T>) {
    return NumberText::Write(value, style);
  } else if constexpr (NamedEnum<T>) {
    return style.empty() ? EnumName(value) : ToText(static_cast<int64_t>(value), style);
  } else if constexpr (requires { value.ToString(style); }) {
    return value.ToString(style);
  } else if constexpr (requires { value.ToString(); }) {
    return value.ToString();
  } else {
    return value.has_value() ? ToText(*value, style) : "";
  }
}

/// One argument of Format, with its type erased. It points at the value, which must outlive it.
class FormatArg {
 public:
  template <class T>
  explicit FormatArg(const T& value)
      : value(&value), write([](const void* erased, std::string_view style) {
          return ToText(*static_cast<const T*>(erased), style);
        }) {}

  std::string ToString(std::string_view style) const { return write(value, style); }

 private:
  const void* value;
  std::string (*write)(const void*, std::string_view);
};

std::string FormatArgs(std::string_view pattern, std::span<const FormatArg> args);

/// Fills the numbered places of a pattern known only at run time, such as a translated text: "{0}", "{1:00}", and
/// "{2,5}" or "{2,-5}" to align right or left. "{{" and "}}" stand for braces. Spare arguments are ignored; a malformed
/// pattern or a place without an argument throws std::invalid_argument.
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
  return FormatArgs(pattern, std::array<FormatArg, sizeof...(Values)>{FormatArg(values)...});
}

/// `Format` with the arguments in a list.
template <class T>
std::string Format(std::string_view pattern, const std::vector<T>& values) {
  return FormatArgs(pattern, std::vector<FormatArg>(values.begin(), values.end()));
}
