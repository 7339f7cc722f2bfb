#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "platform/math/vector.h"
#include "platform/physics/layer_mask.h"

/// Gravity, the names of the layers and which of them meet. Starts as `assets/physics/settings.json` has it, and holds
/// for two dimensions and for three.
class PhysicsSettings {
 public:
  static PhysicsSettings& Get();

  PhysicsSettings();

  Vec3 gravity{0};

  std::optional<int> FindLayer(std::string_view name) const;
  /// Throws for a name that no layer has.
  int NameToLayer(std::string_view name) const;
  /// Empty for a layer without a name.
  const std::string& LayerToName(int layer) const { return names.at(layer); }

  /// The layers whose colliders block or trigger those of `layer`.
  LayerMask GetLayerCollisionMask(int layer) const { return matrix.at(layer); }
  bool LayersCollide(int a, int b) const { return matrix.at(a).Contains(b); }
  /// Touches between the two layers end, or begin, at the next step.
  void IgnoreLayerCollision(int a, int b, bool ignore = true);

 private:
  std::array<std::string, LayerMask::kLayerCount> names;
  std::array<LayerMask, LayerMask::kLayerCount> matrix;
};
