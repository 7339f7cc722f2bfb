/*
 * Runs skills through a shared cycle of ready, playing, pause and cooldown, both for ordinary
 * actions and for boss components. `DoSkill` calls `Play`, which starts two independent tasks: one
 * waits for the animation and ends in `OnEndAnimation`, the other counts `_currentCooldown` down
 * and ends in `CooldowFinish`. They meet in `CanSkill`, which needs both the cooldown spent and
 * the playing flag down, and whose answer is copied to the blackboard at the turning points.
 * `Bind` has to run before any of this, since it finds the enemy and subscribes to its events. The
 * three-phase variant replaces only the animation wait.
 */
#include "ai/actions/skill_actions.h"

#include "ai/engine/black_board.h"
#include "ai/engine/targeting.h"
#include "combat/actors/base_enemy.h"
#include "movement/body/character_actor.h"
#include "platform/animation/animator.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_TYPE(BaseSkillMeleeAction)
REGISTER_TYPE(Skill3AnimAction)
REGISTER_COMPONENT(BaseSkillBossAction)
REGISTER_COMPONENT(SkillBoss3AnimAction)

namespace {

// From a spawn until the blackboard says that the skill is ready.
constexpr float kActionReadyDelay = 0.2f;
constexpr float kBossReadyDelay = 1;

void SetFlag(const CharacterActor& actor, AnimatorId parameter, bool value) {
  if (const Ref<Animator> animator = actor.GetAnimator()) animator->SetBool(parameter, value);
}

}  // namespace

template <class Host>
void SkillTimeline<Host>::Bind() {
  character = this->characterActor->template GetComponent<BaseEnemy>();
  SubscribeOnce(character->skeletonAnimation->figure.event, this, &SkillTimeline::AnimationStateOnEvent);
  SubscribeOnce(character->vitals->OnKilled, this, &SkillTimeline::OnCharacterKilled);
  SubscribeOnce(character->OnGetHurt, this, &SkillTimeline::OnGetHurt);
  SetIsPlayingSkill(false);
  // A skill cut off before `SetAnimation(false)` leaves this raised on the enemy, so a new life
  // has to lower it.
  character->IgnoreGetHurtCancelSkill = false;
  _currentCooldown = 0;
}

template <class Host>
void SkillTimeline<Host>::Play() {
  SetIsPlayingSkill(true);
  SetAnimation(true);
  WaitEndAnimation().Forget();
  // The cooldown is still the old one here; it is the playing flag set above that makes the skill
  // read as not ready.
  UpdateCanUseSkillBlackBoard();
  _currentCooldown = _cooldownConfig;
  OnCoolDown().Forget();
}

template <class Host>
Task<> SkillTimeline<Host>::WaitInstead(CancelSource& source, float seconds) {
  return DelayOnActor(this->characterActor, seconds, source.Renew() | this->RentalToken());
}

template <class Host>
Task<> SkillTimeline<Host>::WaitEndAnimation() {
  co_await WaitInstead(_endAnimationCancel, _timeAnimation);
  co_await OnEndAnimation();
}

template <class Host>
Task<> SkillTimeline<Host>::OnCoolDown() {
  // Renewing the source stops an earlier count, as two loops on the same field would drain it at
  // double speed. A cooldown of 5 with steps of 0.02 takes about 250 frames; one of 0 skips the
  // loop and finishes at once.
  for (const CancelToken token = _cooldownAttackCancel.Renew() | this->RentalToken(); _currentCooldown > 0;) {
    _currentCooldown -= CooldownStep();
    co_await NextFrame(token);
  }
  CooldowFinish();
}

template <class Host>
void SkillTimeline<Host>::SetAnimation(bool play) {
  if (!character) return;
  // The two parameters are kept opposite, so the graph can wait on either. The protection from
  // hits below lasts just as long as the first one is raised.
  SetFlag(*this->characterActor, attackParameter, play);
  SetFlag(*this->characterActor, endAttackParameter, !play);
  character->IgnoreGetHurtCancelSkill = IgnoreGetHurtCancelSkill && play;
}

template <class Host>
void SkillTimeline<Host>::UpdateCanUseSkillBlackBoard() {
  constexpr std::array kKeys{GameWorldIds::CanUseSkill0, GameWorldIds::CanUseSkill1, GameWorldIds::CanUseSkill2};
  // Any other id has no key: a skill with id 3 would play and report itself as playing, but never
  // as ready.
  if (skillId >= 0 && skillId < std::ssize(kKeys)) this->blackBoard->SetBool(kKeys[skillId], CanSkill());
}

