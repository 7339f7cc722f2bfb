#pragma once

#include <optional>

#include "ai/actions/blackboard_action_base.h"
#include "foundation/datalab/preset_ids.h"

class Character;
class HeroBrain;

/// The base of what an arena hero does. Starting records its id, and completing asks for a rest.
class HeroActionBase : public BlackboardActionBase {
 public:
  static constexpr float DEFAULT_COOLDOWN = 0.67f;
  static constexpr bool DEFAULT_USE_COOLDOWN = true;
  static constexpr int INPUT_BUFFER = 50;  // milliseconds for which a button is held

  /// Throws for any brain but a `HeroBrain`.
  void OnInitialized() override;
  void OnStart() override;

  /// The origin stands for the opponent.
  virtual void FacingTarget(Vec3 targetPosition = Vec3(0));
  virtual void DetectTarget();
  /// From here on it competes with priority 0, whatever was authored.
  virtual void CompleteAction();
  virtual void SetBlackBoardValue();
  virtual void DisableDodge();

  int actionId = 0;
  bool isUsingCooldown = DEFAULT_USE_COOLDOWN;
  float coolDown = DEFAULT_COOLDOWN;
  SerializableId gameObjectKeyName = GameWorldIds::Player;
  FIELDS(HeroActionBase, actionId, isUsingCooldown, coolDown, gameObjectKeyName)

 protected:
  using Button = void (HeroBrain::*)(bool);

  /// The hero's states own his animator.
  HeroActionBase() { overrideAnimatorController = false; }

  /// Ends with the hero's life, and when he drops what he was doing.
  CancelToken LifeToken() const;
  /// A wait ends with the `LifeToken`, which leaves a held button down until `HeroBrain::Reset`.
  Task<> Wait(int milliseconds) const;
  Task<> Press(Button button);

  /// Looks for the opponent if need be.
  bool FindTarget();
  /// Halfway between the walls, on the level of the point. Empty unless both are found.
  static std::optional<Vec2> MeasureCenter(Vec2 origin);

  Ref<HeroBrain> heroBrain;
  bool hasTarget = false;  // it has looked
  Ref<Character> _target;
};

/// Sits out the rest that the last action asked for.
class HeroCooldownAction : public HeroActionBase {
 public:
  void OnStart() override;

 private:
  Task<> WaitForComplete();
};

/// Stands still until there is something better to do.
class HeroIdleAction : public HeroActionBase {};

/// Decides to dodge, and how. A manoeuvre with the matching `ChooseDodgeType` then does it.
class CheckDodgeAction : public HeroActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;

 private:
  void CalculateCenter();

  bool isMeasureCenter = false;
  Vec2 centerOffset{0};
};
