/*
 * Adds a memory to the ordinary range check: a first sighting sets a latch, which `ValueFor` may
 * use to keep the enemy engaged when the hero is out of sight. Death blinds the check for a moment
 * and then clears the latch, and so does each initialization.
 */
#include "ai/considerations/range_variants.h"

#include "ai/engine/brain.h"
#include "ai/engine/targeting.h"
#include "combat/actors/character.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"

REGISTER_TYPE(Enemy1205InRangeConsideration)
REGISTER_TYPE(AIEnemy1003InRangeConsideration)

void LatchingRangeConsideration::OnInitialized() {
  SubscribeOnce(characterActor->GetComponent<Character>()->vitals->OnKilled, this,
                &LatchingRangeConsideration::HandleOnKilled);
  Forget();  // its last life may have been cleared away without a death
}

Task<> LatchingRangeConsideration::HandleOnKilled() {
  constexpr float kBlindSeconds = 0.5f;
  canDetect = false;
  // Forgetting only after the wait also drops the target that was held at death.
  co_await Delay(kBlindSeconds, brain->RentalToken());
  Forget();
}

void LatchingRangeConsideration::Forget() {
  player = nullptr;
  _isDetected = hasTarget = false;
  canDetect = true;
}

float LatchingRangeConsideration::GetValue(const Ref<Component>& target) {
  if (!canDetect) return 0;
  const float inRange = DetectTarget(target);
  if (inRange > 0) _isDetected = true;
  Targeting::Detect(player, hasTarget, *blackBoard, gameObjectKeyName);
  // The latch counts only while there is a candidate target; without one, `ValueFor` is told that
  // the hero has not been seen.
  return ValueFor(inRange, _isDetected && target);
}

float Enemy1205InRangeConsideration::ValueFor(float inRange, bool hasSeenHero) const {
  if (!hasSeenHero || !player) return inRange;
  // This is the inherited `maxRange`, not `MaxDetectionDistance`. If it is 8, a hero 9 away along
  // x gives 1.
  return std::abs(player->GetTransform().Position().x - characterActor->Position().x) > maxRange ? 1 : inRange;
}
