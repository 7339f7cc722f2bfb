#include "ai/enemies/enemy_2106_kit.h"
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
    enemyShot = _enemy2106Shoot;
  }

  Task<> DoSkill(CancelToken token) override {
    co_await AIActionBase::DoSkill(token);
    Show(false, false);
    if (const std::optional<Vec3> end = DashEnd()) {
      Show(false, true);
      co_await _enemy2106DashAction->Dash(*end, speedDash, token);
      token.ThrowIfCancelled();
    }

    if (_enemy2106Shoot) _enemy2106Shoot->SetTarget(_target);
    Show(true, false);
    co_await Delay(_shootDuration, token);
  }

  void SetBlackBoardValue() override {
    UnaimedShotAction::SetBlackBoardValue();
    blackBoard->SetBool(GameWorldIds::PlayingSkill, true);
  }

 private:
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

  void SetBlackBoardValue() override {
    UnaimedShotAction::SetBlackBoardValue();
    blackBoard->SetBool(GameWorldIds::PlayingSkill, false);
  }
};
REGISTER_TYPE(AI2106WideAttackAction)

/// A summoned warden strikes once, tells its summoner, and switches its brain off until it is woken again.
class AI2106SummonWideAttack : public AI2106WideAttackAction {
 public:
  void OnInitialized() override {
    AI2106WideAttackAction::OnInitialized();
    SubscribeOnce(agent->Vitals()->OnKilled, this, &AI2106SummonWideAttack::WakeToDie);
  }

  void OnStart() override {
    AI2106WideAttackAction::OnStart();
    whileRunning += agent->Vitals()->OnKilled.Subscribe(this, &AI2106SummonWideAttack::HandleEnemyKilled);
  }

  Task<> DoSkill(CancelToken token) override {
    ShowAttack(true);
    co_await AI2106WideAttackAction::DoSkill(token);
    ShowAttack(false);
  }

  void SetBlackBoardValue() override {
    Bus::Publish(OnEnemyCompleteAction{});
    if (!agent->Vitals()->IsDead) brain->SetEnabled(false);
  }

 private:
  void HandleEnemyKilled() { Bus::Publish(OnEnemyCompleteAction{}); }
  // Only the brain can play the death and clear the body away.
  void WakeToDie() { brain->SetEnabled(true); }
};
REGISTER_TYPE(AI2106SummonWideAttack)
