/*
 * Draws a bolt by setting its line's ends, and fades it out from the moment it is enabled until it
 * returns to its pool.
 */
#include "combat/effects/lightning_bolt.h"

#include "foundation/pools/pool_manager.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/line_renderer.h"

REGISTER_COMPONENT(LightningBolt)

void LightningBolt::SetEnds(Vec3 start, Vec3 end) { GetComponent<LineRenderer>()->SetEnds(Vec2(start), Vec2(end)); }

Task<> LightningBolt::Fade(CancelToken token) {
  const Ref<LineRenderer> line = GetComponent<LineRenderer>();
  for (float progress = 0; progress < 1; progress += Clock::DeltaTime() / lifetime) {
    // The first pass writes 1, which makes a reused bolt opaque again. Halfway through, alpha is
    // still 1 - 0.25 = 0.75.
    line->color.a = 1 - progress * progress;
    co_await NextFrame(token);
  }
  PoolManager::Despawn(Owner());
}
