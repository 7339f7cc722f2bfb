/*
 * Runs one of three boss moves, chosen by skillType: a volley of spears, pieces rising from the
 * floor, or turns shared with two summoned soldiers. DoSkill waits for the base class's part and
 * then awaits the routine for its type, while the "shoot" clip event starts the throw or the
 * summoning beside it. Turns hang on the blackboard flag IsDoingAbility, raised before a turn and
 * lowered when it ends. Damage and deaths set _isChangePhase; SetBlackBoardValue turns that into a
 * step to the next phase, and HandleChangePhase swaps the volley and clears the soldiers away.
 */
#include "ai/abilities/bound_helper.h"
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/fall.h"
#include "ai/abilities/figure_helpers.h"
#include "ai/bosses/boss_3021/boss_3021_dash.h"
#include "ai/bosses/boss_3021/boss_3021_dash_action.h"
#include "ai/bosses/boss_3021/boss_3021_summon.h"
#include "ai/brains/phased_brain.h"
#include "ai/enemies/enemy_2106_kit.h"
#include "ai/engine/black_board.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"

using ComponentUtilities::GetComponentInBranch;

/// Her spears, the pieces that rise after her dash, or her decree: she calls two soldiers, all three leave the field,
/// and one at a time comes back to strike. Once both soldiers are dead, or she is at half her health as a decree ends,
/// her second phase begins.
class AI3021SummonAction : public AIActionBase {
 public:
  void OnInitialized() override {
    AIActionBase::OnInitialized();
    _enemy3021Summon = GetComponentInBranch<Enemy3021Summon>(*brain);
    _enemy3021Dash = GetComponentInBranch<Enemy3021Dash>(*brain);
    _fall = GetComponentInBranch<Fall>(*brain);
    _enemyBrain = brain.As<EnemyBrainVer2>();
    if (_enemyBrain) SubscribeOnce(_enemyBrain->OnChangePhase, this, &AI3021SummonAction::HandleChangePhase);
    SubscribeOnce(agent->Vitals()->OnTakeDamaged, this, &AI3021SummonAction::HandleTakeDamaged);
    _currentSummonProjectile = summonProjectilePhase1;
    _summonEnemies.clear();
    _isInitSummon = _isChangePhase = false;
    if (!skinPhase1.empty()) ChangeSkin(skinPhase1);
  }

  void OnFinish() override {
    AIActionBase::OnFinish();
    // The spear count goes back to zero. Left at 6 after a volley of 6, it would make
    // IsShotAllSpear true at the start of the next one.
    _enemy3021Summon->ResetSkill();
  }

  Task<> DoSkill(CancelToken token) override {
    const Ref<BaseEnemy> self = agent.As<BaseEnemy>();
    // These subscriptions last as long as this coroutine and are made before the base move is
    // awaited, so a cue that comes during it is heard too.
    Subscriptions listening;
    listening += OnClipEvent(*self, "shoot", [&] { HandleShootEvent(token); });
    listening += Bus::Subscribe<OnEnemyCompleteAction>([&](const OnEnemyCompleteAction&) { SetDoingAbility(false); });
    co_await AIActionBase::DoSkill(token);
    if (!_target) co_return;
    if (skillType == ESkillType::RoyalSpear) co_await SummonSpear(token);
    if (skillType == ESkillType::RoyalDecree) co_await SetupSummonDecree(token);
    if (skillType == ESkillType::RoyalDash) co_await SummonChestUnit(token);
  }

  void SetBlackBoardValue() override {
    AIActionBase::SetBlackBoardValue();
    if (!_enemyBrain) return;
    if (_isChangePhase && !_enemyBrain->IsChangePhase()) _enemyBrain->GoNextPhase();
    PassTurn();
  }

 private:
  void HandleShootEvent(CancelToken token) {
    if (skillType == ESkillType::RoyalSpear) {
      _enemy3021Summon->StartFireSchedule(_target, delayBetweenSummon, std::move(token)).Forget();
    } else if (skillType == ESkillType::RoyalDecree) {
      SummonEnemyUnit().Forget();
    }
  }

