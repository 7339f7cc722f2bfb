/*
 * Plays the hat game from the summoning to the boss's return. The "shoot" event of his clip fills
 * the shared list of hats; then Play hides him, picks his hat, and lets them swap, fly and hunt
 * until the first chase ends. The chosen hat is remembered by reference and not by index, because
 * swaps reorder the list. Either ending goes through ComeBack, which undoes what Play did to hide
 * him.
 */
#include "ai/abilities/bound_helper.h"
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/fall.h"
#include "ai/actions/ai_action_base.h"
#include "ai/bosses/boss_3019/boss_3019_hats.h"
#include "ai/bosses/boss_3019/boss_3019_shots.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/logging/debug.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"

using ComponentUtilities::GetComponentInBranch;

/// Abracadaver's game. He hides in one of three hats, which change places and then hunt the hero. The first to fall
/// must be his: then he lies stunned, and else all three blow up.
class AI3019SummonAction : public ScriptedAction {
 public:
  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    _enemy3019SummonAction = GetComponentInBranch<Enemy3019SummonAction>(*brain);
    // If he dies during the game, the hats still alive go with him.
    SubscribeOnce(agent->Vitals()->OnKilled, this, &AI3019SummonAction::HandleAgentKilled);
    _listHat = std::make_shared<Hats>();
  }

  Task<> DoSkill(CancelToken token) override {
    // A fresh list for each run, so hats of an earlier game cannot be taken for new ones.
    _listHat = std::make_shared<Hats>();
    Subscriptions listening;
    listening += OnClipEvent(*agent.As<Character>(), "shoot", [&] { Summon(token).Forget(); });
    co_await ScriptedAction::DoSkill(token);
    co_await Delay(LengthOf(shootAnimationType), token);
    // Summon yields three hats or none, so an empty list means that the spawn failed or has not
    // finished within the clip.
    if (!_target || _listHat->empty()) co_return Debug::LogError("No hat spawned");
    try {
      co_await Play(token);
    } catch (...) {
      // Somebody has cleared a hat away.
      if (token.IsCancelled()) throw;
      Debug::LogError("Choose hat failed!");
      // A handler cannot co_await, so this recovery uses only calls that return at once. He comes
      // back unstunned in the middle of the floor.
      Enemy3019SummonAction::DespawnHats(*_listHat);
      ComeBack(Middle(), false);
    }
  }

 private:
  using Hats = Enemy3019SummonAction::Hats;

  float LengthOf(AnimationType clip) const { return agent.As<Character>()->GetAnimationDuration(clip); }
  void HandleAgentKilled() { Enemy3019SummonAction::DespawnHats(*_listHat); }

  Task<> Summon(CancelToken token) {
    // Holds the list of this run: if the spawn ends after a new run has begun, its hats do not
    // land in the newer list.
    const auto hats = _listHat;
    *hats = co_await _enemy3019SummonAction->Summon(hatOffset, hatEachSpacing, std::move(token));
  }

  Task<> Play(CancelToken token) {
    constexpr Vec3 kHidden(1000, -1000, 0);
    GetComponentInBranch<Fall>(*brain)->EnableGravity = false;
    agent.As<BaseEnemy>()->LeaveField();
    characterActor->Teleport(kHidden);
    const Ref<BaseEnemy> chosenHat = _enemy3019SummonAction->ChooseHat(*_listHat, token);
    co_await Delay(chooseHatDuration, token);
    co_await _enemy3019SummonAction->ExecuteSwap(_listHat, Enemy3019SummonAction::GenerateSwapScenario(totalSwap),
                                                 swapDelayIncrease, swapSpeed, swapIncreaseSpeedFactor,
                                                 swapBeginIncreaseSpeed, token);
    co_await _enemy3019SummonAction->HatFlyToPosition(*_listHat, _target->MidPosition(), hatDistanceToTarget,
                                                      flyDuration, token);
    const int first = co_await _enemy3019SummonAction->HatSmoothFollow(
        *_listHat, _target, hatDistanceToTarget, followTimeout, followSpeed, followInertiaTime, hatStunDuration, token);
    // The first chase can also end because followTimeout has run out. Then the hat is still alive,
    // and even the chosen one counts as wrong.
    const bool isRight = _listHat->at(first) == chosenHat && chosenHat->vitals->IsDead;
    co_await (isRight ? HandleKillRightHat(chosenHat, token) : HandleKillWrongHat(token));
  }

  Task<> HandleKillRightHat(Ref<BaseEnemy> chosenHat, CancelToken token) {
    // The chosen hat is dead and is passed over here; its position still decides where he lies.
    Enemy3019SummonAction::DespawnHats(*_listHat);
    const float width = characterActor->DefaultBodySize().x;
    ComeBack(Room().LimitedToMapBound(chosenHat->characterActor->Position().x, width), true);
    co_await Delay(stunDuration, token);
  }

  Task<> HandleKillWrongHat(CancelToken token) {
    _enemy3019SummonAction->ExecuteHatExplosion(*_listHat, token);
    // He stays hidden while the hats blow up, and returns only after this delay.
    co_await Delay(delayAppearDuration, token);
    ComeBack(Middle(), false);
    co_await Delay(LengthOf(appearAnimationType), token);
  }

  const BoundHelper& Room() const { return *GetComponentInBranch<BoundHelper>(*brain); }
  Vec3 Middle() const { return {Room().GetBounds().center.x, Room().GetBounds().Min().y, 0}; }

  void ComeBack(Vec3 place, bool isStunned) {
    // Moved before he returns to the field, so that he does not reappear at the hidden place.
    // Gravity, which Play switched off, comes last.
    GetComponentInBranch<Enemy3019TeleportAction>(*brain)->MoveTo(place);
    agent.As<BaseEnemy>()->ReturnToField();
    SetBoolAnimation("EndAttack", true);
    SetBoolAnimation("Stun", isStunned);
    GetComponentInBranch<Fall>(*brain)->EnableGravity = true;
  }

  float stunDuration = 2;
  float delayAppearDuration = 2;
  Vec2 hatOffset{0};
  float hatEachSpacing = 5;
  float hatStunDuration = 0.1f;
  float chooseHatDuration = 2;
  int totalSwap = 15;
  float swapSpeed = 10;
  // Handed to ExecuteSwap as the pause after each swap; it stays the same throughout.
  float swapDelayIncrease = 0.2f;
  float swapIncreaseSpeedFactor = 0.5f;
  int swapBeginIncreaseSpeed = 5;
  // One for each hat, by its index in the list; with fewer, the lookup throws and DoSkill ends the
  // game early.
  std::vector<Vec2> hatDistanceToTarget;  // three
  float flyDuration = 1;
  float followTimeout = 10;
  float followSpeed = 15;
  float followInertiaTime = 1;
  AnimationType shootAnimationType = AnimationType::attack_1;
  AnimationType appearAnimationType = AnimationType::attack_1_1;
  FIELDS(AI3019SummonAction, stunDuration, delayAppearDuration, hatOffset, hatEachSpacing, hatStunDuration,
         chooseHatDuration, totalSwap, swapSpeed, swapDelayIncrease, swapIncreaseSpeedFactor, swapBeginIncreaseSpeed,
         hatDistanceToTarget, flyDuration, followTimeout, followSpeed, followInertiaTime, shootAnimationType,
         appearAnimationType)

  Ref<Enemy3019SummonAction> _enemy3019SummonAction;
  std::shared_ptr<Hats> _listHat;
};
REGISTER_TYPE(AI3019SummonAction)