template <class Host>
void SkillTimeline<Host>::SetIsPlayingSkill(bool playing) {
  IsPlayingAnimationSkill = playing;
  // -1 means none, because 0 is a skill's id.
  this->blackBoard->SetInt(GameWorldIds::PlayingSkill, playing ? skillId : -1);
}

template <class Host>
void SkillTimeline<Host>::DetectTarget() {
  Targeting::Detect(target, hasTarget, *this->blackBoard, gameObjectKeyName);
}

template <class Host>
void SkillTimeline<Host>::FacingTarget() {
  // The call that finds the target does not turn yet; that takes another call.
  if (!faceTarget || !target) return DetectTarget();
  this->characterActor->FacingTarget(target->GetTransform().Position());
}

// The member templates are defined in this source file, so a further host needs its own line here
// and an `extern` one in the header, or it will not link.
template class SkillTimeline<BlackboardActionBase>;
template class SkillTimeline<BossSkillHost>;

void BaseSkillMeleeAction::Initialize(Brain& owner) {
  SkillTimeline::Initialize(owner);
  Bind();
  _timeAnimation = character->GetAnimationDuration(_animationType);
  DelayInit().Forget();
}

Task<> BaseSkillMeleeAction::DelayInit() {
  co_await Delay(kActionReadyDelay, RentalToken());
  UpdateCanUseSkillBlackBoard();
}

float BaseSkillMeleeAction::CooldownStep() const { return characterActor->DeltaTime(); }

void BaseSkillMeleeAction::OnFixedUpdate() {
  DetectTarget();
  if (!CanSkill() || !target) return;
  // Height is ignored. With a range of 100, an enemy at x 160 plays against a target at x 250,
  // being 90 away.
  if (std::abs(target->GetTransform().Position().x - characterActor->Position().x) <= rangeSkill) DoSkill();
}

void BaseSkillMeleeAction::DoSkill() {
  // The cooldown is not checked here but by the caller, so a direct call plays the skill even
  // while it is cooling down.
  if (IsPlayingAnimationSkill) return;
  DetectTarget();
  _canEndAnimation = true;
  SetPriorityLevel(PriorityLevel::Medium);
  Play();
}

Task<> BaseSkillMeleeAction::OnEndAnimation() {
  if (!IsPlayingAnimationSkill) co_return;
  SetIsPlayingSkill(false);
  // Lowers the parameters once per play, and not at all after `OnFinish`, when the animator may
  // already serve another action.
  if (std::exchange(_canEndAnimation, false)) SetAnimation(false);
  co_await DelayOnActor(characterActor, TimeIdleEndSkill, RentalToken());
  // A short cooldown lets it start again within the pause.
  if (!IsPlayingAnimationSkill) SetPriorityLevel(PriorityLevel::Low);
}

void BaseSkillMeleeAction::CooldowFinish() {
  // The flag must fall before the base reports readiness, or `CanSkill` would still say no. With a
  // clip of 2 and a cooldown of 5 it fell long ago; with a cooldown of 1 this is what ends the
  // play, and the wait is cancelled below.
  SetIsPlayingSkill(false);
  SkillTimeline::CooldowFinish();
  _endAnimationCancel.Cancel();
}

void BaseSkillMeleeAction::OnGetHurt() {
  SkillTimeline::OnGetHurt();
  // The earlier count may have run out already, and then nothing would bring the refilled cooldown
  // down again.
  OnCoolDown().Forget();
}

void BaseSkillMeleeAction::OnCharacterKilled(const Damage&) {
  _endAnimationCancel.Cancel();
  // The cancelled wait no longer reaches `OnEndAnimation`, which would have lowered this.
  SetPriorityLevel(PriorityLevel::Low);
  _currentCooldown = 0;
}

void BaseSkillMeleeAction::AnimationStateOnEvent(TrackEntry&, const AnimationEvent& event) {
  if (event.name == AnimationNameExtension::GetString(_animationType)) OnTriggetEvent(event);
}

void BaseSkillMeleeAction::OnFinish() {
  SkillTimeline::OnFinish();
  _canEndAnimation = false;
}

void BaseSkillBossAction::Initialize(Ref<BlackBoard> board, Ref<CharacterActor> actor) {
  blackBoard = std::move(board);
  characterActor = std::move(actor);
  Bind();
  DelayInit().Forget();
}

Task<> BaseSkillBossAction::DelayInit() {
  co_await DelayOnActor(characterActor, kBossReadyDelay, RentalToken());
  UpdateCanUseSkillBlackBoard();
}

// The boss's waits follow the actor's clock but his cooldown does not, so the two drift apart when
// the actor's time runs at another rate.
float BaseSkillBossAction::CooldownStep() const { return Clock::DeltaTime(); }

