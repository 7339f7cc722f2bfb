/*
 * Spawns the three hats, shuffles them, and sends them after the hero. The order of the list
 * matters throughout: an index stands for a place in the row, so ExecuteSwap exchanges the entries
 * whenever the hats trade places, and later steps pick offsets by that index. Hats begin without
 * hit box and health bar and get both near the end of their flight. From then on
 * Enemy3019HatVitals counts the hits, and the chase that ends first is reported to the caller.
 */
#include "ai/bosses/boss_3019/boss_3019_hats.h"

#include "ai/abilities/bound_helper.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/abilities/wall_shot.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/math/geometry_utils.h"
#include "movement/body/character_actor.h"
#include "movement/body/character_actor_extensions.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(Enemy3019HatVitals)
REGISTER_COMPONENT(Enemy3019SummonAction)

using CharacterActorExtensions::SetAnimationParam;

// The size of the blow does not matter: each valid hit costs damageHitPerTime, so a hat falls
// after a fixed number of hits. The returned damage is empty in either case.
CalculatedDamage Enemy3019HatVitals::TakeDamage(::Damage damageData) {
  if (!ValidDamage(damageData)) return {};
  // Set for valid hits only, so that refused ones do not prolong the protection. With an
  // invulnerableTime of 0.5, hits at 1.0, 1.3 and 1.5 count as the first and the last.
  _lastHitTime = Clock::Time();
  const auto loss = static_cast<float>(damageHitPerTime);
  AddHealth(-loss);
  SetAnimationParam(GetComponent<CharacterActor>(), "Hurt");
  if (Health <= 0) Die(::Damage(loss, false, false, damageData));
  return {};
}

bool Enemy3019HatVitals::ValidDamage(const ::Damage& damageData) const {
  using enum SourceDamageType;
  const SourceDamageType source = damageData.SourceDamage.sourceType;
  // Damage without a source, or from anything but a weapon or an active skill, leaves a hat whole.
  return !takeNoDamage && damageData.Source && !Ignores(damageData) && (source == Weapon || source == ActiveSkill) &&
         Clock::Time() - _lastHitTime >= invulnerableTime;
}

void Enemy3019HatVitals::ActiveHpBar(bool active) const {
  if (hpBar) hpBar->Owner().SetActive(active);
}

namespace {

void ShowHpBar(const BaseEnemy& hat, bool active) {
  if (const auto vitals = hat.GetComponent<Enemy3019HatVitals>()) vitals->ActiveHpBar(active);
}

/// False once it is dead.
Task<bool> RestAfterBlow(Ref<BaseEnemy> hat, std::shared_ptr<float> health, float duration, CancelToken token) {
  if (hat->vitals->IsDead) co_return false;
  // Rests only if health was lost since the last call. The value is stored after the rest, so
  // further hits during it do not add a second one.
  if (*health > hat->vitals->GetHealth()) co_await Delay(duration, token);
  *health = hat->vitals->GetHealth();
  co_return true;
}

}  // namespace

void Enemy3019SummonAction::OnBind() {
  EnemyActionBase::OnBind();
  boundHelper = ComponentUtilities::GetComponentInBranch<BoundHelper>(*this);
}

Vec3 Enemy3019SummonAction::InRoom(const BaseEnemy& hat, Vec3 place) const {
  // Half the body's width keeps the whole hat off the walls. Only x is taken from this; the height
  // asked for is kept and then clamped to the room.
  const float x = boundHelper->LimitedToMapBound(place.x, hat.characterActor->DefaultBodySize().x / 2).x;
  return ToVec3(MathUtils::ClampToBound(Vec2(x, place.y), boundHelper->GetBounds()));
}

Task<Enemy3019SummonAction::Hats> Enemy3019SummonAction::Summon(Vec2 hatOffset, float hatSpacing,
                                                                CancelToken cancellationToken) {
  Hats hats;
  // Middle, right, left: with a spacing of 5 the offsets are 0, 5 and -5, and the hats get the
  // indices 0, 1 and 2.
  for (const float side : {0.0f, 1.0f, -1.0f}) {
    const Ref<BaseEnemy> hat = co_await SpawnHat(hatOffset + Vec2(side * hatSpacing, 0), cancellationToken);
    if (hat) hats.push_back(hat);
  }
  // All or nothing, because GenerateSwapScenario counts on three. If one is missing or the move is
  // cancelled, those already spawned are sent back and the list is empty.
  if (hats.size() == 3 && !cancellationToken.IsCancelled()) co_return hats;
  DespawnHats(hats);
  co_return Hats();
}

