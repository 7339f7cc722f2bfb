#include "ai/considerations/range_variants.h"

#include "ai/engine/brain.h"
#include "ai/engine/targeting.h"
#include "combat/actors/character.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

REGISTER_TYPE(AIEnemy3001InRangeConsideration)
REGISTER_TYPE(AIEnemy3002InRangeConsideration)
REGISTER_TYPE(Enemy1205InRangeConsideration)
REGISTER_TYPE(AIEnemy1003InRangeConsideration)

void SkillLoopRangeConsideration::OnInitialized() {
  const auto& sets = brain->Behavior()->ActionSets();
  if (!sets.empty() && sets[0]->Actions().size() > 1) {
    _skillsAction = Ref<ActionBase>(sets[0]->Actions()[1]).As<IBossSkillLoop>();
  }
  if (!_skillsAction) Log::Error("The second action of {} is not its skills action", brain->Owner().name);
}

float SkillLoopRangeConsideration::GetValue(const Ref<Component>& target) {
  if (!_skillsAction) return 0;
  FitReach(*_skillsAction);
  return DetectTarget(target);
}

void AIEnemy3001InRangeConsideration::FitReach(IBossSkillLoop& skills) {
  if (const int skill = skills.GetSkillStack(); skill >= 0 && skill <= 2)
    MaxDetectionDistance = skills.RangeOfSkill(skill);
}

void AIEnemy3002InRangeConsideration::FitReach(IBossSkillLoop& skills) {
  constexpr float kLeapReach = 100;
  const int skill = skills.GetSkillStack();
  if (skill == 0 && skills.CanSkill(0)) MaxDetectionDistance = kLeapReach;
  if (skill == 1 && skills.CanSkill(1) && !skills.InSpaceSkill1()) MaxDetectionDistance = skills.RangeOfSkill(1) - 1;
}

void LatchingRangeConsideration::OnInitialized() {
  SubscribeOnce(characterActor->GetComponent<Character>()->vitals->OnKilled, this,
                &LatchingRangeConsideration::HandleOnKilled);
  Forget();  // its last life may have been cleared away without a death
}

Task<> LatchingRangeConsideration::HandleOnKilled() {
  constexpr float kBlindSeconds = 0.5f;
  canDetect = false;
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
  return ValueFor(inRange, _isDetected && target);
}

float Enemy1205InRangeConsideration::ValueFor(float inRange, bool hasSeenHero) const {
  if (!hasSeenHero || !player) return inRange;
  return std::abs(player->GetTransform().Position().x - characterActor->Position().x) > maxRange ? 1 : inRange;
}
