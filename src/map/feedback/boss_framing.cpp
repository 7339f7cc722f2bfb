#include "map/feedback/boss_framing.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/draw/camera.h"

REGISTER_COMPONENT(BossFraming)

namespace {

constexpr float kHidden = 300;  // wider than any room: some bosses leave the field for a while

}  // namespace

void BossFraming::Inject(Scope& scope) { unitManager = scope.Resolve<UnitManager>(); }

void BossFraming::OnFrame() {
  const Vec2 before = turned;
  turned = glm::mix(turned, Goal(), 1 - std::exp(-Clock::DeltaTime() / seconds));
  follow->offset += turned - before;
}

Vec2 BossFraming::Goal() const {
  if (!unitManager || !unitManager->hero) return {0, 0};
  // The living first. Without one, a dead boss falls within the picture.
  for (const auto* enemies : {&unitManager->enemiesLife, &unitManager->enemies}) {
    for (const Ref<BaseEnemy>& enemy : *enemies) {
      if (!enemy || !HasFlag(enemy->enemyType, EnemyType::Boss) || !enemy->IsActiveAndEnabled()) continue;
      const Vec2 away(enemy->MidPosition() - unitManager->hero->MidPosition());
      if (std::abs(away.x) > kHidden) continue;
      return glm::clamp(Vec2(away.x / 2, away.y - headroom), Vec2(-reach.x, 0), reach);
    }
  }
  return {0, 0};
}
