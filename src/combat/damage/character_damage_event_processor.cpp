/*
 * Plays out what a hit does to the hero apart from his health, which is not touched here. `On`
 * sifts the messages: his own hits, those he is immune to, dodges and empty ones go no further,
 * and a dead hero is sent to `Death`. The rest go through `ApplyKnockBack` and
 * `ApplyInvulnerable`, then to the cry, the rumble and the number. The push may change the body's
 * velocity mode, and the end of the immunity puts back what `OnStart` saved.
 */
#include "combat/damage/character_damage_event_processor.h"

#include <cmath>

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/damage/damage_filters.h"
#include "combat/damage/formulas.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/sound/hit_sounds.h"
#include "combat/texts/damage_text_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "domain/player/player_data.h"
#include "domain/records/setting_record.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/dash.h"
#include "movement/states/helpless_states.h"
#include "platform/device/device.h"

REGISTER_COMPONENT(CharacterDamageEventProcessor)

namespace {

constexpr float kListenDelay = 0.05f;  // for the battle to set the hero's team
constexpr int kFilterOrder = 10;
constexpr float kHurtClipSeconds = 0.2f;
constexpr int kHurtFadeMilliseconds = 150;
constexpr int kDashFadeMilliseconds = 250;
constexpr float kCryInDuel = 0.3f;
constexpr float kFaintCry = 0.1f;

const char* NumberTemplate(const Ref<Character>& agent) {
  // What the arena's opponent takes is good news.
  if (agent->vitals->TeamId() != Formulas::ALLY_TEAM_ID) return DamageTextManager::kDamageText;
  const Ref<Hero> hero = agent.As<Hero>();
  return hero && hero->GetHeroDataConfiguration().Record ? "damage_text_duel" : "damage_text_taken";
}

/// In a duel blows rain on both, so they cry more softly there: the player's own hero at blows, and hardly audibly the
/// rival, who sounds as an enemy does, and whoever suffers a status's ticks.
void PlayHurt(const Ref<Hero>& hero, const Damage& message) {
  const HeroDataConfiguration& setup = hero->GetHeroDataConfiguration();
  if (!setup.Record) return SoundFXWrapper::PlaySFXHeroHurt(setup.HeroId);
  const bool isOwn = hero->vitals->TeamId() == Formulas::ALLY_TEAM_ID;
  if (!isOwn && !message.IsDOT) SoundFXWrapper::PlaySFXEnemyHit(message);
  SoundFXWrapper::PlaySFXHeroHurt(setup.HeroId, isOwn && !message.IsDOT ? kCryInDuel : kFaintCry);
}

}  // namespace

void CharacterDamageEventProcessor::OnBind() {
  using ComponentUtilities::GetComponentInBranch;
  if (!agent) agent = GetComponentInBranch<Character>(*this);
  if (!characterStateController) {
    characterStateController = GetComponentInBranch<Character, CharacterStateController>(*this);
  }
  if (!propertyModifier) propertyModifier = GetComponentInBranch<Character, MaterialPropertyModifier>(*this);
  if (!dash) dash = GetComponentInBranch<Character, Dash>(*this);
}

void CharacterDamageEventProcessor::OnStart() {
  // The team is read inside the callback, when it has been set. The destroy token keeps the
  // callback from running on a component that is gone.
  CallAfter(kListenDelay, DestroyToken(), [this] {
    Bus::Subscribe<Damage>(this, &CharacterDamageEventProcessor::Handle,
                           {HeroTeamIdDamageMessageFilter(agent->vitals->TeamId(), kFilterOrder)});
  });
  // Saved before a push can change it, for `ApplyInvulnerable` to put back.
  initUnstableSimulationVelocity = agent->characterActor->unstablePostSimulationVelocity;
  if (dash) dash->OnDashStart.Subscribe(this, &CharacterDamageEventProcessor::OnDashStart);
}

void CharacterDamageEventProcessor::On(const Damage& message) {
  if (agent->IsMySelf(message.Source)) return;
  // Asked before the immunity, or a fatal hit on a hero who is still immune would not bring on
  // `Death`.
  if (agent->vitals->IsDead) return characterStateController->EnqueueTransition<Death>();
  if (agent->vitals->takeNoDamage || characterStateController->CurrentState.Is<GetHurtState>()) return;
  // Before the test for zero, so that a dodge that carries no damage still shows its text.
  if (message.IsDodge) return ShowDodge().Forget();
  if (message.Value == 0) return;

  if (!message.IsDOT) {  // A status neither pushes nor protects him.
    // A blocked hit leaves him standing but still earns him the moment of immunity.
    if (message.CanGetHurt && !message.BlockDamage) ApplyKnockBack(message);
    ApplyInvulnerable(message);
  }
  ApplyHaptic(message);
  if (isShowDamageText && message.Value > 0) ShowNumber(message).Forget();
}

