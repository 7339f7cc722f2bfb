/*
 * Reads layer masks from JSON in each of their accepted forms, looking names up in the physics
 * settings, and writes them as plain bits.
 */
#include "platform/physics/layer_mask.h"

#include "platform/data/json.h"
#include "platform/physics/physics_settings.h"

namespace {

LayerMask ReadName(const Json& name) {
  if (name.AsString() == "Everything") return LayerMask::Everything();
  const std::optional<int> layer = PhysicsSettings::Get().FindLayer(name.AsString());
  if (!layer) name.Expected("the name of a physics layer");
  return LayerMask::Of(*layer);
}

}  // namespace

void ReadJson(const Json& json, LayerMask& mask, JsonReader& reader) {
  if (json.IsNumber()) {
    mask = json.AsInt64();
  } else if (json.IsString()) {
    mask = ReadName(json);
  } else {
    // Cleared first because names are added to what is there; an empty list gives an empty mask.
    mask = {};
    for (const Json& name : json.Items()) mask |= ReadName(name);
  }
}

Json WriteJson(const LayerMask& mask, JsonWriter& writer) { return mask.value; }
