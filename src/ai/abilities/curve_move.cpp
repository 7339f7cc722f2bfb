#include "ai/abilities/curve_move.h"

#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

Task<> MoveAlongCurve(Ref<CharacterActor> actor, CurveMove move, CancelToken token) {
  token = token | actor->RentalToken();
  const Vec3 start = actor->Position();
  for (float elapsed = 0; elapsed < move.duration;) {
    token.ThrowIfCancelled();
    const float before = std::exchange(elapsed, elapsed + Clock::DeltaTime());
    const float shown = move.startsAtRest ? before : elapsed;
    actor->Teleport(Math::Lerp(start, move.end, move.progress.Evaluate(shown / move.duration)));
    co_await NextFrame(token);
  }
}