void CharacterDamageEventProcessor::ApplyKnockBack(const Damage& message) {
  if (skipGetHurt) return;
  // A hit without a source still puts him in the hurt state; there is just nothing to push him.
  characterStateController->ForceState<GetHurtState>();
  if (!message.Source) return;

  CharacterActor& body = *agent->characterActor;
  const Ref<Character> attacker = message.Source.As<Character>();
  // An agent that is no character is a trap. In the air its push must outlast the physics step.
  if (!attacker && !body.IsGrounded()) {
    body.unstablePostSimulationVelocity = CharacterVelocityMode::UsePostSimulationVelocity;
  }
  // An attacker throws him upwards and along its own facing, a trap backwards from his. How hard
  // depends on the source's attribute, not on the damage.
  const Vec3 direction = attacker ? attacker->characterActor->Forward() + body.Up() : -body.Forward();
  body.GetRigidbodyComponent().AddForce(direction *
                                        message.Source->Attributes()->Get(AttributeType::CauseKnockbackForce));
}

void CharacterDamageEventProcessor::ApplyInvulnerable(const Damage& message) {
  if (skipInvulnerable) return;
  // Subscribers run first, so a change they make to `invulnerabilityTime` still counts for this
  // hit.
  OnBeforeInvulnerable(message);
  if (const auto shield = FindAbility<HolyShield73Ability>(agent)) {
    FXWrapper::ShowFXHolyShield73(agent, invulnerabilityTime);
    propertyModifier->ToggleHeroBoon73(invulnerabilityTime).Forget();
    invulnerabilityTime = shield->InvulnerabilityDurationIncrease;
  }
  // The body never uses `immune`: the capture itself holds the immunity while the callback waits,
  // and lets go once the callback has run or is dropped. The velocity mode therefore comes back as
  // the immunity ends.
  CallAfter(invulnerabilityTime, DestroyToken(), [this, immune = agent->vitals->takeNoDamage.Begin()] {
    agent->characterActor->unstablePostSimulationVelocity = initUnstableSimulationVelocity;
  });
  propertyModifier->ToggleHeroImmortal(kHurtFadeMilliseconds).Forget();
  propertyModifier->BlinkHeroImmortal(kHurtClipSeconds, invulnerabilityTime).Forget();
}

void CharacterDamageEventProcessor::ApplyHaptic(const Damage& message) {
  // The cry does not depend on the haptics setting, which is looked at only afterwards for the
  // rumble.
  if (const Ref<Hero> hero = agent.As<Hero>()) PlayHurt(hero, message);
  const Ref<BaseEnemy> enemy = message.Source.As<BaseEnemy>();
  if (!enemy || PlayerData::Manager().SettingRoammingData->haptics == 0) return;
  if (enemy->enemyType == EnemyType::Normal) Device::PlayHaptic(HapticImpact::Light);
  if (enemy->enemyType == EnemyType::Elite) Device::PlayHaptic(HapticImpact::Medium);
  if (enemy->enemyType == EnemyType::Boss) Device::PlayHaptic(HapticImpact::Heavy);
}

void CharacterDamageEventProcessor::OnDashStart() {
  // Only the look changes here; this handler grants no immunity.
  propertyModifier->ToggleHeroImmortal(kDashFadeMilliseconds).Forget();
}

Task<> CharacterDamageEventProcessor::ShowNumber(Damage message) {
  // The spot is fixed before the wait, so the number appears where he was hit even if he has moved
  // on. The message is a copy because a reference might not outlive the suspension.
  const Vec2 top(agent->characterActor->Top());
  const auto text = co_await DamageTextManager::Spawn<DamageFloatingText>(NumberTemplate(agent), DestroyToken());
  // The fraction is cut off, not rounded: 12.9 shows as 12.
  text->Apply(std::trunc(message.Value), top, message.CanCirt, static_cast<int>(message.Element), message.IsDOT);
}

Task<> CharacterDamageEventProcessor::ShowDodge() {
  const Vec2 top(agent->characterActor->Top());
  (co_await DamageTextManager::Spawn(DestroyToken()))->ApplyDodge(top);
}