  Task<> SummonSpear(CancelToken token) {
    // The volley is handed over by value, so a phase change that swaps _currentSummonProjectile
    // leaves the one under way as it was. The hanging is not awaited: the charge runs beside it.
    _enemy3021Summon->StartSummonSpear(_currentSummonProjectile, delaySummonSpear, token).Forget();
    // The throw too: a chill that sets in meanwhile delays it, and without it no spear would ever land.
    co_await WhenAll({Delay(ChargeDuration(), token), WaitForClip(agent.As<Character>(), {}, token)});
    SetBoolAnimation("End_Attack", true);
    co_await WaitUntil([&] { return _enemy3021Summon->IsShotAllSpear(); }, token);
    co_await Delay(delayAfterThrow, token);
    SetBoolAnimation("End_Attack", false);
  }

  Task<> SummonChestUnit(CancelToken token) {
    _enemy3021Summon->SummonDashLazer(token);
    co_await Delay(delayBeforeSummon, token);
    co_await _enemy3021Summon->SummonChestUnits(chestUnitPositions, delayForWarning, delayNextSummon, token);
  }

  Task<> SetupSummonDecree(CancelToken token) {
    // Later decrees find the soldiers already called and go straight to the turns. The first one
    // takes the middle of the floor and waits while the "shoot" event runs SummonEnemyUnit.
    if (_isInitSummon) {
      SetBoolAnimation("End_Attack", true);
    } else {
      const Bounds& room = GetComponentInBranch<BoundHelper>(*brain)->GetBounds();
      characterActor->Teleport(Vec3(room.center.x, room.Min().y, 0));
      FacingTarget();
      characterActor->ActivateHitBox(false).Forget();
      // The wait has to outlast the summoning: if the list is still empty when it ends,
      // StartDecreeSequence finds nobody to pick and stops without a turn. A charge clip of 1.5
      // seconds and the default pose of 4 give 5.5 seconds.
      co_await Delay(ChargeDuration() + delayForPose, token);
      SetBoolAnimation("End_Attack", false);
    }
    co_await StartDecreeSequence(token);
  }

  Task<> SummonEnemyUnit() {
    if (_isInitSummon) co_return;
    const Vec3 here = characterActor->Position();
    const float ahead = characterActor->FacingSign();
    // Built aside and stored only when both soldiers stand, because a filled _summonEnemies is
    // what makes HandleTakeDamaged and HandleChangePhase treat the decree as begun.
    std::vector<Ref<BaseEnemy>> roster{agent.As<BaseEnemy>()};
    for (const auto& [key, distance] :
         {std::pair("1203_Summon", enemy1203Position), {"2106_Summon", enemy2106Position}}) {
      // Distances run along her facing: with a distance of 3 and a sign of -1, the soldier stands
      // at her x minus 3.
      const Vec3 place = here + Vec3(ahead * distance, 0, 0);
      PoolManager::Spawn(appearFx, {.position = place, .token = LifeToken()}).Forget();
      const Ref<BaseEnemy> soldier = co_await _enemy3021Summon->SummonEnemyUnit(key, place, false);
      if (!soldier) co_return;
      soldier->FacingTarget(_target->MidPosition());
      soldier->characterActor->ActivateHitBox(false).Forget();
      // Bound to this rental, so that a pooled soldier hired out again later does not report its
      // death to her.
      soldier->vitals->OnKilled.Subscribe(this, &AI3021SummonAction::HandleSummonKilled).Until(soldier->RentalToken());
      roster.push_back(soldier);
    }
    _summonEnemies = roster;
    SetBoolAnimation("End_Attack", true);
    _isInitSummon = true;
  }

