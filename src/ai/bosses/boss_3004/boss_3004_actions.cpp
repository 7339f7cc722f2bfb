/*
 * Holds the boss's damage reactions and his four moves: a dash, a level shot, a rain of arrows,
 * and a teleport with two shots. Each move is a coroutine that waits on clip events or timers,
 * while the skill components found on his branch draw the lines and spawn the arrows. For the
 * aimed moves the order is fixed: draw the line, set IsAiming, shoot at the same stored point,
 * then clear the warning. OnFinish repeats that clearing, because a move that is cut short may not
 * reach its shot.
 */
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/room_probe.h"
#include "ai/actions/ai_action_base.h"
#include "ai/bosses/boss_3004/boss_3004_skills.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "combat/damage/enemy_damage_event_processor.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

// The Hollow Hart's moves. His clips time the shots: their "shoot" looses the arrow.

using ComponentUtilities::GetComponentInBranch;

/// Neither flinches nor makes a sound, though every weapon hit pushes him.
class Enemy3004DamageEventProcessor : public EnemyDamageEventProcessor {
  void OnDamageRecieved(const Damage& message) override {
    if (!Concerns(message) || !ShowImpact(message)) return;
    if (message.SourceDamage.sourceType == SourceDamageType::Weapon) KnockBack(message).Forget();
    ShowTextDamage(message);
  }
};
REGISTER_COMPONENT(Enemy3004DamageEventProcessor)

/// Springs back from the hero. With a wall behind him he springs past the hero instead, and faces backwards all the
/// same.
class AI3004MoveDefense : public ScriptedAction {
 public:
  AI3004MoveDefense() { isUsingCooldown = false; }

  Task<> DoSkill(CancelToken token) override {
    const Vec3 start = characterActor->Position();
    Vec3 direction = -characterActor->Forward();
    float length = dashDistance;
    // The check reaches further than the dash, 15 against 10, so he turns about even where the
    // dash itself would still fit.
    if (Physics2D::Raycast(start, direction, wallDashDistanceCheck, Layers::WallMask)) {
      direction = -direction;
      // The way past the hero is longer by the distance to him: with the hero 4 away, a dash of 10
      // becomes 14.
      if (_target) length += glm::distance(Vec2(_target->GetTransform().Position()), Vec2(start));
    }
    // Faces against the travel. In the plain case that keeps his present facing; when the dash was
    // reversed it turns him round, so he still moves backwards.
    characterActor->SetYaw(-direction);
    return MoveAlongCurve(characterActor,
                          {.end = start + direction * length, .duration = dashDuration, .inPhysicsSteps = true}, token);
  }

 private:
  float dashDistance = 10;
  float wallDashDistanceCheck = 15;
  float dashDuration = 0.333f;
  FIELDS(AI3004MoveDefense, dashDistance, wallDashDistanceCheck, dashDuration)
};
REGISTER_TYPE(AI3004MoveDefense)

/// Looses one level arrow along a red line, whose recoil pushes him back.
class AI3004RangedShot : public ScriptedAction {
 public:
  AI3004RangedShot() { coolDown = 1; }

  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    if (!enemy3004Skill1) enemy3004Skill1 = GetComponentInBranch<Enemy3004Skill1>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    if (!_target || enemy3004Skill1->IsAiming) co_return;
    // Taken once and used for both the line and the arrow, so the shot follows the line shown even
    // if the hero has moved since.
    const Vec3 targetPos = _target->GetTransform().Position();
    co_await enemy3004Skill1->StartAim(targetPos, 0, token);
    // Set after the wait, since StartAim does nothing while the flag is up and lowers it when it
    // ends.
    enemy3004Skill1->IsAiming = true;

    constexpr float kRest = 0.5f;
    const auto loose = [&](int) {
      enemy3004Skill1->ClearWarning();
      Recoil().Forget();
      enemy3004Skill1->Shoot(targetPos, 0, token).Forget();
    };
    co_await WaitForClip(agent.As<Character>(), {.delay = kRest, .onEvent = loose}, token);
  }

  void OnFinish() override {
    ScriptedAction::OnFinish();
    enemy3004Skill1->ClearWarning();
  }

 private:
  Task<> Recoil() {
    constexpr float kForce = 1000;
    constexpr float kSeconds = 0.2f;
    characterActor->GetRigidbodyComponent().AddForce(-characterActor->Forward() * kForce);
    // Waits on the rental and not on the move's token, so the brake still comes if the move ends
    // within these 0.2 s. Without it the push would not be stopped here.
    co_await Delay(kSeconds, RentalToken());
    Brake();
  }

  Ref<Enemy3004Skill1> enemy3004Skill1;
};
REGISTER_TYPE(AI3004RangedShot)

