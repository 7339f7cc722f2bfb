#pragma once

#include "ai/abilities/fall.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "combat/vitals/agent_vitals.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/scene/transform.h"

/// Adds the leap of the Mire Mother and her brood to an action: up over the hero on a clip's "move", and straight down
/// on its "fall".
template <class Action>
class Leaping : public Action {
 public:
  static constexpr const char* EventNameMove = "move";
  static constexpr const char* EventNameFall = "fall";

  void Initialize(Brain& owner) override {
    Action::Initialize(owner);
    leaper = this->agent.template As<BaseEnemy>();
    fall = owner.GetComponent<Fall>();
    fall->EnableGravity = true;  // its last life may have ended in the air
  }

  /// A leap that is cut short never hears its "fall".
  void OnFinish() override {
    Action::OnFinish();
    _cancellationMove.Cancel();
    if (!leaper->vitals->IsDead) fall->EnableGravity = true;
  }

 protected:
  void LeapOn(const AnimationEvent& event, const Ref<Character>& hero) {
    if (event.name == EventNameMove && hero) Rise(hero->GetTransform().Position().x);
    if (event.name == EventNameFall) Drop();
  }

  CancelSource _cancellationMove;

 private:
  void Rise(float endX) {
    const Vec3 start = this->characterActor->Position();
    startY = start.y;
    fall->EnableGravity = false;
    this->characterActor->ForceNotGrounded();
    const auto place = [=, this](float progress) {
      this->characterActor->Teleport(start +
                                     Vec3((endX - start.x) * progress, BaseEnemy::OutCirc(progress) * MoveHeight, 0));
    };
    leaper->StartEffect(TimeMove, place, {}, _cancellationMove.Renew());
  }

  void Drop() {
    const Vec3 top = this->characterActor->Position();
    this->characterActor->SetVelocity(Vec3(0));
    fall->EnableGravity = true;
    leaper->Move(top, {top.x, startY, top.z}, TimeFall, {}, _cancellationMove.Renew());
  }

  float MoveHeight = 13;
  float TimeMove = 0.3f;
  float TimeFall = 0.05f;
  FIELDS(Leaping, MoveHeight, TimeMove, TimeFall)

  Ref<BaseEnemy> leaper;
  Ref<Fall> fall;
  float startY = 0;
};