  Task<> StartDecreeSequence(CancelToken token) {
    for (const Ref<BaseEnemy>& enemy : _summonEnemies) Disappear(*enemy);
    // Naming her as the previous one gives the first turn to a soldier. Nobody goes twice running:
    // with one soldier left alive and four turns, the order is soldier, she, soldier, she.
    Ref<BaseEnemy> previous = agent.As<BaseEnemy>();
    for (int turn = 1; turn <= totalTurn; ++turn) {
      std::vector<Ref<BaseEnemy>> eligible = _summonEnemies;
      std::erase_if(eligible, [&](const Ref<BaseEnemy>& enemy) { return enemy == previous || enemy->vitals->IsDead; });
      if (eligible.empty()) break;
      previous = Random::Pick(eligible);
      // Raised before the turn starts; raised after it, this could wipe out an end already
      // reported and leave the wait below hanging.
      SetDoingAbility(true);
      previous->characterActor->ActivateHitBox(true).Forget();
      // Her dash is awaited to its end and lowers the flag itself. A soldier is merely woken, and
      // the wait that follows covers its turn until the bus event or its death lowers the flag.
      previous == agent ? co_await ExecuteDash(token) : Wake(*previous);
      co_await WaitWhile([&] { return blackBoard->GetBool(GameWorldIds::IsDoingAbility); }, token);
      if (turn < totalTurn) co_await Delay(delayNextTurn, token);
      Disappear(*previous);
    }
    characterActor->ActivateHitBox(true).Forget();
  }

  void Disappear(BaseEnemy& enemy) const {
    constexpr Vec3 kOffField(-1000, 0, 0);
    if (enemy.vitals->IsDead) return;
    if (!enemy.IsOffField()) {
      PoolManager::Spawn(appearFx, {.position = enemy.characterActor->Position(), .token = LifeToken()}).Forget();
    }
    enemy.LeaveField(/*canBeHit=*/!enemy.IsMySelf(agent));  // her soldiers may die of a burn
    enemy.characterActor->Teleport(kOffField);
    enemy.brain->GetComponent<Fall>()->EnableGravity = false;
  }

  static void Wake(BaseEnemy& soldier) {
    if (const auto scripted = soldier.brain.As<EnemyBrainVer2>()) scripted->SetNewGroupAction(0);
    soldier.brain->SetEnabled(true);
  }

  /// Her own turn: she hangs over the hero, and falls.
  Task<> ExecuteDash(CancelToken token) {
    constexpr float kRest = 2.0f / 3;
    _fall->EnableGravity = false;
    // Her x is fixed here, from where the hero is now, and delayBeforeSlam then leaves him time to
    // step away. With the ground at 2 and distanceToGround at 15 she hangs at 17.
    const Vec3 above(_target->MidPosition().x, _enemy3021Dash->CalculateGroundPoint().y + distanceToGround, 0);
    characterActor->Teleport(above);
    agent.As<BaseEnemy>()->ReturnToField();
    _enemy3021Dash->SetupDamage(&Enemy3021Config::damageRoyalDecree);
    SetBoolAnimation("Attack", true);
    co_await Delay(delayBeforeSlam, token);
    co_await _enemy3021Dash->ProcessDash(slamDuration, _enemy3021Dash->CalculateGroundPoint(), token);
    SetBoolAnimation("Attack", false);
    SetBoolAnimation("End_Attack", false);
    // Both animation flags are already down, so a dash that returns after a cancel stops here with
    // no landing effect and without leaving them raised.
    token.ThrowIfCancelled();
    _enemy3021Summon->ShowLanding();
    co_await Delay(kRest, token);
    SetBoolAnimation("End_Attack", true);
    co_await Delay(kRest, token);
    SetDoingAbility(false);
    SetBoolAnimation("End_Attack", false);
  }

  /// Between two decrees too: what she loses there counts at the end of the next.
  void HandleTakeDamaged() {
    // Nothing counts before the soldiers are on the list. Health lost earlier does not start the
    // change by itself, but the next hit after that does if it finds her at 50% or less.
    if (!_summonEnemies.empty() && agent->Vitals()->GetHealthPercent() <= 0.5f) _isChangePhase = true;
  }

