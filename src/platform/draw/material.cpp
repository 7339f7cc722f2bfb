/*
 * Keeps numbered switches for one drawn thing and turns them into changes of the painter's look,
 * tint and position. Names become ids by hashing, both for the values that are set and for the
 * entries read from draw/materials, so the two meet in ApplyTo. That method goes through the
 * values in the order they were first set, laying each one's colours over those already in the
 * look, and has to run before the drawing it should affect.
 */
#include "platform/draw/material.h"

#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/draw/painter.h"
#include "platform/draw/screen.h"

namespace {

/// An entry of assets/draw/materials.json.
struct MaterialParameter {
  float rest = 0;
  Color wash = Color::kClear;
  Color glow = Color::kClear;
  Color tint = Color::kWhite;
  float shake = 0;
  float pulse = 0;
  float hue = 0;
  std::string scaledBy;
  FIELDS(MaterialParameter, rest, wash, glow, tint, shake, pulse, hue, scaledBy)
};

struct MaterialParameters {
  MaterialParameters() {
    std::map<std::string, MaterialParameter> byName;
    Assets::ReadInto("draw/materials", byName);
    for (const auto& [name, parameter] : byName) byId[Material::PropertyId(name)] = parameter;
  }

  std::unordered_map<int, MaterialParameter> byId;
};

// The channels peak a third of a turn apart: red at 0, green at 1/3, blue at 2/3.
Color Rainbow(double turns) {
  const auto channel = [&](double offset) {
    return static_cast<float>(0.5 + 0.5 * std::cos((turns + offset) * 2 * Math::kPi));
  };
  return {channel(0), channel(-1 / 3.0), channel(1 / 3.0), 1};
}

/// `color` laid over `below`, where each covers by its alpha.
Color Cover(Color below, Color color) {
  const float alpha = color.a + below.a * (1 - color.a);
  // Half cover over half cover gives an alpha of 0.75, of which the upper colour's share is 0.5 /
  // 0.75, or two thirds.
  return alpha > 0 ? Math::Lerp(below, color, color.a / alpha).WithAlpha(alpha) : below;
}

}  // namespace

int Material::PropertyId(std::string_view name) {
  uint32_t hash = 2166136261;  // FNV-1a
  for (const unsigned char letter : name) hash = (hash ^ letter) * 16777619;
  return static_cast<int>(hash);
}

void Material::SetFloat(int id, float value) {
  const auto found = std::ranges::find(values, id, &std::pair<int, float>::first);
  if (found == values.end()) {
    values.emplace_back(id, value);
  } else {
    found->second = value;
  }
}

float Material::GetFloat(int id) const {
  if (const auto set = std::ranges::find(values, id, &std::pair<int, float>::first); set != values.end()) {
    return set->second;
  }
  const auto& parameters = Global<MaterialParameters>().byId;
  return parameters.contains(id) ? parameters.at(id).rest : 0;
}

void Material::ApplyTo(Painter& painter) const {
  Look& look = painter.state.look;
  look.grey |= grey;
  if (values.empty()) return;
  static const int kOwnClock = PropertyId("_UnscaledTime");
  const double time = GetFloat(kOwnClock) > 0 ? Clock::UnscaledTime() : Clock::Time();
  for (const auto& [id, value] : values) {
    const auto& parameters = Global<MaterialParameters>().byId;
    const auto found = parameters.find(id);
    if (found == parameters.end() || value == found->second.rest) continue;

    const MaterialParameter& parameter = found->second;
    // Swings between 0.4 and 1. A pulse of 0 keeps the cosine at 1 and so the beat at its full
    // strength.
    const auto beat = static_cast<float>(0.7 + 0.3 * std::cos(time * parameter.pulse * 2 * Math::kPi));
    const float scale = parameter.scaledBy.empty() ? 1 : GetFloat(parameter.scaledBy);
    const float strength = Math::Clamp01(std::abs(value - parameter.rest)) * beat * scale;
    const Color glow = parameter.hue == 0 ? parameter.glow : parameter.glow * Rainbow(time * parameter.hue);
    look.wash = Cover(look.wash, parameter.wash.WithAlpha(parameter.wash.a * strength));
    look.glow = Cover(look.glow, glow.WithAlpha(glow.a * strength));
    painter.Tint(Math::Lerp(Color::kWhite, parameter.tint, strength));
    // Scaled by the screen's height, so a shake of 5 moves the same part of the picture at any
    // resolution: 5 units at 1080, 10 at 2160.
    painter.state.transform.origin.x +=
        static_cast<float>(std::sin(time * 130)) * parameter.shake * strength * Screen::Height() / 1080;
  }
}
