/*
 * Runs a straight charge in animation stages. DoSkill turns to the target and fixes the start, the
 * end and the duration before anything moves. OnEndAnimation0 then sets isMoveing and starts the
 * contact skill, and OnFixedUpdate carries the body between the two points while that flag holds.
 * The end of the next animation, or an early finish, leads to EndSkill, which stops the body and
 * takes off the armour effect.
 */
#include "ai/abilities/first_skill.h"
#include "ai/actions/skill_actions.h"
#include "ai/enemies/contact_skills.h"
#include "combat/actors/base_enemy.h"
#include "combat/effects/material_property_modifier.h"
#include "config/enemies/enemy_configs.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

/// The tusk boar winds up, charges towards the hero's side as far as a wall lets it, and recovers.
class Enemy1201Skill0Action : public Skill3AnimAction {
 public:
  void Initialize(Brain& owner) override {
    Skill3AnimAction::Initialize(owner);
    _skill0 = FirstSkillOf<Enemy1201Skill0>(*character);
    _cooldownConfig = config ? config->attackCooldown : _timeAnimation + 1;
  }

  void OnFixedUpdate() override {
    Skill3AnimAction::OnFixedUpdate();
    if (!IsPlayingAnimationSkill || !isMoveing) return;
    _currentTimeMove += Clock::PhysicsStep();
    // A boar already against the wall has a duration of 0. Taking progress as 1 avoids the
    // division and puts it at the target.
    const float progress = _timeMove > 0 ? _currentTimeMove / _timeMove : 1;
    characterActor->Move(Math::Lerp(_positionStart, _positionTarget, progress), Clock::PhysicsStep());
  }

  void DoSkill() override {
    FacingTarget();
    Skill3AnimAction::DoSkill();
    isMoveing = false;
    _currentTimeMove = 0;
    _positionStart = characterActor->Position();
    const float side = target->GetTransform().Position().x > _positionStart.x ? 1 : -1;
    // The ray follows Forward, so FacingTarget has to come first for it to look towards the
    // target's side.
    const RaycastHit2D wall = Physics2D::Raycast(_positionStart, characterActor->Forward(), rangMove, Layers::WallMask);
    _positionTarget = wall ? ToVec3(wall.point) : _positionStart + Vec3(side * rangMove, 0, 0);
    // Scaling the time with the length keeps the speed the same: with the defaults, a wall 15
    // units away gives 15 / 30 * 0.7 = 0.35 seconds.
    _timeMove = std::abs(_positionTarget.x - _positionStart.x) / rangMove * timeMoveMax;
  }

  void OnEndAnimation0() override {
    character->materialPropertyModifier->ApplySuperArmorFx();
    isMoveing = true;
    if (!_skill0) return;
    _skill0->DoSkill();
    PoolManager::Spawn(_skill0->goFxSmoke, {.parent = characterActor->GetTransform(), .token = RentalToken()}).Forget();
  }

  void OnEndAnimation1() override { EndSkill(); }

  // A charge that is cut short would otherwise slide on with its zone live.
  void OnFinish() override {
    Skill3AnimAction::OnFinish();
    // The flag also tells whether EndSkill is still owed, so a charge that has already ended is
    // not ended twice.
    if (isMoveing) EndSkill();
  }

 private:
  void EndSkill() {
    characterActor->StopMove();
    if (_skill0) _skill0->EndSkill();
    character->materialPropertyModifier->RemoveSuperArmorFx();
    isMoveing = false;
  }

  std::shared_ptr<const Enemy1201Config> config;
  float timeMoveMax = 0.7f;  // for the whole of `rangMove`
  float rangMove = 30;
  FIELDS(Enemy1201Skill0Action, config, timeMoveMax, rangMove)

  Ref<Enemy1201Skill0> _skill0;
  Vec3 _positionStart{0};
  Vec3 _positionTarget{0};
  bool isMoveing = false;
  float _currentTimeMove = 0;
  float _timeMove = 0;
};
REGISTER_TYPE(Enemy1201Skill0Action)
