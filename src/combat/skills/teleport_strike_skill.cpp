/*
 * Teleports the hero to the weakest character in range and keeps a bonus damage record active for
 * the strike. GetEnemyInRanged must run before each cast, because it fills the list and the lowest
 * health from which Activate chooses. Activate then picks a landing spot, moves the hero and turns
 * him to the target, and Deactivate closes the record after a short delay. Initialized has to come
 * before all of these, since it sets the hero and the record they share.
 */
#include "combat/skills/teleport_strike_skill.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/boons/boon_hits.h"
#include "combat/damage/character_damage_event_processor.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/skills/active_skill_abilities.h"
#include "combat/vitals/living_foe.h"
#include "domain/messages/combat_messages.h"
#include "foundation/logging/debug.h"
#include "movement/body/character_actor.h"
#include "movement/body/character_body.h"
#include "platform/core/bus.h"
#include "platform/physics/physics_2d.h"

REGISTER_TYPE(Hero8Skill)

namespace {

// Choosing a target accepts ground this far below the landing spot, while the landing itself wants
// it within `kUnderfoot`.
constexpr float kAnyDrop = 500;
constexpr float kUnderfoot = 1;
constexpr int kShimmerMilliseconds = 500;

}  // namespace

Task<> Hero8Skill::Initialized(Ref<IAgent> originator, CancelToken) {
  _hero = originator.As<Hero>();
  // Without a hero nothing is subscribed, so HandleGetHurt can use the hero and the record
  // unchecked.
  if (!_hero) return {};
  RecordOf<Hero8ActiveSkill>(originator, [this](Hero8ActiveSkill& fresh) { fresh.BonusDamage = bonusDamage; });
  _heroActiveSkill = FindAbility<Hero8ActiveSkill>(originator);
  Bus::Subscribe<Damage>(this, &Hero8Skill::HandleGetHurt).Until(_hero->DestroyToken());
  IsSkillMelee = true;
  return {};
}

void Hero8Skill::HandleGetHurt(const Damage& damage) {
  if (!_heroActiveSkill->IsActivating || _hero->damageEventProcessor->IsSkipGetHurt()) return;
  if (damage.Target.Is<Hero>() && !_hero->IsMySelf(damage.Source)) OnCancelSkill();
}

const Hero8Skill::Characters& Hero8Skill::GetEnemyInRanged(const Hero& hero) {
  // Starting from the largest float lets the first character found set the minimum.
  _lowestHp = std::numeric_limits<float>::max();
  _lstEnemy.clear();
  for (const Ref<Collider2D>& found : Physics2D::OverlapBox(hero.MidPosition(), Vec2(detectRange), 0)) {
    const Ref<Character> character = found->GetComponent<Character>();
    if (!character || hero.IsMySelf(character) || !CanBeHurt(*character)) continue;
    _lowestHp = std::min(_lowestHp, character->vitals->Health);
    _lstEnemy.push_back(character);
  }
  return _lstEnemy;
}

void Hero8Skill::ShowOutRangedFx(const Hero& hero, CancelToken cancellation) {
  PoolManager::Spawn("VFX_0008_OutRanged", {.parent = hero.MyTransform(), .token = cancellation}).Forget();
}

bool Hero8Skill::IsEnemyFlyType(const Ref<Character>& target) {
  const Ref<BaseEnemy> enemy = target.As<BaseEnemy>();
  return enemy && HasFlag(enemy->enemyType, EnemyType::Fly);
}

bool Hero8Skill::AvailablePosition(const Hero& hero, Vec2 point) {
  const Vec2 body = hero.characterBody->bodySize;
  // Tests a strip 1 high across the middle of the body. For a body 2 high it spans 0.5 to 1.5
  // above the point, so the floor underfoot does not count as an obstacle.
  return Physics2D::OverlapBox(point + Vec2(0, body.y / 2), {body.x, 1}, 0, Layers::TerrainMask, 1).empty();
}

bool Hero8Skill::GroundPositionCheck(Vec3 point, float rayLength) {
  return static_cast<bool>(Physics2D::Raycast(point, {0, -1}, rayLength, Layers::TerrainMask));
}

