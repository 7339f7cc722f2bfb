/*
 * Loads gravity, layer names and the layer collision matrix from one settings asset, and
 * translates layer names to numbers. The constructor stores the names before it reads the
 * collisions, because each collision entry is resolved through them. The same lookup replaces a
 * layer name in a template with its number, and the asset check constructs a throwaway instance to
 * try out the file.
 */
#include "platform/physics/physics_settings.h"

#include "platform/assets/asset_check.h"
#include "platform/assets/asset_fault.h"
#include "platform/assets/assets.h"
#include "platform/assets/template_node.h"
#include "platform/core/global.h"

namespace {

constexpr std::string_view kSettingsKey = "physics/settings";

struct SettingsFile {
  Vec3 gravity{0};
  std::vector<std::string> layers;
  std::map<std::string, std::vector<std::string>> collisions;
  FIELDS(SettingsFile, gravity, layers, collisions)
};

/// Lets a template give its "layer" by name.
void ExpandLayerName(Json& node) {
  Json* layer = node.Find("layer");
  if (!layer || !layer->IsString()) return;
  const std::optional<int> number = PhysicsSettings::Get().FindLayer(layer->AsString());
  if (!number) layer->Expected("the name of a physics layer");
  *layer = *number;
}

}  // namespace

TEMPLATE_SHORTHAND(ExpandLayerName)

ASSET_CHECK(Physics) {
  check.Try([] { PhysicsSettings(); });
}

PhysicsSettings& PhysicsSettings::Get() { return Global<PhysicsSettings>(); }

PhysicsSettings::PhysicsSettings() {
  SettingsFile file;
  Assets::ReadInto(kSettingsKey, file);
  gravity = file.gravity;
  InAsset(kSettingsKey, "layers", [&] {
    // The array of names has a fixed length, so a longer list would be copied past its end. A
    // shorter one leaves the remaining layers unnamed.
    if (file.layers.size() > names.size()) throw JsonError(fmt::format("there are at most {}", names.size()));
    std::ranges::copy(file.layers, names.begin());
  });
  for (const auto& [layer, others] : file.collisions) {
    InAsset(kSettingsKey, "collisions." + layer, [&] {
      // The file lists the pairs that do meet, hence false. Naming a pair from one side is enough.
      for (const std::string& other : others) IgnoreLayerCollision(NameToLayer(layer), NameToLayer(other), false);
    });
  }
}

std::optional<int> PhysicsSettings::FindLayer(std::string_view name) const {
  const auto found = std::ranges::find(names, name);
  // Unnamed layers hold empty strings, so an empty name would otherwise match the first of them.
  if (name.empty() || found == names.end()) return std::nullopt;
  return static_cast<int>(found - names.begin());
}

int PhysicsSettings::NameToLayer(std::string_view name) const {
  if (const std::optional<int> layer = FindLayer(name)) return *layer;
  throw std::invalid_argument(fmt::format("There is no physics layer \"{}\"", name));
}

void PhysicsSettings::IgnoreLayerCollision(int a, int b, bool ignore) {
  // Both halves of the matrix change together, so the order of two layers never matters: for 3 and
  // 5, row 3 changes its bit for 5 and row 5 its bit for 3.
  for (const auto& [row, column] : {std::pair(a, LayerMask::Of(b)), std::pair(b, LayerMask::Of(a))}) {
    matrix.at(row) = ignore ? matrix.at(row) & ~column : matrix.at(row) | column;
  }
}
