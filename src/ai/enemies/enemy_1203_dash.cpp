/*
 * Takes one phase per run, turns its distance into an end point with a ray towards the facing
 * side, and moves along the phase's curve to get there.
 */
#include "ai/enemies/enemy_1203_dash.h"

#include "ai/abilities/curve_move.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/physics/physics_2d.h"

REGISTER_TYPE(Enemy1203Dash)

Task<> Enemy1203Dash::Execute(Ref<CharacterActor> actor, CancelToken token) {
  const DashLinearParam& phase = phases.at(phaseCount);
  const CurveMove move{CalculateEndPoint(*actor), phase.Duration, phase.AccelerationCurve, true};
  const bool cancelled = co_await MoveAlongCurve(actor, move, token).WasCancelled();
  phaseCount = cancelled ? 0 : (phaseCount + 1) % phases.size();
}

Vec3 Enemy1203Dash::CalculateEndPoint(const CharacterActor& actor) const {
  const float facing = actor.FacingSign();
  float reach = phases.at(phaseCount).Distance;
  if (const auto wall = Physics2D::Raycast(actor.Center(), {facing, 0}, rayDistance, wallLayer)) {
    // The sign makes the gap positive on either side: at x 10, facing -1, a wall at 4 leaves 6,
    // and a body 2 wide then moves 5.
    reach = std::min(reach, (wall.point.x - actor.Position().x) * facing);
  } else {
    Log::Warning("Hit empty");
  }
  return actor.Position() + Vec3(facing * (reach - actor.BodySize.x / 2), 0, 0);
}
