#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/data/fields.h"

class Painter;

/// The switches that change how one sprite, figure or image looks: the hit flash, status glows, grey.
/// assets/draw/materials.json says what each parameter does; one that it does not list has no look.
class Material {
 public:
  /// The same name always gives the same id.
  static int PropertyId(std::string_view name);

  void SetFloat(int id, float value);
  void SetFloat(std::string_view name, float value) { SetFloat(PropertyId(name), value); }
  /// The parameter's resting value until it is set.
  float GetFloat(int id) const;
  float GetFloat(std::string_view name) const { return GetFloat(PropertyId(name)); }

  /// Changes the painter's state for what is drawn next.
  void ApplyTo(Painter& painter) const;

  bool grey = false;
  FIELDS(Material, grey)

 private:
  std::vector<std::pair<int, float>> values;
};
