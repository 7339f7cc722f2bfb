#pragma once

#include <map>
#include <string>

#include "platform/draw/sprite.h"

/// The pictures that a figure wears, by part name. Each is drawn where it lies in the rig's rest pose.
struct Skin {
  /// Takes the other's parts, in place of any with the same names.
  void Add(const Skin& other) {
    for (const auto& [part, sprite] : other.parts) parts[part] = sprite;
  }

  std::string name;
  std::map<std::string, Sprite> parts;
};
