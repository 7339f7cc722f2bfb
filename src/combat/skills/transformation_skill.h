#pragma once

#include <string_view>

#include "combat/skills/wave_skill.h"

/// Exchanges the hero's visual for a second form, whose every slash sends a wave. It outlasts the cast: the manager
/// drains the rage, and changes him back when that is gone.
class Hero9Skill : public WaveSkill {
 public:
  static constexpr std::string_view source = "hero9";

  Task<> Activate(Ref<IAgent> originator, Ref<IAgent> recipient, CancelToken cancellation) override;
  AbilityEnum GetAbilityEnum() const override { return AbilityEnum::Hero9ActiveSkill; }
  void ResetStateSkill(const Ref<IAgent>&) override { TransformToOriginalVisual(); }

  void TransformToOriginalVisual();
  /// Its hero is going. The form goes with him, so nothing is left to do.
  void Completed() {}

  float rageDelayReduceTime = 0;   // seconds between the steps of the drain
  int rageReductionPerSecond = 0;  // for each step
  int rageReductionPerHit = 0;     // for each wave
  FIELDS(Hero9Skill, rageDelayReduceTime, rageReductionPerSecond, rageReductionPerHit)

  bool HasTransform = false;
  /// After each wave, with its price in rage and `source`.
  Event<int, std::string_view> OnPerformShoot;

 private:
  Task<> CreateForm(CancelToken cancellation);
  /// A new form below the hero, switched off; empty if it cannot be loaded.
  Task<Ref<SceneObject>> GetTransformVisual();
  void SetVisualReference(Hero& hero, const Ref<SceneObject>& visual) const;
  Task<> SpawnWave(Ref<Hero> originator, CancelToken cancellation);
  void SpawnTransformFX(CancelToken cancellation) const;

  Ref<Hero> _hero;
  Ref<SceneObject> _originalVisual;
  Ref<SceneObject> _transformVisual;  // made at the first cast; the hero's own visual if that failed
};
