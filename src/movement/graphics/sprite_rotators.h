#pragma once

#include "movement/graphics/character_graphics.h"

class FigureRenderer;
class SkeletonAnimationHandler;

/// Shows a flat object's facing by the sign of its scale, and keeps it from turning with the body that it follows.
struct ScaleFlip {
  void Start(const Transform& graphics, const Ref<CharacterActor>& actor);
  void Apply(Transform& graphics, const CharacterActor& actor, VectorComponent axis) const;

  Vec3 initialScale{1};
  Vec3 initialForward{0, 0, 1};
};

/// Mirrors a 2D character's graphics when it faces left.
class CharacterSpriteRotator : public CharacterGraphics {
 public:
  VectorComponent scaleAffectedComponent = VectorComponent::X;
  /// While set, something else is turning the graphics.
  bool Disable = false;

  Vec3 InitialScale() const { return flip.initialScale; }
  Vec3 InitialForward() const { return flip.initialForward; }
  void SetInitial(Vec3 initialScale, Vec3 initialForward) { flip = {initialScale, initialForward}; }
  /// Turns the graphics that way, until `Disable` is cleared. They are drawn along the other one, in degrees.
  void PointAlong(Vec2 direction, float drawnAlong = 0);

  void OnCreate() override;
  void OnStart() override { flip.Start(GetTransform(), characterActor); }
  void OnLateFrame() override;

 private:
  ScaleFlip flip;

  FIELDS(CharacterSpriteRotator, scaleAffectedComponent, Named("disable", Disable))
};

ENUM(FacingDirectionMode, Rotation, Scale)

/// A sprite rotator that can also leave the graphics to turn with the body.
class CharacterGraphics2DRotator : public CharacterSpriteRotator {
 public:
  FacingDirectionMode facingDirectionMode = FacingDirectionMode::Rotation;

  void OnLateFrame() override;

 private:
  FIELDS(CharacterGraphics2DRotator, facingDirectionMode)
};

/// Mirrors an effect to match the facing of a character, whose child it need not be.
class VFXSpriteRotator : public Component {
 public:
  Ref<CharacterActor> characterActor;
  VectorComponent scaleAffectedComponent = VectorComponent::X;

  void SetData(Ref<CharacterActor> actor) { characterActor = std::move(actor); }

  void OnStart() override;
  void OnLateFrame() override;

 private:
  ScaleFlip flip;

  FIELDS(VFXSpriteRotator, characterActor, scaleAffectedComponent)
};

/// Passes the sign of a figure's x scale on to its animation handler.
class CharacterSpineRotator : public CharacterGraphics {
 public:
  Ref<SkeletonAnimationHandler> skeletonAnimationHandler;
  Ref<FigureRenderer> skeletonAnimation;

  void OnBind() override;
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  FIELDS(CharacterSpineRotator, skeletonAnimationHandler, skeletonAnimation)
};
