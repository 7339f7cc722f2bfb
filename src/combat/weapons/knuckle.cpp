/*
 * Decides whether and where the wielder can teleport for an attack. CheckTargetType takes the
 * nearest fighter in a box ahead, rejects a character not worth the jump, then tests landing
 * points for walls and ground. It moves nobody: the result goes back to the caller, and type None
 * means to stay put. The box size comes from the perk data, so without a perk there is no
 * teleport.
 */
#include "combat/weapons/knuckle.h"

#include "combat/actors/base_enemy.h"
#include "combat/boons/boon_hits.h"
#include "combat/weapons/knuckle_states.h"
#include "config/equipment/base_equipment.h"
#include "foundation/datalab/data_lab.h"
#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "platform/math/scalar.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(HeroKnuckleMeleeWeapon)

namespace {

constexpr int kKnuckleKey = 40005;
constexpr size_t kMostTargets = 10;
constexpr float kProbe = 0.5f;
constexpr float kHighestStep = 3;  // between two fighters who both stand

}  // namespace

void HeroKnuckleMeleeWeapon::OnCreate() {
  HeroMeleeWeapon::OnCreate();
  _perkData = CreateFirstPerk<PerkKnuckleRuntime>(DataLab::Get<BaseEquipment>(kKnuckleKey));
}

bool HeroKnuckleMeleeWeapon::IsPositionOnGround(Vec3 position) {
  return static_cast<bool>(Physics2D::Raycast(Vec2(position), {0, -1}, kProbe, Layers::TerrainMask));
}

bool HeroKnuckleMeleeWeapon::IsInsideWall(float x, float y) {
  // The circle sits one unit above the point: for y = 2 it covers 2.5 to 3.5, so a floor at foot
  // level does not count as a wall.
  return !Physics2D::OverlapCircle({x, y + 1}, kProbe, Layers::TerrainMask, 1).empty();
}

bool HeroKnuckleMeleeWeapon::ValidatePosition(Vec3 position) {
  for (const Ref<Collider2D>& terrain : Physics2D::OverlapCircle(Vec2(position), kProbe, Layers::TerrainMask, 2)) {
    const Bounds bounds = terrain->GetBounds();
    // Buried means that the bounds of one collider hold both the point and the spot one unit above
    // it.
    if (bounds.Contains(position) && bounds.Contains(position + Vec3(0, 1, 0))) return false;
  }
  return IsPositionOnGround(position);
}

bool HeroKnuckleMeleeWeapon::IsEnemyType(const Ref<Character>& character, EnemyType flags) {
  const Ref<BaseEnemy> enemy = character.As<BaseEnemy>();
  // One shared bit is enough, so combined flags match an enemy of either type.
  return enemy && (static_cast<int>(enemy->enemyType) & static_cast<int>(flags)) != 0;
}

Ref<Collider2D> HeroKnuckleMeleeWeapon::FindNearestAhead() const {
  // Half the width ahead, so a box of width 8 reaches from his centre to 8 units in front. The
  // caller has already checked _perkData.
  const Vec2 center(characterActor->Center() + characterActor->Forward() * (_perkData->xBox / 2));
  Ref<Collider2D> nearest;
  float least = INFINITY;
  for (const Ref<Collider2D>& found :
       Physics2D::OverlapBox(center, {_perkData->xBox, _perkData->yBox}, 0, Layers::FightersMask, kMostTargets)) {
    const float distance = glm::length(Vec2(found->GetTransform().Position() - agent->GetTransform().Position()));
    const Ref<Character> target = found->GetComponent<Character>();
    // A collider without a Character stays eligible; only a character that cannot be hurt is
    // passed over. On equal distances the first one found wins.
    if (&found->Owner() == &agent->Owner() || distance >= least || (target && !CanBeHurt(*target))) continue;
    nearest = found;
    least = distance;
  }
  return nearest;
}

bool HeroKnuckleMeleeWeapon::IsWorthTeleporting(const Ref<Character>& target) const {
  const CharacterActor& own = *characterActor;
  const CharacterActor& theirs = *target->characterActor;
  const float distance = glm::distance(own.Center(), theirs.Center());
  if (!own.IsGrounded() && distance < tooCloseDistance && IsEnemyType(target, EnemyType::Boss)) return false;
  // With an offset of 5, a target 4 units away is too near.
  if (distance < std::abs(xOffset)) return false;
  return !own.IsGrounded() || !theirs.IsGrounded() || std::abs(own.Position().y - theirs.Position().y) <= kHighestStep;
}

TeleportTarget HeroKnuckleMeleeWeapon::CheckTargetType() const {
  const Ref<KnuckleStateController> controller = stateController.As<KnuckleStateController>();
  if (!_perkData || (controller && !controller->CanTeleport)) return {};
  const Ref<Collider2D> nearest = FindNearestAhead();
  if (!nearest) return {};
  if (const auto target = nearest->GetComponent<Character>(); target && !IsWorthTeleporting(target)) return {};

  const Vec3 theirs = nearest->GetTransform().Position();
  // Tries the far side first, then the target's own place. Facing right with a target at x = 10
  // and an offset of 5, that is 15 with side -1, or 10 with side 0 if 15 is in a wall.
  for (const float beyond : {characterActor->Forward().x * xOffset, 0.0f}) {
    const Vec3 point = theirs + Vec3(beyond, 0, 0);
    if (IsInsideWall(point.x, point.y)) continue;
    return {IsPositionOnGround(point) ? TargetType::Ground : TargetType::Air, point,
            beyond == 0 ? 0 : -Math::Sign(beyond)};
  }
  return {};
}
