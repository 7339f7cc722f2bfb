#pragma once

#include <string>

#include "config/attributes/attribute_type.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class AttributeModifierPreset;
class Image;
class Label;

/// What a bonus from the hero's progress raises: "Attack", but "Base Attack" by a percentage, which leaves out what
/// equipment and masteries add.
std::string NameOfProgressStat(AttributeType stat, MathOperation operation);

/// A line that tells of one stat.
class UIBaseAttributeLine : public Component {
 public:
  void SetData(const AttributeModifierPreset& modifier);

 private:
  Ref<Label> m_Description;
  Ref<Image> icon;
  FIELDS(UIBaseAttributeLine, m_Description, icon)
};
