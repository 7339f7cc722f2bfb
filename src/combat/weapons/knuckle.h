#pragma once

#include "combat/weapons/hero_melee_weapon.h"
#include "config/enums/enemy_type.h"
#include "config/equipment/weapon_perks.h"

/// Whether a teleport ends on the ground or in the air.
ENUM(TargetType, None, Ground, Air)

struct TeleportTarget {
  TargetType type = TargetType::None;
  Vec3 position{0};
  float side = 0;  // of the target, as seen from there: -1 for the left; 0 for a place that he shares with it
};

/// The gauntlets. Their wielder opens a combo by flashing past the nearest enemy ahead: see knuckle_states.h.
class HeroKnuckleMeleeWeapon : public PerkMeleeWeapon<PerkKnuckleRuntime> {
 public:
  /// Where he would land now.
  TeleportTarget CheckTargetType() const;

  static bool IsPositionOnGround(Vec3 position);
  static bool IsInsideWall(float x, float y);
  /// On the ground, and not buried in it.
  static bool ValidatePosition(Vec3 position);
  static bool IsEnemyType(const Ref<Character>& character, EnemyType flags);

  void OnCreate() override;

  float xOffset = 5;            // how far beyond the target he lands
  float tooCloseDistance = 10;  // to a boss, for a hero in the air
  FIELDS(HeroKnuckleMeleeWeapon, xOffset, tooCloseDistance)

 private:
  Ref<Collider2D> FindNearestAhead() const;
  bool IsWorthTeleporting(const Ref<Character>& target) const;
};