std::array<Vec3, 2> Hero8Skill::LandingSpots(const Character& enemy) const {
  const CharacterActor& body = *enemy.characterActor;
  const Vec3 ahead(body.FacingSign() * distanceToTarget, 0, 0);
  // For an enemy at x = 10 that faces right, a distance of 2 gives 8 and then 12. The order
  // matters, because CalculateEndPoint takes the first spot that fits.
  return {body.Position() - ahead, body.Position() + ahead};
}

bool Hero8Skill::InvalidEnemy(const Ref<Character>& enemy) const {
  // One can also die between the search and the cast.
  if (!IsLivingFoe(enemy, _hero) || enemy->vitals->Health > _lowestHp) return true;
  return std::ranges::none_of(LandingSpots(*enemy), [this](Vec3 spot) {
    return AvailablePosition(*_hero, spot) && GroundPositionCheck(spot, kAnyDrop);
  });
}

Ref<Character> Hero8Skill::ChooseEnemy(const Hero& hero, Characters list) const {
  // Works on its own copy, so the list from the search stays whole.
  std::erase_if(list, [this](const Ref<Character>& enemy) { return InvalidEnemy(enemy); });
  return ClosestDistance(hero, list);
}

Ref<Character> Hero8Skill::ClosestDistance(const Hero& hero, const Characters& list) {
  // The minimum of an empty range is undefined.
  if (list.empty()) return nullptr;
  return std::ranges::min(list, {}, [&](const Ref<Character>& enemy) {
    return glm::distance(hero.GetTransform().Position(), enemy->GetTransform().Position());
  });
}

Vec3 Hero8Skill::CalculateEndPoint(const Hero& hero, const Ref<Character>& enemy) const {
  for (const Vec3& spot : LandingSpots(*enemy)) {
    // A flying enemy needs no ground beside it. Another that is 3 units up in a jump passes
    // InvalidEnemy but fails here, and the hero lands on its own position.
    if (AvailablePosition(hero, spot) && (IsEnemyFlyType(enemy) || GroundPositionCheck(spot, kUnderfoot))) return spot;
  }
  return enemy->characterActor->Position();
}

Task<> Hero8Skill::Activate(Ref<IAgent> originator, Ref<IAgent>, CancelToken cancellation) {
  if (!_hero) co_return Debug::LogWarning("Hero was null!");
  if (_lstEnemy.empty()) co_return OnCancelSkill();
  const Ref<Character> enemy = ChooseEnemy(*_hero, _lstEnemy);
  if (!enemy) {
    ShowOutRangedFx(*_hero, cancellation);
    co_return OnCancelSkill();
  }

  // Assigned afresh for each cast, so the level bonus does not pile up.
  _heroActiveSkill->BonusDamage = bonusDamage + LevelBonus(originator);
  _heroActiveSkill->Activate();
  Bus::Publish(OnMarkEnemy{enemy, _hero});
  FXWrapper::ShowVFXHero8Start(_hero, cancellation);
  const Vec3 end = CalculateEndPoint(*_hero, enemy);
  Debug::Log(fmt::format("## EndPoint: ({:.2f}, {:.2f}, {:.2f})", end.x, end.y, end.z));
  _hero->characterActor->Teleport(end);
  // Turning must follow the teleport, since the side on which the target lies depends on where the
  // hero now stands.
  _hero->characterActor->FacingTarget(enemy->MidPosition());
  _hero->materialPropertyModifier->Active0008(kShimmerMilliseconds).Forget();
}

Task<> Hero8Skill::Deactivate(Ref<IAgent> originator, CancelToken cancellation) {
  if (!_hero) co_return Debug::Log("Hero was null!");
  // A cast that never activated the record skips the effect and the delay, but its end is still
  // announced below.
  if (_heroActiveSkill->IsActivating) {
    FXWrapper::ShowVFXHero8End(_hero, cancellation);
    co_await Delay(delayAfterTp, cancellation);
    _heroActiveSkill->Deactivate();
    // A cast without a new search now finds the list empty and is cancelled in Activate.
    _lstEnemy.clear();
  }
  // Only now, since the strike itself lands after the teleport.
  Bus::Publish(OnFinishActiveSkill{originator});
}
