/*
 * Holds the brain's side of two ranged attacks, while the abilities they drive are components
 * found in the enemy's branch. The first may dash backwards before its shot, and the second goes
 * straight to its own. Each writes the opposite value to the shared black board flag. A further
 * variant wraps the second attack in an animation flag for summoned enemies.
 */
#include "ai/enemies/summoned_action.h"
#include "ai/engine/black_board.h"
#include "combat/actors/base_enemy.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"

// The quake warden's two attacks take turns by the flag `PlayingSkill`.

/// Springs back from a hero who is near, if there is room, and sends the shock wave.
class AI2106MeleeAction : public UnaimedShotAction {
 public:
  static constexpr const char* ANIMATION_ATTACK_PARAMETER = "Attack";
  static constexpr const char* ANIMATION_DASH_PARAMETER = "Dash";

  void OnInitialized() override {
    UnaimedShotAction::OnInitialized();
    FindInBranch(_enemy2106DashAction);
    FindInBranch(_enemy2106Shoot);
    // The inherited code knows the shot by `enemyShot`; the typed reference is kept beside it for
    // `SetTarget`.
    enemyShot = _enemy2106Shoot;
  }

  // The dash is optional and the shot is not: without an end point from `DashEnd` he goes directly
  // to the attack animation. Both animation flags are lowered first, so neither carries over from
  // an earlier run.
  Task<> DoSkill(CancelToken token) override {
    co_await AIActionBase::DoSkill(token);
    Show(false, false);
    if (const std::optional<Vec3> end = DashEnd()) {
      Show(false, true);
      co_await _enemy2106DashAction->Dash(*end, speedDash, token);
      // `Dash` swallows a cancellation and returns as if it had arrived. Without this check a
      // cancelled action would go on to the attack.
      token.ThrowIfCancelled();
    }

    // The target is handed over before the attack animation starts, so the shot has it by then.
    if (_enemy2106Shoot) _enemy2106Shoot->SetTarget(_target);
    Show(true, false);
    co_await Delay(_shootDuration, token);
  }

  void SetBlackBoardValue() override {
    UnaimedShotAction::SetBlackBoardValue();
    blackBoard->SetBool(GameWorldIds::PlayingSkill, true);
  }

 private:
  // Nearness is measured along x alone, and the limit itself counts: with the default of 10, a
  // hero 8 units away triggers the dash and one 11 away does not. The end point must also pass
  // `CanDash`, and a missing target or ability means no dash.
  std::optional<Vec3> DashEnd() const {
    if (!_target || !_enemy2106DashAction) return std::nullopt;
    const bool isNear = std::abs(_target->MidPosition().x - agent->MidPosition().x) <= distanceToTarget;
    const Vec3 end = _enemy2106DashAction->GetDashPosition(distanceToDash);
    return isNear && _enemy2106DashAction->CanDash(end) ? std::optional(end) : std::nullopt;
  }

  void Show(bool attack, bool dash) const {
    SetBoolAnimation(ANIMATION_ATTACK_PARAMETER, attack);
    SetBoolAnimation(ANIMATION_DASH_PARAMETER, dash);
  }

  float distanceToTarget = 10;
  float distanceToDash = 10;
  float speedDash = 30;
  FIELDS(AI2106MeleeAction, distanceToTarget, distanceToDash, speedDash)

  Ref<Enemy2106DashAction> _enemy2106DashAction;
  Ref<Enemy2106ShootAction> _enemy2106Shoot;
};
REGISTER_TYPE(AI2106MeleeAction)

class AI2106WideAttackAction : public UnaimedShotAction {
 public:
  void OnInitialized() override {
    UnaimedShotAction::OnInitialized();
    enemyShot = ComponentUtilities::GetComponentInBranch<Enemy2106WideAttack>(*brain);
  }

  // Lowers the flag that `AI2106MeleeAction` raises, which hands the turn back.
  void SetBlackBoardValue() override {
    UnaimedShotAction::SetBlackBoardValue();
    blackBoard->SetBool(GameWorldIds::PlayingSkill, false);
  }
};
REGISTER_TYPE(AI2106WideAttackAction)

/// The wide attack of a summoned warden.
class AI2106SummonWideAttack : public SummonedAction<AI2106WideAttackAction> {
 public:
  Task<> DoSkill(CancelToken token) override {
    ShowAttack(true);
    co_await AI2106WideAttackAction::DoSkill(token);
    ShowAttack(false);
  }
};
REGISTER_TYPE(AI2106SummonWideAttack)