/// Shoots into the sky, and each of the clip's shots falls on the hero as a rain of arrows.
class AI3004Skill2 : public ScriptedAction {
 public:
  AI3004Skill2() { coolDown = 1.5f; }

  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    if (!enemy3004Skill2) enemy3004Skill2 = GetComponentInBranch<Enemy3004Skill2>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kExistTime = 2.5f;
    const std::optional<Rect> room = RoomOf(*brain);
    if (!room) {
      Log::Error("Map corners not set, Can not use skill 2 of 3004 on this map");
      co_return;
    }
    // The listener lives as long as this local, so shots are heard until the wait below ends or is
    // cancelled. Its lambda refers to this coroutine's variables and must not outlast them.
    Subscriptions shots;
    shots += OnClipEvent(*agent.As<Character>(), "shoot", [&] {
      if (!_target) return;
      const Vec3 target = _target->GetTransform().Position();
      // The arrows start straight above where the hero is at this event: over a floor at -5, the
      // default height puts them at 25.
      enemy3004Skill2->Launch({target.x, room->y + height, 0}, target, room->y);
    });
    co_await DelayOnActor(characterActor, kExistTime, token);
  }

  void OnFixedUpdate() override { FacingTarget(); }

 private:
  float height = 30;  // above the floor, from which the arrows fall
  FIELDS(AI3004Skill2, height)

  Ref<Enemy3004Skill2> enemy3004Skill2;
};
REGISTER_TYPE(AI3004Skill2)

/// Folds into his heart, steps out of it in the corner away from the hero, and looses two arrows: one level, one
/// rising.
class AI3004Skill3 : public ScriptedAction {
 public:
  AI3004Skill3() { coolDown = 1.5f; }

  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    if (!enemy3004Skill3) enemy3004Skill3 = GetComponentInBranch<Enemy3004Skill3>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kUntilAim = 0.5f;
    constexpr float kRest = 0.6f;
    const Ref<Character> self = agent.As<Character>();
    co_await ScriptedAction::DoSkill(token);
    // He takes no damage from here until he steps out in the corner. The hold is a field so that
    // OnFinish can drop it if the move ends before that, as it does when the room is not found.
    immune = self->vitals->takeNoDamage.Begin();
    co_await WaitForClip(self, {.event = "move"}, token);
    const std::optional<Rect> room = RoomOf(*brain);
    if (!room) {
      Log::Error("Map corners not set, Can not use skill 3 of 3004 on this map");
      co_return;
    }
    // With no hero this is false, and he comes out on the right.
    const bool isHeroRight = _target && _target->GetTransform().Position().x > room->Center().x;
    const float margin = characterActor->BodySize.x;
    // In a room from 0 to 40 with a body 2 wide, a hero at 30 sends him to 2, and a hero at 10
    // sends him to 38.
    characterActor->Teleport(Vec3(isHeroRight ? room->x + margin : room->XMax() - margin, room->y, 0));
    immune.reset();
    ShowAttack(static_cast<bool>(_target), "Fire", "Idle");
    if (!_target) co_return;

    co_await NextFrame(token);
    FacingTarget();
    co_await Delay(kUntilAim, token);
    FacingTarget();
    if (enemy3004Skill3->IsAiming) co_return;
    const Vec3 targetPos = _target->GetTransform().Position();
    // Calls ArmAtTarget directly, because StartAim would lower IsAiming as each line was finished.
    // Both lines are started without waiting for either.
    for (const float elevation : {0.0f, angle}) enemy3004Skill3->ArmAtTarget(targetPos, elevation, token).Forget();
    enemy3004Skill3->IsAiming = true;

    const auto loose = [&](int) {
      enemy3004Skill3->ClearWarning();
      // Uses the same elevations and the same point as the lines, so each arrow has its own line.
      for (const float elevation : {0.0f, angle}) enemy3004Skill3->Shoot(targetPos, elevation, token).Forget();
    };
    co_await WaitForClip(self, {.delay = kRest, .onEvent = loose}, token);
  }

  void OnFinish() override {
    ScriptedAction::OnFinish();
    immune.reset();
    enemy3004Skill3->ClearWarning();
  }

 private:
  float angle = 30;  // degrees
  FIELDS(AI3004Skill3, angle)

  Ref<Enemy3004Skill3> enemy3004Skill3;
  Immunity::Hold immune;
};
REGISTER_TYPE(AI3004Skill3)
