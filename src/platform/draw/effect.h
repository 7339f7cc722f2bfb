#pragma once

#include "platform/draw/particle_system.h"

ENUM(EffectKind, Slash, Burst, Impact, Beam, Aura, Projectile, Warning)

/// A glowing shape with its sparks. Nearly every effect in the game is one of these with its own `paint`, `size` and
/// `duration`; the templates in assets/templates/effects/kinds/ are the starting points. All face along +x.
class Effect : public ParticleSystem {
 public:
  EffectKind kind = EffectKind::Burst;
  float length = 0;      // of a beam, a projectile's tail or an oblong warning; `size` is then its thickness
  float arc = 150;       // degrees that a slash sweeps, downward; negative sweeps upward
  float rotation = 0;    // degrees
  float squash = 1;      // its height over its width
  float jaggedness = 0;  // makes a beam a bolt of lightning
  Sprite emblem;         // the heart of a burst, aura or projectile; a projectile's turns by `emblemSpin`
  float emblemSpin = 0;
  FIELDS(Effect, kind, length, arc, rotation, squash, jaggedness, emblem, emblemSpin)

  void Draw(Painter& painter) override;

 protected:
  Vec2 Birthplace() override;

 private:
  Affine Pose() const { return Affine::Of({0, 0}, rotation, {1, squash}); }
  /// From 0 to 1 over `duration`, again and again when it loops.
  float Progress() const;
  /// For shapes that hold steady: 1 except just after the start and just before or after the end.
  float Presence() const;

  void DrawSlash(Painter& painter) const;
  void DrawBurst(Painter& painter) const;
  void DrawImpact(Painter& painter) const;
  void DrawBeam(Painter& painter) const;
  void DrawAura(Painter& painter) const;
  void DrawProjectile(Painter& painter) const;
  void DrawWarning(Painter& painter) const;
  void DrawEmblem(Painter& painter, float width, float opacity) const;
};