Task<Ref<BaseEnemy>> Enemy3019SummonAction::SpawnHat(Vec2 position, CancelToken tokenCancel) {
  const Bounds& room = boundHelper->GetBounds();
  // The position counts from the middle of the floor.
  const Vec3 place(room.center.x + position.x, room.Min().y + position.y, 0);
  const auto request = co_await PoolManager::CreateSpawnRequest(hatAssetGo)
                           .SetPosition(place)
                           .SetCancellationToken(tokenCancel)
                           .CallRequest();
  if (!request.IsSuccess()) co_return nullptr;
  const Ref<BaseEnemy> hat = request.Result->GetComponentInChildren<BaseEnemy>();
  hat->Initialize();
  hat->ReInitialize();
  hat->brain->Initialize();
  // Hidden until FlySingleHat wakes the hat.
  ShowHpBar(*hat, false);
  // Not at once: a new one still switches it on, in the frame after its start.
  hat->characterActor->ActivateHitBox(false, 0.1f, tokenCancel).Forget();
  co_return hat;
}

Ref<BaseEnemy> Enemy3019SummonAction::ChooseHat(const Hats& listHat, const CancelToken& cancellationToken) const {
  if (listHat.empty()) return nullptr;
  const Ref<BaseEnemy> chosen = Random::Pick(listHat);
  // Hung on the hat itself, so that the player sees which one to keep an eye on. The spawn is not
  // awaited.
  PoolManager::Spawn(chooseHatFx, {.parent = chosen->MyTransform(), .token = cancellationToken}).Forget();
  return chosen;
}

std::vector<ScenarioSwap> Enemy3019SummonAction::GenerateSwapScenario(int totalScenario) {
  constexpr int kHats = 3;
  std::vector<ScenarioSwap> swaps;
  while (std::ssize(swaps) < totalScenario) {
    const ScenarioSwap swap{Random::Range(0, kHats), Random::Range(0, kHats)};
    // Draws again until the pair is usable. After {0, 1}, a draw of {2, 2} would move nothing, and
    // another {0, 1} would only take the last swap back.
    if (swap.firstPick != swap.secondPick && (swaps.empty() || swap != swaps.back())) swaps.push_back(swap);
  }
  return swaps;
}

Task<> Enemy3019SummonAction::ExecuteSwap(std::shared_ptr<Hats> listHat, std::vector<ScenarioSwap> scenarios,
                                          float swapDelay, float speed, float speedIncrease, int beginIncrease,
                                          CancelToken cancellationToken) const {
  for (const Ref<BaseEnemy>& hat : *listHat) SetAnimationParam(hat->characterActor, "Dark", true);
  for (int step = 0; step < std::ssize(scenarios); ++step) {
    Ref<BaseEnemy>& first = listHat->at(scenarios[step].firstPick);
    Ref<BaseEnemy>& second = listHat->at(scenarios[step].secondPick);
    // Both places are read before either hat moves, since each is the other's goal. At speed 10,
    // hats 5 apart need 0.5, and hats 10 apart need 1.
    const Vec3 from = first->characterActor->Position(), to = second->characterActor->Position();
    const float duration = speed > 0 ? glm::distance(from, to) / speed : 0;
    OnSwap();
    for (const Vec3& place : {from, to})
      PoolManager::Spawn(swapFx, {.position = place, .token = cancellationToken}).Forget();
    co_await WhenAll({MoveAlongCurve(first->characterActor, {.end = to, .duration = duration}, cancellationToken),
                      MoveAlongCurve(second->characterActor, {.end = from, .duration = duration}, cancellationToken)});
    // Keeps the index tied to the place: after a swap of 0 and 1, entry 0 is again the hat in the
    // middle. These are references into the list, so it must not be refilled while the swaps run.
    std::swap(first, second);
    co_await Delay(swapDelay, cancellationToken);
    // With a speed of 10, an increase of 0.5 and a beginning at 5, steps 0 to 5 run at 10, step 6
    // at 10.5 and step 14 at 14.5.
    if (step >= beginIncrease) speed += speedIncrease;
  }
  for (const Ref<BaseEnemy>& hat : *listHat) SetAnimationParam(hat->characterActor, "Dark", false);
}

Task<> Enemy3019SummonAction::HatFlyToPosition(Hats listHat, Vec3 targetPosition, std::vector<Vec2> hatDistanceToTarget,
                                               float flyDuration, CancelToken cancellationToken) const {
  std::vector<Task<>> flights;
  for (size_t i = 0; i < listHat.size(); ++i) {
    // The goal is limited to the room, so near a wall the hats may end closer together than their
    // offsets say.
    const Vec3 end = InRoom(*listHat[i], targetPosition + ToVec3(hatDistanceToTarget.at(i)));
    flights.push_back(FlySingleHat(listHat[i], end, flyDuration, cancellationToken));
  }
  co_await WhenAll(flights);
}