  void HandleSummonKilled() {
    SetDoingAbility(false);  // it may have had no time to begin its turn
    const auto lives = [&](const Ref<BaseEnemy>& enemy) { return enemy != agent && !enemy->vitals->IsDead; };
    if (std::ranges::any_of(_summonEnemies, lives)) return;
    _isChangePhase = true;
    TokenHandler().CancelTaskPending();
  }

  /// Each of her summonings hears of it.
  void HandleChangePhase() {
    _currentSummonProjectile = summonProjectilePhase2;
    // A cancelled StartDecreeSequence does not reach its last line, which would have turned the
    // hit box back on.
    characterActor->ActivateHitBox(true).Forget();
    if (_summonEnemies.empty()) return;
    _enemy3021Summon->DespawnAll();
    _summonEnemies.clear();
    _isChangePhase = false;
    // Tied to her life and not to the move, since the move may be over before the delay is.
    CallAfter(delayForSkin, LifeToken(), [this] {
      ChangeSkin(skinPhase2);
      PoolManager::Spawn(changeFx, {.position = agent->MidPosition(), .token = LifeToken()}).Forget();
    });
  }

  void ChangeSkin(const std::string& skin) const {
    if (const auto skeleton = GetComponentInBranch<SkeletonHelper>(*brain)) skeleton->ChangeSkin(skin);
  }

  void SetDoingAbility(bool doing) const { blackBoard->SetBool(GameWorldIds::IsDoingAbility, doing); }
  float ChargeDuration() const { return agent.As<Character>()->GetAnimationDuration(chargeAnimation); }

  ESkillType skillType = ESkillType::RoyalSpear;
  AnimationType chargeAnimation = AnimationType::attack_1;
  // The decree.
  std::string skinPhase1;
  std::string skinPhase2;
  float delayForSkin = 0;  // after the second phase has begun
  AssetRef changeFx;
  AssetRef appearFx;  // also where they leave
  int totalTurn = 4;
  float enemy1203Position = 0;  // ahead of her
  float enemy2106Position = 0;
  float delayBeforeSlam = 2;
  float delayNextTurn = 3;
  float slamDuration = 0.4f;
  float distanceToGround = 15;
  float delayForPose = 4;
  // The spears.
  SummonProjectilePhase summonProjectilePhase1;
  SummonProjectilePhase summonProjectilePhase2;
  float delayAfterThrow = 0.67f;
  float delayBetweenSummon = 0.1f;  // from pair to pair, as they fly
  float delaySummonSpear = 0.1f;    // and as they come
  // The pieces.
  float delayBeforeSummon = 0;
  float delayNextSummon = 0.4f;
  float delayForWarning = 0.6f;
  std::vector<float> chestUnitPositions;  // behind her
  FIELDS(AI3021SummonAction, skillType, chargeAnimation, skinPhase1, skinPhase2, delayForSkin, changeFx, appearFx,
         totalTurn, enemy1203Position, enemy2106Position, delayBeforeSlam, delayNextTurn, slamDuration,
         distanceToGround, delayForPose, summonProjectilePhase1, summonProjectilePhase2, delayAfterThrow,
         delayBetweenSummon, delaySummonSpear, delayBeforeSummon, delayNextSummon, delayForWarning, chestUnitPositions)

  Ref<EnemyBrainVer2> _enemyBrain;
  Ref<Enemy3021Summon> _enemy3021Summon;
  Ref<Enemy3021Dash> _enemy3021Dash;
  Ref<Fall> _fall;
  SummonProjectilePhase _currentSummonProjectile;
  std::vector<Ref<BaseEnemy>> _summonEnemies;  // she is the first
  // Set once both soldiers stand and cleared by OnInitialized alone, so later "shoot" events call
  // nobody.
  bool _isInitSummon = false;
  bool _isChangePhase = false;
};
REGISTER_TYPE(AI3021SummonAction)

class AI3021CompleteAction : public Component {};
REGISTER_COMPONENT(AI3021CompleteAction)
