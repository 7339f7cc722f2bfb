#pragma once

#include <vector>

#include "config/enums/feature.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Graphic;
struct FeatureRequirementUnlock;

/// What a button asks of the menu's unlock service.
class IFeatureRequirementCheck {
 public:
  virtual ~IFeatureRequirementCheck() = default;
  /// Whether the player meets the requirement now.
  virtual bool Validate(const FeatureRequirementUnlock& requirement) = 0;
};

/// A way into a feature that can be locked.
class IFeatureButton {
 public:
  virtual ~IFeatureButton() = default;
  virtual EFeature Feature() const = 0;
  /// The feature is unlocked, or could be now.
  virtual bool IsActived() const = 0;
  virtual Task<> Init(Ref<IFeatureRequirementCheck> service) = 0;
  virtual void Validate() = 0;
};

/// Keeps a menu button hidden, grey or live, as its feature stands. One whose feature has no rule is always live.
class UIButtonFeature : public Component, public IFeatureButton {
 public:
  EFeature Feature() const override { return feature; }
  bool IsActived() const override { return isActived; }
  Task<> Init(Ref<IFeatureRequirementCheck> service) override;
  void Validate() override;
  /// `active` is unlocked, and `child` is drawn in colour.
  void SetActiveParent(bool active, bool child);

  void OnBind() override;

 private:
  bool MayShow() const;

  EFeature feature = EFeature::None;
  std::vector<Ref<SceneObject>> _objectsOnNotActive;
  std::vector<Ref<SceneObject>> _objectsOnActive;
  Ref<Graphic> icon;
  std::vector<Ref<Graphic>> otherIcon;
  Ref<SceneObject> parentGO;  // what is shown or hidden; this object's parent unless it is set
  FIELDS(UIButtonFeature, feature, _objectsOnNotActive, _objectsOnActive, icon, otherIcon, parentGO)

  Ref<IFeatureRequirementCheck> unlockFunctionService;
  const FeatureRequirementUnlock* m_Requirement = nullptr;
  bool isActived = false;
};
