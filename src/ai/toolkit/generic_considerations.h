#pragma once

// Considerations that know nothing of this game. A missing target, board or key gives 0.

#include <optional>

#include "ai/considerations/blackboard_considerations.h"
#include "ai/world/smart_object.h"
#include "platform/physics/layer_mask.h"

class NavMeshAgent;

ENUM(TagOperation, ShouldHaveTag, ShouldNotHaveTag)

/// Whether the target has a tag, or lacks it. One without `AITags` gives 0 either way.
class AITagConsideration : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>& target) override;

  std::string tag;
  TagOperation operation = TagOperation::ShouldHaveTag;
  FIELDS(AITagConsideration, tag, operation)
};

/// A whole number on the target's board.
class BlackboardIntRangeConsideration : public BlackboardKeyConsideration {
 public:
  float GetValue(const Ref<Component>& target) override;

  bool inverse = false;
  FIELDS(BlackboardIntRangeConsideration, inverse)
};

/// Whether that number is the expected one.
class BlackboardIntValueConsideration : public BlackboardKeyConsideration {
 public:
  float GetValue(const Ref<Component>& target) override;

  int expectedValue = 0;
  FIELDS(BlackboardIntValueConsideration, expectedValue)
};

/// Whether the target's board declares the key.
class BlackboardConsiderationKeyExists : public BlackboardKeyConsideration {
 public:
  NESTED_ENUM(KeyType, Float, Int, Bool, GameObject, EngineObject, Object, Vector3)

  float GetValue(const Ref<Component>& target) override;

  KeyType keyType = KeyType::Float;
  FIELDS(BlackboardConsiderationKeyExists, keyType)
};

/// One of two constants.
class ConstBoolConsideration : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>&) override { return isTrue ? trueValue : falseValue; }

  float trueValue = 1;
  float falseValue = 0;
  bool isTrue = true;
  FIELDS(ConstBoolConsideration, trueValue, falseValue, isTrue)
};

/// 0 when a 3D ray towards the target first meets something else, even beyond it.
class LineOfSightConsideration : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>& target) override;

  LayerMask layerMask;
  FIELDS(LineOfSightConsideration, layerMask)
};

/// How far the target is from the agent.
class TargetDistanceConsideration : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>& target) override;

  bool calculateOnXZPlane = false;
  bool inverse = false;
  FIELDS(TargetDistanceConsideration, calculateOnXZPlane, inverse)

 protected:
  virtual std::optional<Vec3> PointOf(const Ref<Component>& target) const { return target->GetTransform().Position(); }
};

/// How far the object is that the target's board names.
class BlackboardGameObjectDistanceConsideration : public TargetDistanceConsideration {
 public:
  SerializableId keyName;
  FIELDS(BlackboardGameObjectDistanceConsideration, keyName)

 private:
  std::optional<Vec3> PointOf(const Ref<Component>& target) const override;
};

/// How far a smart object is, or its nearest slot.
class SmartObjectDistanceConsideration : public TargetDistanceConsideration {
 public:
  bool useNearestSlotPosition = false;
  SearchQueryOptions SlotStatus = SearchQueryOptions::None;
  FIELDS(SmartObjectDistanceConsideration, useNearestSlotPosition, SlotStatus)

 private:
  std::optional<Vec3> PointOf(const Ref<Component>& target) const override;
};

/// Whether the agent's `NavMeshAgent` can get all the way to the point on the target's board.
class ValidPathConsideration : public ConsiderationBase {
 public:
  void OnInitialized() override;
  float GetValue(const Ref<Component>& target) override;

  SerializableId vector3KeyName;
  FIELDS(ValidPathConsideration, vector3KeyName)

 private:
  virtual std::optional<Vec3> PointOf(const Ref<Component>& target) const;

  Ref<NavMeshAgent> agent;
};

/// Whether the agent's `NavMeshAgent` can get all the way to the object that the key names.
class ValidGameObjectPathConsideration : public ValidPathConsideration {
  std::optional<Vec3> PointOf(const Ref<Component>& target) const override;
};
