/*
 * Works out points on the room's floor, dashes to them along a curve, and teleports by way of a
 * filter. The points come from the bounds that the `BoundHelper` gives, so `OnBind` has to run
 * first. A dash by speed becomes one by duration, and both absorb cancellation. A teleport runs in
 * two stages: the filter finds a place, then its success callback shows the effect, waits and
 * moves her.
 */
#include "ai/bosses/boss_3021/boss_3021_dash.h"

#include "ai/abilities/bound_helper.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/tuned_hits.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(Enemy3021Dash)
REGISTER_COMPONENT(Enemy3021Teleport)

using ComponentUtilities::GetComponentInBranch;

void Enemy3021Dash::OnBind() {
  _characterActor = GetComponentInBranch<CharacterActor>(*this);
  _character = GetComponentInBranch<Character>(*this);
  _boundHelper = GetComponentInBranch<BoundHelper>(*this);
}

void Enemy3021Dash::SetupDamage(float Enemy3021Config::* bonus) const {
  // Without a config the hit boxes are left as they were. Otherwise a bonus of 0.25 arms them with
  // a factor of 1.25.
  if (!config) return Log::Warning("## Enemy config is null");
  ArmOwnHitBoxes(*_character, 1 + (*config).*bonus);
}

Task<> Enemy3021Dash::ProcessDash(float duration, Vec3 dashPosition, CancelToken token,
                                  std::function<bool(float)> isInterrupted, std::function<void()> onInterrupted) const {
  // Capturing by reference works because this coroutine awaits the curve itself, which keeps its
  // parameters alive. Returning the task without awaiting it would leave them dangling.
  const auto endsEarly = [&](float time) {
    const bool ends = isInterrupted && isInterrupted(time);
    if (ends && onInterrupted) onInterrupted();
    return ends;
  };
  // `WasCancelled` turns a cancellation into a result, so callers carry on after their await. One
  // that must not do so has to check the token itself.
  co_await MoveAlongCurve(_characterActor,
                          {.end = dashPosition, .duration = duration, .ofRemainingWay = true, .endsEarly = endsEarly},
                          token)
      .WasCancelled();
}

Task<> Enemy3021Dash::ProcessDashWithSpeed(float speed, Vec3 dashPosition, CancelToken token) const {
  if (speed <= 0) {
    Log::Error("{} dashes at no speed", Owner().name);
    return {};
  }
  // The speed is used as given, unlike in `Enemy3020Dash`, which multiplies it by ten: a way of 12
  // at speed 24 takes 0.5 seconds.
  return ProcessDash(DistanceToDashPoint(dashPosition) / speed, dashPosition, std::move(token));
}

float Enemy3021Dash::DistanceToDashPoint(Vec3 targetPosition) const {
  return glm::distance(_characterActor->Position(), targetPosition);
}

Vec3 Enemy3021Dash::CalculateGroundPoint() const {
  return {_characterActor->Position().x, _boundHelper->GetBounds().Min().y, 0};
}

bool Enemy3021Dash::IsLeftBound(Vec3 targetPosition) const {
  return targetPosition.x < _boundHelper->GetBounds().center.x;
}

Vec3 Enemy3021Dash::CalculateMapCorner(bool isHeroOnLeft, float distanceToWall) const {
  const Bounds& room = _boundHelper->GetBounds();
  // Rounded to one decimal. A body 2.5 wide and a distance of 1.02 give 2.27, hence 2.3; in a room
  // from -20 to 20 with the hero on the left, x is 17.7. The clamp below matters when the inset is
  // wider than the room.
  const float inset = std::nearbyint((_characterActor->DefaultBodySize().x / 2 + distanceToWall) * 10) / 10;
  const float x = isHeroOnLeft ? room.Max().x - inset : room.Min().x + inset;
  return {Math::Clamp(x, room.Min().x, room.Max().x), room.Min().y, 0};
}

Vec3 Enemy3021Dash::CalculateDistanceTarget(Vec3 targetPosition, float distanceToTarget) const {
  const Vec3 beside(targetPosition.x + distanceToTarget, _boundHelper->GetBounds().Min().y, 0);
  // With the target at 15, a distance of 7 and a wall at 20, the point 22 lies outside, so 22 - 14
  // = 8 is taken. That second point is not tested.
  return _boundHelper->IsInBounds(beside) ? beside : beside - Vec3(2 * distanceToTarget, 0, 0);
}

Task<> Enemy3021Dash::SpawnAppearFx(Vec3 position, CancelToken token) const {
  if (!isAppearBeforeDash) co_return;
  PoolManager::Spawn(appearFx, {.position = position, .token = token}).Forget();
  co_await Delay(delayForFx, token);
}

void Enemy3021Teleport::OnBind() {
  _characterActor = GetComponentInBranch<CharacterActor>(*this);
  boundHelper = GetComponentInBranch<BoundHelper>(*this);
}

void Enemy3021Teleport::Process(const IActionParam& param, CancelToken cancellationToken) {
  const auto* teleport = dynamic_cast<const TeleportParameter*>(&param);
  if (!teleport) return Log::Error("This action param is not TeleportParameter");
  // Only success moves her. From then on the caller's token no longer counts, as `PerformTeleport`
  // waits on `RentalToken` instead.
  TeleportFilter(*teleport, boundHelper)
      .Process(cancellationToken, {.OnSuccess = [this](const Vec3& position) { PerformTeleport(position).Forget(); },
                                   .OnError =
                                       [](const std::exception_ptr& error) {
                                         Log::Error("Teleport failed with result: {}", MessageOf(error));
                                       },
                                   .OnCancelled = [](const std::exception_ptr&) { Log::Info("Teleport cancelled"); }});
}

Task<> Enemy3021Teleport::PerformTeleport(Vec3 resultParam) {
  // Limited before the effect is spawned, so that the effect and her arrival share one x.
  resultParam.x = boundHelper->LimitedToMapBound(resultParam.x, _characterActor->DefaultBodySize().x / 2).x;
  if (useAppearFx) {
    PoolManager::Spawn(appearFx, {.position = resultParam, .token = RentalToken()}).Forget();
    co_await Delay(delayForFx, RentalToken());
  }
  _characterActor->Teleport(resultParam);
  _characterActor->GetComponent<BaseEnemy>()->ReturnToField();
}
