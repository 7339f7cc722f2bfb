#pragma once

#include <cstdint>

class Json;
class JsonReader;
class JsonWriter;

/// A set of physics layers, one bit each. Assets write a layer's name, a list of names, "Everything", or the bits as a
/// number.
struct LayerMask {
  static constexpr int kLayerCount = 32;

  uint32_t value = 0;

  constexpr LayerMask() = default;
  /// From the bits, not from a layer's number: see `Of`.
  constexpr LayerMask(int64_t bits) : value(static_cast<uint32_t>(bits)) {}

  static constexpr LayerMask Everything() { return ~0; }
  static constexpr LayerMask Of(int layer) { return layer >= 0 && layer < kLayerCount ? int64_t{1} << layer : 0; }

  constexpr bool Contains(int layer) const { return (value & Of(layer).value) != 0; }
  constexpr bool IsEmpty() const { return value == 0; }

  constexpr LayerMask operator~() const { return ~value; }
  constexpr LayerMask& operator|=(LayerMask other) { return *this = *this | other; }
  constexpr LayerMask& operator&=(LayerMask other) { return *this = *this & other; }
  friend constexpr LayerMask operator|(LayerMask a, LayerMask b) { return a.value | b.value; }
  friend constexpr LayerMask operator&(LayerMask a, LayerMask b) { return a.value & b.value; }
  friend constexpr bool operator==(LayerMask, LayerMask) = default;
};

void ReadJson(const Json& json, LayerMask& mask, JsonReader& reader);
Json WriteJson(const LayerMask& mask, JsonWriter& writer);
