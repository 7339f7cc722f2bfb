#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/math/scalar.h"

class Json;
class JsonReader;
class JsonWriter;

/// Red, green, blue and opacity, each from 0 to 1. The default is white, the tint that changes nothing.
struct Color {
  float r = 1;
  float g = 1;
  float b = 1;
  float a = 1;

  static const Color kWhite, kBlack, kClear, kGray, kRed, kGreen, kBlue, kYellow, kCyan, kMagenta;

  static constexpr Color FromBytes(int r, int g, int b, int a = 255) {
    return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
  }

  /// From 0xRRGGBB.
  static constexpr Color FromRgb(uint32_t rgb) { return FromBytes(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255); }

  /// Reads "#rgb", "#rgba", "#rrggbb", "#rrggbbaa" or a basic HTML colour name, in either case.
  static std::optional<Color> FromHtml(std::string_view text);

  /// Red, green, blue and alpha, each clamped and rounded to 0..255.
  std::array<uint8_t, 4> ToBytes() const;

  /// "RRGGBB" and "RRGGBBAA", without a leading '#'.
  std::string ToHexRgb() const;
  std::string ToHexRgba() const;

  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  friend constexpr bool operator==(Color, Color) = default;
  friend constexpr Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
  friend constexpr Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
  friend constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  friend constexpr Color operator*(Color x, float scale) { return x * Color{scale, scale, scale, scale}; }
  constexpr Color& operator*=(Color tint) { return *this = *this * tint; }
};

inline constexpr Color Color::kWhite{1, 1, 1, 1};
inline constexpr Color Color::kBlack{0, 0, 0, 1};
inline constexpr Color Color::kClear{0, 0, 0, 0};
inline constexpr Color Color::kGray{0.5f, 0.5f, 0.5f, 1};
inline constexpr Color Color::kRed{1, 0, 0, 1};
inline constexpr Color Color::kGreen{0, 1, 0, 1};
inline constexpr Color Color::kBlue{0, 0, 1, 1};
inline constexpr Color Color::kYellow{1, 1, 0, 1};
inline constexpr Color Color::kCyan{0, 1, 1, 1};
inline constexpr Color Color::kMagenta{1, 0, 1, 1};

namespace Math {

constexpr Color LerpUnclamped(Color from, Color to, float t) { return from + (to - from) * t; }
constexpr Color Lerp(Color from, Color to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

}  // namespace Math

/// As a field: HTML text such as "#ff7a2b", or `[r, g, b]` or `[r, g, b, a]`.
void ReadJson(const Json& json, Color& value, JsonReader& reader);
Json WriteJson(const Color& value, JsonWriter& writer);
