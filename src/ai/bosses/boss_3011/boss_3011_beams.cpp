/*
 * Beams hang from a spawned centre and come in a fixed order: SpawnCenter gives `_center`,
 * SpawnWarning draws lines from it and keeps their angles, and SpawnBeam shines along those same
 * angles. The centre, beams and effects are held in `shown` and the warning lines apart in
 * `warnings`, so that the lines can go alone when the beams arrive. Despawn clears both.
 */
#include "ai/bosses/boss_3011/boss_3011_beams.h"

#include "ai/abilities/beam_fan.h"
#include "combat/actors/base_enemy.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(Enemy3011Beam)
REGISTER_COMPONENT(Enemy3011HorizontalBeam)
REGISTER_COMPONENT(Enemy3011SpinningBeam)

Task<Ref<SceneObject>> BeamCaster::SpawnCenter(Vec3 position, float angle, CancelToken token) {
  const Ref<SceneObject> center = co_await _character.As<BaseEnemy>()->SpawnOwned(
      centerAssetObj, {.position = position, .rotation = RotationZ(angle), .token = std::move(token)});
  // Held twice: `_center` is what beams hang from and what spinning tests, `shown` is what Despawn
  // clears.
  _center = Rental(center);
  shown.Add(center);
  co_return center;
}

Task<> BeamCaster::SpawnWarning(std::vector<float> beamAngles, CancelToken token) {
  // Kept for SpawnBeam, which takes no angles of its own.
  angles = std::move(beamAngles);
  const auto lines =
      co_await SpawnFan(_character.As<BaseEnemy>(), warningAssetObj, _center->GetTransform(), angles, token);
  for (const Ref<SceneObject>& line : lines) warnings.Add(line);
}

Task<> BeamCaster::SpawnBeam(CancelToken token) {
  const auto beams =
      co_await SpawnFan(_character.As<BaseEnemy>(), beamAssetObj, _center->GetTransform(), angles, token);
  // Only after the await, so the lines stay in sight while the beams are still being spawned.
  warnings.DespawnAll();
  for (const Ref<SceneObject>& beam : beams) {
    shown.Add(beam);
    const Ref<Enemy3011Beam> hazard = beam->GetComponent<Enemy3011Beam>();
    // A beam without the component still shines and is still cleared, but gets no damage from
    // here.
    hazard ? hazard->Initialized(_character, Damage()) : Log::Warning("Component enemy3011Beam not found !");
  }
}

void BeamCaster::Despawn() {
  warnings.DespawnAll();
  shown.DespawnAll();
}

Task<> BeamCaster::SpawnEffect(AssetRef effect, Vec3 position, Ref<Transform> parent, CancelToken token) {
  shown.Add(co_await _character.As<BaseEnemy>()->SpawnOwned(
      std::move(effect), {.position = position, .parent = std::move(parent), .token = std::move(token)}));
}

Task<> Enemy3011HorizontalBeam::SpawnHolder(Vec3 targetPosition, bool isLeft, float distanceMapBound,
                                            float distanceToTarget, CancelToken token) {
  constexpr float kHalfTurn = 180;
  const Vec3 position = CalculateHoldersPosition(targetPosition, isLeft, distanceMapBound, distanceToTarget);
  // Not awaited, so the prism doesn't wait for this effect.
  SpawnEffect(appearAssetObj, position, {}, token).Forget();
  const Ref<SceneObject> prism = co_await SpawnCenter(position, isLeft ? 0 : kHalfTurn, token);
  SpawnEffect(chargeBeamAssetObj, {distanceToHolder, 0, 0}, prism->GetTransform(), token).Forget();
}

Vec3 Enemy3011HorizontalBeam::CalculateHoldersPosition(Vec3 targetPosition, bool isLeftSide, float distanceMapBound,
                                                       float distanceToTarget) const {
  // With 5 beside and 3 beyond a wall at -20, a hero at 2 puts the left prism at -3. A hero at -19
  // would put it at -24, so it stops at -23.
  const float x = isLeftSide ? std::max(targetPosition.x - distanceToTarget, _mapBound.Min().x - distanceMapBound)
                             : std::min(targetPosition.x + distanceToTarget, _mapBound.Max().x + distanceMapBound);
  return {x, targetPosition.y, 0};
}

bool Enemy3011HorizontalBeam::IsLeftSide() const { return Random::Range(0, 2) == 0; }

Task<> Enemy3011SpinningBeam::StartSpinning(float spinTime, float spinSpeed, CancelToken token) {
  SpawnEffect(auraAssetObj, _character->MidPosition(), {}, token).Forget();
  const Quat start = _center->GetTransform().Rotation();
  // Despawn can take the centre away between frames, and that ends the turning too.
  for (float elapsed = 0; elapsed < spinTime && _center;) {
    elapsed += Clock::DeltaTime();
    Transform& wheel = _center->GetTransform();
    // Reckoned from the start and the whole time passed, so the lag of the soft turn doesn't add
    // up. With 10 seconds a turn, 2.5 seconds give -90 degrees. Zero or less keeps the wheel at
    // its start.
    const Quat due = start * RotationZ(spinSpeed > 0 ? -360 * elapsed / spinSpeed : 0);
    wheel.SetRotation(Math::Slerp(wheel.Rotation(), due, spinSpeed * Clock::DeltaTime()));
    // The cancellation is taken as a value here, so that it can be logged before it is thrown on.
    if (!co_await NextFrame(token).WasCancelled()) continue;
    Log::Warning("Cancel spinning process");
    token.ThrowIfCancelled();
  }
}