Task<> Enemy3019SummonAction::FlySingleHat(Ref<BaseEnemy> hat, Vec3 end, float flyDuration,
                                           CancelToken cancellationToken) const {
  // Called along the way, it wakes the hat once, within distanceToActiveHitBox of its goal;
  // isAwake lives in the closure between calls. It returns false each time, so it does not cut the
  // flight short.
  const auto wakeNearTheEnd = [=, this, isAwake = false](float) mutable {
    if (!isAwake && glm::distance(hat->characterActor->Position(), end) <= distanceToActiveHitBox) {
      isAwake = true;
      hat->characterActor->ActivateHitBox(true, 0, cancellationToken).Forget();
      ShowHpBar(*hat, true);
    }
    return false;
  };
  SetAnimationParam(hat->characterActor, "Hunt", true);
  co_await MoveAlongCurve(hat->characterActor,
                          {.end = end, .duration = flyDuration, .ofRemainingWay = true, .endsEarly = wakeNearTheEnd},
                          cancellationToken);
}

Task<int> Enemy3019SummonAction::HatSmoothFollow(Hats listHat, Ref<Character> target, std::vector<Vec2> hatDistance,
                                                 float duration, float speed, float inertiaTime, float stunDuration,
                                                 CancelToken token) const {
  const auto heightOf = [](const Ref<BaseEnemy>& hat) { return hat->MidPosition().y; };
  const float heightest = heightOf(*std::ranges::max_element(listHat, {}, heightOf));
  CancelSource chase;
  std::vector<Task<>> chases;
  for (size_t i = 0; i < listHat.size(); ++i) {
    // The highest hat reacts more slowly by extraInertiaTime, and hats that tie for the highest
    // all do. At heights 4, 7 and 4, only the second gets it.
    const float inertia = inertiaTime + (heightOf(listHat[i]) >= heightest ? extraInertiaTime : 0);
    chases.push_back(SmoothFollowTarget(listHat[i], target, hatDistance.at(i), duration, speed, inertia, stunDuration,
                                        token | chase.Token()));
  }
  const int first = co_await WhenAny(chases);
  // The others would go on hunting after the first has ended, so they are stopped before its index
  // is returned.
  chase.Cancel();
  co_return first;
}

Task<> Enemy3019SummonAction::SmoothFollowTarget(Ref<BaseEnemy> hat, Ref<Character> target, Vec2 distanceToTarget,
                                                 float duration, float speed, float inertiaTime, float stunDuration,
                                                 CancelToken token) const {
  // Shared, because every call of beforeStep must see the health that the one before it stored.
  const auto health = std::make_shared<float>(hat->vitals->GetHealth());
  co_await FollowSmoothly(hat->characterActor,
                          {.goal = [=, this] { return InRoom(*hat, target->MidPosition() + ToVec3(distanceToTarget)); },
                           .duration = duration,
                           .speed = speed,
                           .inertiaTime = inertiaTime,
                           .beforeStep = [=] { return RestAfterBlow(hat, health, stunDuration, token); }},
                          token);
}

void Enemy3019SummonAction::ExecuteHatExplosion(const Hats& listHat, const CancelToken& cancellationToken) const {
  for (const Ref<BaseEnemy>& hat : listHat) {
    if (!hat) continue;
    // Read before the hat goes back to the pool, as the blast needs the place.
    const Vec3 place = hat->MidPosition();
    PoolManager::Despawn(Ref(&hat->Owner()));
    SpawnExplodeFx(place, cancellationToken).Forget();
  }
}

Task<> Enemy3019SummonAction::SpawnExplodeFx(Vec3 position, CancelToken tokenCancel) const {
  const Ref<SceneObject> blast =
      co_await _character.As<BaseEnemy>()->SpawnOwned(explodeFx, {.position = position, .token = tokenCancel});
  // Armed only with a tuned config; a damageHatGuess of 0.5 gives a factor of 1.5.
  if (IsTuned(*this, config.get())) ArmHitBox(*blast, _character, 1 + config->damageHatGuess);
}

void Enemy3019SummonAction::DespawnHats(const Hats& hats) {
  for (const Ref<BaseEnemy>& hat : hats) {
    // Null entries and dead hats are passed over. The list keeps its entries, so a caller that
    // goes on must not take them for hats in play.
    if (hat && !hat->vitals->IsDead) PoolManager::Despawn(Ref(&hat->Owner()));
  }
}