float BaseSkillBossAction::GetTotalTimeAnimation() const {
  return character->GetAnimationDuration(_animationType, true);
}

void BaseSkillBossAction::OnEnable() {
  IsPlayingAnimationSkill = false;
  _canEndAnimation = true;
}

void BaseSkillBossAction::OnFinish() { IsPlayingAnimationSkill = _canEndAnimation = false; }

void BaseSkillBossAction::DoSkill() {
  // Before the graph is given: that would start the clip over without its parameters.
  if (IsPlayingAnimationSkill) return;
  _timeAnimation = GetTotalTimeAnimation();
  if (runtimeAnimatorController) characterActor->GetAnimator()->SetController(runtimeAnimatorController);
  // Searching first lets the turn happen in this same call, since `FacingTarget` without a target
  // only searches.
  DetectTarget();
  FacingTarget();
  _canEndAnimation = true;
  BeforeWaitEndAnimation();
  Play();
  OnChangePriority(skillId, static_cast<int>(PriorityLevel::Medium));
}

Task<> BaseSkillBossAction::OnEndAnimation() {
  if (!IsPlayingAnimationSkill) co_return;
  if (std::exchange(_canEndAnimation, false)) SetAnimation(false);
  // The skill still counts as playing during the pause, so `DoSkill` refuses. With a clip of 2, a
  // pause of 0.5 and a cooldown of 2, it is found busy at 2 and reported ready at 2.5.
  co_await DelayOnActor(characterActor, TimeIdleEndSkill, RentalToken());
  SetIsPlayingSkill(false);
  // A cooldown that ended while it played found it busy, and nothing else would say that it is ready.
  UpdateCanUseSkillBlackBoard();
  OnChangePriority(skillId, static_cast<int>(PriorityLevel::Low));
}

void BaseSkillBossAction::OnCharacterKilled(const Damage&) {
  SetIsPlayingSkill(false);
  _endAnimationCancel.Cancel();
}

template <class Skill>
void ThreePhaseSkill<Skill>::MeasurePhases() {
  _timeAnim0 = this->character->GetAnimationDuration(this->_animationType);
  _timeAnim2 = this->character->GetAnimationDuration(_animationType2);
  // With clips of 1 and 2 around a hold of 3 this gives 6: the hold begins at 1 and the last clip
  // at 4.
  this->_timeAnimation = _timeAnim0 + timeAnim1 + _timeAnim2;
}

template <class Skill>
Task<> ThreePhaseSkill<Skill>::WaitEndAnimation() {
  // Still raised from the last play, it would be seen during the first clip.
  SetFlag(*this->characterActor, attack2Parameter, false);
  co_await this->WaitInstead(phaseCancel, _timeAnim0);
  // The hook may cut to the last phase, which then cancels this token.
  const CancelToken hold = phaseCancel.Renew() | this->RentalToken();
  OnEndAnimation0();
  co_await DelayOnActor(this->characterActor, timeAnim1, hold);
  co_await PlayLastPhase();
}

template <class Skill>
Task<> ThreePhaseSkill<Skill>::PlayLastPhase() {
  SetFlag(*this->characterActor, attack2Parameter, true);
  OnEndAnimation1();
  // Renewing `phaseCancel` also stops the wait that a forced cut interrupts, so `WaitEndAnimation`
  // does not play the last phase a second time.
  co_await this->WaitInstead(phaseCancel, _timeAnim2);
  co_await this->OnEndAnimation();
}

template <class Skill>
void ThreePhaseSkill<Skill>::ForcePlayAnimation2() {
  if (this->IsPlayingAnimationSkill) PlayLastPhase().Forget();
}

template <class Skill>
void ThreePhaseSkill<Skill>::OnCharacterKilled(const Damage& damage) {
  Skill::OnCharacterKilled(damage);
  // The base cancels `_endAnimationCancel`, but the waits of this variant hang on `phaseCancel`.
  phaseCancel.Cancel();
}

template <class Skill>
void ThreePhaseSkill<Skill>::OnFinish() {
  Skill::OnFinish();
  phaseCancel.Cancel();
}

template class ThreePhaseSkill<BaseSkillMeleeAction>;
template class ThreePhaseSkill<BaseSkillBossAction>;

void Skill3AnimAction::Initialize(Brain& owner) {
  ThreePhaseSkill::Initialize(owner);
  // Needs the `character` that `Bind` found during the base call, and replaces the single clip's
  // length stored there.
  MeasurePhases();
}

void SkillBoss3AnimAction::Initialize(Ref<BlackBoard> board, Ref<CharacterActor> actor) {
  ThreePhaseSkill::Initialize(std::move(board), std::move(actor));
  MeasurePhases();
}
