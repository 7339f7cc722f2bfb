#pragma once

#include <memory>
#include <vector>

#include "ai/abilities/enemy_action_base.h"
#include "ai/abilities/owned_effects.h"
#include "ai/abilities/touch_hazard.h"
#include "combat/actors/character.h"
#include "config/enemies/boss_configs.h"
#include "platform/core/task.h"

// The beams of the Unblinking and of Black Noon. Their actions time them.

/// On the template of a beam.
class Enemy3011Beam : public TouchHazard {};

/// Shines beams out of something that it spawns. Warnings show their ways first.
class BeamCaster : public EnemyActionBase {
 public:
  /// Spawns what the beams hang from.
  Task<Ref<SceneObject>> SpawnCenter(Vec3 position, float angle, CancelToken token);
  /// By each angle, from the centre's up, in degrees.
  Task<> SpawnWarning(std::vector<float> beamAngles, CancelToken token);
  /// Each in the place of a warning.
  Task<> SpawnBeam(CancelToken token);
  /// The beams, their warnings and the centre.
  void Despawn();

 protected:
  virtual float Damage() const = 0;
  Task<> SpawnEffect(AssetRef effect, Vec3 position, Ref<Transform> parent, CancelToken token);

  Rental _center;
  OwnedEffects shown;

 private:
  AssetRef centerAssetObj;
  AssetRef beamAssetObj;
  AssetRef warningAssetObj;
  FIELDS(BeamCaster, centerAssetObj, beamAssetObj, warningAssetObj)

  std::vector<float> angles;
  OwnedEffects warnings;
};

/// Beams that hurt by that bonus of the tuning record.
template <class Config, float Config::* kBonus>
class TunedBeams : public BeamCaster {
 protected:
  float Damage() const override { return config ? (1 + (*config).*kBonus) * _character->attributes->GetAttack() : 0; }

 private:
  std::shared_ptr<const Config> config;
  FIELDS(TunedBeams, config)
};

/// One level beam at a time, out of a prism beside the hero.
class Enemy3011HorizontalBeam : public TunedBeams<Enemy3011Config, &Enemy3011Config::horizontalBeamDamage> {
 public:
  /// The prism, which looks into the room.
  Task<> SpawnHolder(Vec3 targetPosition, bool isLeft, float distanceMapBound, float distanceToTarget,
                     CancelToken token);
  /// So far beside the target, but no further out of the room than the other distance.
  Vec3 CalculateHoldersPosition(Vec3 targetPosition, bool isLeftSide, float distanceMapBound,
                                float distanceToTarget) const;
  bool IsLeftSide() const;

 private:
  AssetRef appearAssetObj;
  AssetRef chargeBeamAssetObj;
  float distanceToHolder = 5;  // of the charge, in front of the prism
  FIELDS(Enemy3011HorizontalBeam, appearAssetObj, chargeBeamAssetObj, distanceToHolder)
};

/// A wheel of beams, which turns clockwise.
class Enemy3011SpinningBeam : public TunedBeams<Enemy3011Config, &Enemy3011Config::spinningBeamDamage> {
 public:
  /// `spinSpeed` is the time of a full turn. The wheel follows it softly.
  Task<> StartSpinning(float spinTime, float spinSpeed, CancelToken token);

 private:
  AssetRef auraAssetObj;  // while it turns
  FIELDS(Enemy3011SpinningBeam, auraAssetObj)
};
