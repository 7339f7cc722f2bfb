#pragma once

#include "movement/graphics/character_graphics.h"

/// Lets the graphics trail behind the body's sudden moves, and catch up at once when it teleports.
class CharacterGraphicsLerper : public CharacterGraphics {
 public:
  void OnEnable() override;
  void OnFrame() override;

 protected:
  /// How fast a snap up or down a step is eased in. The longer since the last snap, the nearer to `maxRecoverySpeed`.
  struct StepSpeeds {
    float positiveDisplacementSpeed;
    float negativeDisplacementSpeed;
    float recoveryDuration;
    float maxRecoverySpeed;
  };

  virtual void Lerp() = 0;
  void LerpRotation(float speed);
  void LerpSteps(const StepSpeeds& speeds);

 private:
  Quat previousRotation;
  Vec3 previousPosition{0};
  float recoveryTimer = 0;
  bool teleportFlag = false;
};

/// Turns the graphics smoothly after the body.
class CharacterRotationLerper : public CharacterGraphicsLerper {
 public:
  float rotationLerpSpeed = 25;

 private:
  void Lerp() override { LerpRotation(rotationLerpSpeed); }

  FIELDS(CharacterRotationLerper, rotationLerpSpeed)
};

/// Hides the jolt of a step up or down.
class CharacterStepLerper : public CharacterGraphicsLerper {
 public:
  float positiveDisplacementSpeed = 20;
  float negativeDisplacementSpeed = 40;
  float recoveryDuration = 1;
  float maxRecoverySpeed = 200;

 protected:
  void Lerp() override;

 private:
  FIELDS(CharacterStepLerper, positiveDisplacementSpeed, negativeDisplacementSpeed, recoveryDuration, maxRecoverySpeed)
};

/// Turns the graphics smoothly, and hides the jolt of a step. Each has a switch.
class CharacterGraphicsRootController : public CharacterStepLerper {
 public:
  CharacterGraphicsRootController() { positiveDisplacementSpeed = 10; }

  bool lerpRotation = false;
  bool lerpVerticalDisplacement = true;
  float rotationLerpSpeed = 25;

 private:
  void Lerp() override;

  FIELDS(CharacterGraphicsRootController, lerpRotation, lerpVerticalDisplacement, rotationLerpSpeed)
};
