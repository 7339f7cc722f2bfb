#pragma once

#include "config/enums/feature.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Image;
class Label;

struct FeatureIconData {
  EFeature feature = EFeature::None;
};

/// The icon of a feature that was just unlocked, which flies to that feature's button. It comes from a pool.
class UIFeatureIcon : public Component {
 public:
  Task<> Set(FeatureIconData shown);
  Task<> FlyToObject(Ref<Transform> buttonFeature, float time);
  /// Returns it to its pool.
  void GotoFeature();

  FeatureIconData data;

 private:
  Ref<Image> m_ImageIcon;
  Ref<Label> m_TitleIcon;
  Ref<Label> about;           // optional: what the feature is good for
  Ref<SceneObject> m_Effect;  // of its arrival
  Ref<SceneObject> m_Content;
  FIELDS(UIFeatureIcon, m_ImageIcon, m_TitleIcon, about, m_Effect, m_Content)
};
