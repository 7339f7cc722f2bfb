/*
 * Declares a component that SetData fills from one modifier, through a label and an icon that may
 * be absent.
 */
#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class AttributeModifierPreset;
class Image;
class Label;

/// A line that tells of one stat.
class UIBaseAttributeLine : public Component {
 public:
  void SetData(const AttributeModifierPreset& modifier);

 private:
  Ref<Label> m_Description;
  Ref<Image> icon;
  FIELDS(UIBaseAttributeLine, m_Description, icon)
};
