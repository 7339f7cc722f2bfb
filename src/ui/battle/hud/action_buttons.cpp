/*
 * Drives the skill button and the dash gauge of the battle screen. Rage arrives by message, and
 * fills the button, lights it when full and may start the tutorial arrow. A press asks the hero to
 * cast and then blocks further presses for a short pause, which full rage cuts short. The dash
 * gauge binds itself to a hero as soon as one exists and then follows the cooldown events of his
 * dash.
 */
#include "ui/battle/hud/action_buttons.h"

#include "combat/actors/hero.h"
#include "combat/skills/active_skill_manager.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "domain/messages/combat_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/tutorial_record.h"
#include "foundation/logging/debug.h"
#include "movement/states/dash.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/ui/image.h"
#include "ui/battle/current_battle.h"
#include "ui/battle/flourish.h"
#include "ui/framework/icons/sprites.h"

REGISTER_COMPONENT(ActiveSkillButton)
REGISTER_COMPONENT(DashButtonController)

void ActiveSkillButton::OnCreate() {
  actions = InputActionSet::Load("input/CharacterActions");
  _activeSkillAction = actions->FindAction(activeSkillAction);
  // Fails at creation, since the enabling and disabling below use the action without a check.
  if (!_activeSkillAction) throw std::runtime_error("There is no input action " + activeSkillAction);
  inactiveButtonPropertyId = Material::PropertyId(inactiveButtonProperty);
  activeButtonPropertyId = Material::PropertyId(activeButtonProperty);
}

void ActiveSkillButton::OnEnable() {
  // Subscribed anew at each enabling and dropped at disabling, so presses are not handled twice.
  _activeSkillAction->pressed.Subscribe(this, &ActiveSkillButton::OnActionPerformed).Until(DisableToken());
  _activeSkillAction->Enable();
}

void ActiveSkillButton::OnDisable() { _activeSkillAction->Disable(); }

void ActiveSkillButton::OnStart() {
  Bus::Subscribe<HeroRageChanged>(this, &ActiveSkillButton::OnHeroRageChanged);
  Refresh().Forget();
}

Task<> ActiveSkillButton::Refresh() {
  const int heroId = PlayerData::Manager().HeroRoammingData->HeroSelected;
  const std::string iconSkill = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(heroId).iconSkill;
  hasSkillActive = !iconSkill.empty();
  goSkill->SetActive(hasSkillActive);
  if (!hasSkillActive) co_return;
  const Sprite sprite = co_await Utils::GetSpriteAtlasHero(iconSkill).WithCancellation(DestroyToken());
  icon->sprite = sprite;
  UpdateCooldown();
}

void ActiveSkillButton::UpdateCooldown() {
  // The cast keeps the fraction: 30 of 120 rage fills a quarter. A requirement of zero, as before
  // the first message, gives an empty gauge instead of a division by zero.
  cooldown->fillAmount = _rageRequired > 0 ? static_cast<float>(_currentRage) / _rageRequired : 0;
  activeSkillFx->SetActive(IsFull());
  ChangeUIState(IsFull());
}

void ActiveSkillButton::ChangeUIState(bool isEnabled) {
  icon->material.SetFloat(inactiveButtonPropertyId, isEnabled ? 0 : 1);
  icon->material.SetFloat(activeButtonPropertyId, isEnabled ? 1 : 0);
}

void ActiveSkillButton::OnHeroRageChanged(const HeroRageChanged& message) {
  _currentRage = message.Rage;
  _rageRequired = message.RageRequired;
  UpdateCooldown();
  // Ends a running pause, so that a press refused just before does not hold back a skill that is
  // now ready.
  if (IsFull()) ResetCoolDown();
  CheckForTutorial(IsFull()).Forget();
}

void ActiveSkillButton::OnActionPerformed() {
  // A time scale of zero means the game is frozen, and the skill must not start behind a popup.
  if (_isCooldownActive || Clock::TimeScale() == 0) return;
  ActiveSkill();
  StartCooldown().Forget();
}

void ActiveSkillButton::ActiveSkill() {
  const bool isFree = GameSetup::IsInstanceValid() && GameSetup::Instance()->IsTestSkillActive;
  // The test switch lifts only the rage condition; the hero can still refuse the cast.
  if (!isFree && (_currentRage == 0 || !IsFull())) return;
  const Ref<Hero> hero = CurrentBattle::GetHero();
  if (!hero || !hero->activeSkillManager->RequestCast()) return;
  RestartEffect(*activeSkillFx2);
  UpdateCooldown();
  DisableTutorial();
}

Task<> ActiveSkillButton::StartCooldown() {
  _isCooldownActive = true;
  _activeSkillAction->Disable();
  // WasCancelled turns the cancellation into a result, so the lines below run and release the
  // button when the pause is cut short too.
  co_await Delay(cooldownDuration, _cancelCooldownToken.Renew() | DestroyToken()).WasCancelled();
  _isCooldownActive = false;
  // A button disabled during the pause must not switch its action on; OnEnable does that later.
  if (IsActiveAndEnabled()) _activeSkillAction->Enable();
}

Task<> ActiveSkillButton::CheckForTutorial(bool full) {
  auto& lessons = PlayerData::Manager().TutorialData;
  if (!full || !hasSkillActive || lessons->IsCompleted(TutorialKeys::active_skill_tut) || _tutorialArrow) co_return;
  // Saved before the arrow appears, so the lesson is not repeated if the game ends while it is
  // showing.
  lessons->MarkAsCompleted(TutorialKeys::active_skill_tut);
  lessons.Save();
  _tutorialArrow = Instantiate("SkillButtonArrowTut", GetTransform());
  co_await Delay(tutorialDuration, DestroyToken());
  DisableTutorial();
}

void ActiveSkillButton::DisableTutorial() {
  // Reached both when the skill is used and when the time runs out, so the arrow may be gone
  // already.
  if (_tutorialArrow) _tutorialArrow->Destroy();
}

// The screen outlasts a tutorial that starts again, so it keeps looking for the next hero.
void DashButtonController::OnFrame() {
  const Ref<Hero> hero = boundHero ? nullptr : CurrentBattle::GetHero();
  if (!hero) return;
  // Bound before the dash is checked, so a hero without one is logged once and not every frame.
  boundHero = hero;
  dashState = hero->dash;
  if (!dashState) return Debug::LogError("Dash state is null");
  dashState->Cooldown.Subscribe(this, &DashButtonController::OnCooldownChanged);
}

void DashButtonController::OnCooldownChanged(float cooldown) {
  // With a minimum of 2 seconds and 0.5 left, the gauge is at 0.75.
  highlightImage->fillAmount = cooldown <= 0 ? 1 : 1 - cooldown / dashState->minimumTimeBetweenDashes;
}
