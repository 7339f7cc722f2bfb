/*
 * Scores a possible target for an agent's decision, from its tags, blackboard entries, visibility,
 * distance or reachability. Yes-or-no questions give 1 or 0, while the integer range and distance
 * questions give the raw number, mirrored within the range on request. Distance and path scoring
 * each share one `GetValue` that asks an overridable `PointOf` for the place to measure, so a
 * variant replaces only that step. Where the target, board entry or place is missing, the score is
 * 0.
 */
#include "ai/toolkit/generic_considerations.h"

#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "ai/world/ai_tags.h"
#include "platform/math/scalar.h"
#include "platform/pathfinding/nav_mesh_agent.h"
#include "platform/physics/physics_3d.h"

REGISTER_TYPE(AITagConsideration)
REGISTER_TYPE(BlackboardIntRangeConsideration)
REGISTER_TYPE(BlackboardIntValueConsideration)
REGISTER_TYPE(BlackboardConsiderationKeyExists)
REGISTER_TYPE(ConstBoolConsideration)
REGISTER_TYPE(LineOfSightConsideration)
REGISTER_TYPE(TargetDistanceConsideration)
REGISTER_TYPE(BlackboardGameObjectDistanceConsideration)
REGISTER_TYPE(SmartObjectDistanceConsideration)
REGISTER_TYPE(ValidPathConsideration)
REGISTER_TYPE(ValidGameObjectPathConsideration)

namespace {

// Swaps the ends of the range: within 2 to 10, a value of 3 becomes 9 and 10 becomes 2. Nothing is
// clamped, so 12 becomes 0, below the minimum.
float Mirrored(const ConsiderationBase& range, float value) { return range.maxRange - value + range.minRange; }

std::optional<Vec3> PlaceOfObject(const Component& target, SerializableId key) {
  const Ref<BlackBoard> board = target.GetComponent<BlackBoard>();
  // The key may be there while its object is empty, so both are tested. The target itself is
  // dereferenced unchecked, and callers must have ruled out null.
  if (!board || !board->HasGameObject(key) || !board->GetGameObject(key)) return std::nullopt;
  return board->GetGameObject(key)->GetTransform().Position();
}

}  // namespace

float AITagConsideration::GetValue(const Ref<Component>& target) {
  const Ref<AITags> tags = target ? target->GetComponent<AITags>() : nullptr;
  // Comparing the two truths covers both operations: a missing tag scores 1 when it is not wanted.
  // A target without `AITags` scores 0 either way.
  return tags && tags->HasTag(tag) == (operation == TagOperation::ShouldHaveTag);
}

float BlackboardIntRangeConsideration::GetValue(const Ref<Component>& target) {
  const Ref<BlackBoard> board = BoardOf(target);
  // This 0 is returned before any mirroring, so a missing entry does not turn into the top of the
  // range.
  if (!board || !board->HasInt(keyName)) return 0;
  const auto value = static_cast<float>(board->GetInt(keyName));
  return inverse ? Mirrored(*this, value) : value;
}

float BlackboardIntValueConsideration::GetValue(const Ref<Component>& target) {
  const Ref<BlackBoard> board = BoardOf(target);
  // The key is tested first, so a missing entry cannot pass for a stored number that equals the
  // expected one.
  return board && board->HasInt(keyName) && board->GetInt(keyName) == expectedValue;
}

float BlackboardConsiderationKeyExists::GetValue(const Ref<Component>& target) {
  const Ref<BlackBoard> board = BoardOf(target);
  if (!board) return 0;
  // Only the entry's own type is asked, so a key stored as an int does not count when `keyType` is
  // `Float`.
  switch (keyType) {
      // clang-format off
    case KeyType::Float: return board->HasFloat(keyName);
    case KeyType::Int: return board->HasInt(keyName);
    case KeyType::Bool: return board->HasBool(keyName);
    case KeyType::GameObject: return board->HasGameObject(keyName);
    case KeyType::EngineObject: return board->HasEngineObject(keyName);
    case KeyType::Object: return board->HasObject(keyName);
    case KeyType::Vector3: return board->HasVector3(keyName);
      // clang-format on
  }
  return 0;
}

float LineOfSightConsideration::GetValue(const Ref<Component>& target) {
  if (!target) return 0;
  const Vec3 eye = brain->GetTransform().Position();
  // It starts inside the agent's own collider, which hides nothing.
  const RaycastHit3D hit =
      Physics3D::Raycast(eye, target->GetTransform().Position() - eye, Math::kInfinity, {layerMask, true, false});
  // The first thing hit must belong to the target's object. A ray that hits nothing also counts as
  // a clear view, as with a target that has no collider in the mask.
  return !hit || &hit.collider->Owner() == &target->Owner();
}

float TargetDistanceConsideration::GetValue(const Ref<Component>& target) {
  // The target is checked here because the `PointOf` overrides dereference it.
  const std::optional<Vec3> point = target ? PointOf(target) : std::nullopt;
  if (!point) return 0;
  Vec3 offset = *point - brain->GetTransform().Position();
  // An offset of (3, 5, 4) then measures 5 instead of about 7.07. Mirrored in a range of 0 to 100,
  // that 5 becomes 95.
  if (calculateOnXZPlane) offset.y = 0;
  return inverse ? Mirrored(*this, glm::length(offset)) : glm::length(offset);
}

std::optional<Vec3> BlackboardGameObjectDistanceConsideration::PointOf(const Ref<Component>& target) const {
  return PlaceOfObject(*target, keyName);
}

std::optional<Vec3> SmartObjectDistanceConsideration::PointOf(const Ref<Component>& target) const {
  if (!useNearestSlotPosition) return TargetDistanceConsideration::PointOf(target);
  const Ref<SmartObject> object = target.As<SmartObject>();
  // A target that is not a smart object has no slot to measure to, and so ends as 0.
  return object ? std::optional(object->GetClosestSlotPosition(brain->Owner(), SlotStatus)) : std::nullopt;
}

// Looked up once and used unchecked in `GetValue`, so the agent needs a `NavMeshAgent` beside its
// brain.
void ValidPathConsideration::OnInitialized() { agent = brain->GetComponent<NavMeshAgent>(); }

float ValidPathConsideration::GetValue(const Ref<Component>& target) {
  const std::optional<Vec3> point = target ? PointOf(target) : std::nullopt;
  // The path is worked out anew on each call, but only when there is a point. One that leads just
  // part of the way scores 0.
  return point && agent->CalculatePath(*point).status == NavMeshPathStatus::Complete;
}

std::optional<Vec3> ValidPathConsideration::PointOf(const Ref<Component>& target) const {
  const Ref<BlackBoard> board = target->GetComponent<BlackBoard>();
  // The point comes from the board on the target's object, not from the brain.
  return board && board->HasVector3(vector3KeyName) ? std::optional(board->GetVector3(vector3KeyName)) : std::nullopt;
}

std::optional<Vec3> ValidGameObjectPathConsideration::PointOf(const Ref<Component>& target) const {
  // Here the key in `vector3KeyName` is looked up as a game object, and the path is tested to
  // where that object is now.
  return PlaceOfObject(*target, vector3KeyName);
}
