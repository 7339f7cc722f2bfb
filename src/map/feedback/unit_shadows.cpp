/*
 * Draws a disc on the ground below each active hero and living enemy. For each unit a ray goes
 * down to the terrain, and its length sets both the size and the opacity; without ground within
 * `reach` nothing is drawn.
 */
#include "map/feedback/unit_shadows.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "foundation/layers.h"
#include "movement/body/character_body.h"
#include "platform/core/scope.h"
#include "platform/draw/painter.h"
#include "platform/draw/sprite.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(UnitShadows)

UnitShadows::UnitShadows() { color = Color::FromRgb(0x0d0b1a).WithAlpha(0.5f); }

void UnitShadows::Inject(Scope& scope) { unitManager = scope.Resolve<UnitManager>(); }

void UnitShadows::Draw(Painter& painter) {
  if (!unitManager) return;
  for (const Ref<Hero>& hero : unitManager->heroes) {
    if (hero) DrawShadow(painter, *hero);
  }
  for (const Ref<BaseEnemy>& enemy : unitManager->enemiesLife) {
    if (enemy) DrawShadow(painter, *enemy);
  }
}

void UnitShadows::DrawShadow(Painter& painter, const Character& unit) const {
  if (!unit.Owner().IsActive() || !unit.characterBody) return;
  // The ray starts a little above the feet, so that for someone standing it does not start in the
  // ground, which would give distance 0 and no shadow.
  const Vec2 knee = ToVec2(unit.GetTransform().Position()) + Vec2(0, 0.3f);
  const RaycastHit2D ground = Physics2D::Raycast(knee, {0, -1}, reach, Layers::TerrainMask);
  // A ray that starts inside a ledge belongs to someone who is passing through it.
  if (!ground || ground.distance == 0) return;
  // With a reach of 16, ground 8 below gives a nearness of 0.5: three quarters of the full size at
  // half opacity. At 16 the size would be half and the opacity 0.
  const float nearness = 1 - ground.distance / reach;
  const Vec2 size = Vec2(unit.characterBody->bodySize.x * 1.6f, 0.55f) * (0.5f + nearness / 2);
  painter.DrawSprite(Sprite::Get("effects/disc"), Rect::FromCenter(Vec2(ground.point) - Vec2(0, 0.12f), size),
                     Color::kWhite.WithAlpha(nearness));
}
