/*
 * Answers the questions by which an arena hero's actions are scored. Yes-or-no answers become 1 or
 * 0, while health gives a fraction. Questions about the other hero share one base, which finds him
 * by tag and hands him to `Holds`. The range tests do their work at initialization, where they set
 * the layer and distances that the inherited test uses.
 */
#include "ai/arena/hero_considerations.h"

#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "combat/actors/hero.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/helpers/tags.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/math/random.h"
#include "platform/math/scalar.h"
#include "platform/scene/scenes.h"

REGISTER_TYPE(ChooseDodgeType)
REGISTER_TYPE(IsEqualActionId)
REGISTER_TYPE(IsOnEdge)
REGISTER_TYPE(IsWallCollision)
REGISTER_TYPE(IsRageFull)
REGISTER_TYPE(IsStrongConsideration)
REGISTER_TYPE(IsOpponentAttacking)
REGISTER_TYPE(IsOpponentGrounded)
REGISTER_TYPE(IsOpponentDead)
REGISTER_TYPE(IsStackOnOpponent)
REGISTER_TYPE(PvPInRangeConsideration)
REGISTER_TYPE(PvP_Attack_InRange_Consideration)
REGISTER_TYPE(PvP_Skill_InRange_Consideration)

namespace {

struct Side {
  const char* tag;
  LayerMask layer;
};

// A brain whose owner has neither tag has no other side. Callers must handle the empty result.
std::optional<Side> OtherSide(const Brain& brain) {
  const std::string& tag = brain.Owner().tag;
  if (tag == Tags::Player) return Side{Tags::Opponent, Layers::OpponentMask};
  if (tag == Tags::Opponent) return Side{Tags::Player, Layers::PlayerMask};
  return std::nullopt;
}

Ref<Hero> FindOpponent(const Brain& brain) {
  const std::optional<Side> side = OtherSide(brain);
  const Ref<SceneObject> object = side ? Scenes::FindWithTag(side->tag) : nullptr;
  return object ? object->GetComponent<Hero>() : nullptr;
}

}  // namespace

float ChooseDodgeType::GetValue(const Ref<Component>&) {
  // The flag is needed as well as the kind, because `DodgeAction` holds a number even when no
  // dodge is asked for.
  return blackBoard->GetBool(GameWorldIds::IsDodgeActive) &&
         blackBoard->GetInt(GameWorldIds::DodgeAction) == static_cast<int>(dodgeType);
}

float IsEqualActionId::GetValue(const Ref<Component>&) {
  // Comparing with `invert` flips the answer: last action 3 and own id 3 give 1, or 0 when
  // inverted.
  return (blackBoard->GetInt(GameWorldIds::LastAction) == actionId) != invert;
}

float IsOnEdge::GetValue(const Ref<Component>&) { return characterActor->IsOnEdge(); }

float IsWallCollision::GetValue(const Ref<Component>&) { return characterActor->WallCollision(); }

void IsRageFull::OnInitialized() {
  _hero = brain->GetComponent<Hero>();
  if (!_hero || !_hero->activeSkillManager) Log::Error("{} has no rage", brain->Owner().name);
}

float IsRageFull::GetValue(const Ref<Component>&) {
  // Without a hero or a skill manager the answer is 0, so the error logged at the start is not
  // repeated.
  return _hero && _hero->activeSkillManager && _hero->activeSkillManager->IsFullRage();
}

void IsStrongConsideration::OnInitialized() { _vitals = characterActor->GetComponentInChildren<AgentVitals>(); }

float IsStrongConsideration::GetValue(const Ref<Component>&) { return Math::Clamp01(_vitals->GetHealthPercent()); }

void OpponentConsideration::OnInitialized() { opponent = FindOpponent(*brain); }

float OpponentConsideration::GetValue(const Ref<Component>&) {
  // The other hero may not have been there at initialization, so an empty reference is looked up
  // again at each evaluation.
  if (!opponent) opponent = FindOpponent(*brain);
  if (opponent) return Holds(*opponent);
  Log::Error("{} finds no opponent for {}", TypeNameOf(*this), brain->Owner().name);
  return 0;
}

bool IsOpponentAttacking::Holds(Hero& other) {
  // Chance is drawn afresh each time, and only while the other attacks. An idle opponent is never
  // mistaken for an attacking one.
  return other.GetComponent<BlackBoard>()->GetBool(GameWorldIds::IsAttacking) && Random::Value() < probability;
}

bool IsOpponentGrounded::Holds(Hero& other) {
  // A draw above `probability` turns the truth round. At 0.7, a draw of 0.6 reports a grounded
  // opponent as grounded, and 0.9 reports him as airborne.
  return (Random::Value() <= probability) == other.characterActor->IsGrounded();
}

bool IsOpponentDead::Holds(Hero& other) { return (other.vitals->Health <= 0) != inverse; }

bool IsStackOnOpponent::Holds(Hero& other) { return (characterActor->GroundObject() == &other.Owner()) != inverse; }

void PvPInRangeConsideration::OnInitialized() {
  // With no other side, the authored layer stays.
  if (const std::optional<Side> side = OtherSide(*brain)) TargetLayer = side->layer;
}

void PvP_Skill_InRange_Consideration::OnInitialized() {
  PvPInRangeConsideration::OnInitialized();
  const int heroId = brain->GetComponent<Hero>()->GetHeroDataConfiguration().HeroId;
  // The first entry with this hero's id wins, so a second one for the same hero has no effect.
  const auto config = std::ranges::find(skillRangeConfigs, heroId, &HeroSkillRangeConfig::heroId);
  if (config == skillRangeConfigs.end()) return;
  MaxDetectionDistance = config->maxDetectionRange;
  MinDetectionDistance = config->minDetectionRange;
}
