#include "ai/abilities/curve_move.h"
#include "ai/abilities/fall.h"
#include "ai/actions/ai_action_base.h"
#include "ai/considerations/state_considerations.h"
#include "ai/engine/brain.h"
#include "ai/engine/targeting.h"
#include "combat/actors/character.h"
#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/physics/physics_2d.h"

// How champions follow a hero from ledge to ledge, so that none is safe from them.

/// For `patience` seconds the hero has stood on no ground within `height` above or below the enemy's.
class HeroOutOfReachConsideration : public FactConsideration {
 public:
  void OnInitialized() override {
    _hasTarget = false;
    _reachedAt = Clock::Time();
  }

 private:
  bool Holds() override {
    Targeting::Detect(_target, _hasTarget, *blackBoard, GameWorldIds::Player);
    if (!_target || !_target->characterActor->IsGrounded()) return false;
    const float climb = _target->characterActor->Position().y - characterActor->Position().y;
    if (std::abs(climb) < height) _reachedAt = Clock::Time();
    return Clock::Time() - _reachedAt > patience;
  }

  float height = 3;
  float patience = 4;
  FIELDS(HeroOutOfReachConsideration, height, patience)

  bool _hasTarget = false;
  Ref<Character> _target;
  double _reachedAt = 0;
};
REGISTER_TYPE(HeroOutOfReachConsideration)

/// Leaps beside the hero, on whatever he stands.
class LeapAfterHeroAction : public AIActionBase {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await AIActionBase::DoSkill(token);
    co_await DelayOnActor(characterActor, windUp, token);
    if (!_target) co_return;
    const Ref<Fall> fall = brain->GetComponent<Fall>();
    if (fall) fall->EnableGravity = false;
    characterActor->ForceNotGrounded();
    const float climb = std::abs(_target->characterActor->Position().y - characterActor->Position().y);
    co_await MoveAlongCurve(characterActor, {.end = PlaceBesideHero(), .duration = flight, .height = Arc(climb + lift)},
                            token);
    characterActor->ForceGrounded();
  }

  void OnFinish() override {
    AIActionBase::OnFinish();
    if (const Ref<Fall> fall = brain->GetComponent<Fall>()) fall->Restore();
  }

 private:
  /// On his own side of the hero, if the ground goes so far.
  Vec3 PlaceBesideHero() const {
    constexpr float kGroundWithin = 100;
    const Vec2 hero(_target->MidPosition());
    const float side = characterActor->Position().x < hero.x ? -1 : 1;
    const RaycastHit2D ground = Physics2D::Raycast(hero, {0, -1}, kGroundWithin, Layers::TerrainMask);
    const float y = ground ? ground.point.y : characterActor->Position().y;
    for (const float way : {side, -side}) {
      const float x = hero.x + way * distance;
      const bool isOpen =
          !Physics2D::Linecast(hero, {x + way * characterActor->BodySize.x / 2, hero.y}, Layers::WallMask);
      if (isOpen && Physics2D::Raycast({x, y + 1}, {0, -1}, 2, Layers::TerrainMask)) return {x, y, 0};
    }
    return {hero.x, y, 0};
  }

  float windUp = 0.3f;  // seconds, in the clip
  float flight = 0.55f;
  float lift = 4;  // of the arc's middle, twice
  float distance = 4;
  FIELDS(LeapAfterHeroAction, windUp, flight, lift, distance)
};
REGISTER_TYPE(LeapAfterHeroAction)
