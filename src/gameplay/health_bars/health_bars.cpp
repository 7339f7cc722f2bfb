/*
 * Keeps the bars over a character in step with its health and shield. The base subscribes to the
 * agent's events at the start and turns each into a share from 0 to 1 for the sliders. The enemy's
 * bar adds when to appear, the hero's which sprite to wear. `OnStart` uses the agent without a
 * test, so it must be set or found in `OnBind` before.
 */
#include "gameplay/health_bars/health_bars.h"

#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "gameplay/health_bars/sprite_renderer_slider.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(EnemyHealthBar)
REGISTER_COMPONENT(HeroHealthBar)

namespace {

// 30 of 120 gives 0.25; a maximum of 0 gives an empty bar instead of a division by zero.
float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }

}  // namespace

void BaseHealthBar::OnBind() {
  // Searched for only if none was assigned, and found even while the character is inactive.
  if (!agent) agent = GetComponentInParent<Character>(Inactive::Include);
}

void BaseHealthBar::OnStart() {
  agent->vitals->OnHealthChanged.Subscribe(this, &BaseHealthBar::HandleOnHealthChanged);
  agent->vitals->OnVirtualHealthChanged.Subscribe(this, &BaseHealthBar::HandleOnVirtualHealthChanged);
  agent->attributes->OnAttributeChanged.Subscribe(this, &BaseHealthBar::OnChangeAttribute);
  agent->vitals->OnHitPublished.Subscribe(this, &BaseHealthBar::On);
  // An enemy may have been given its shield as it spawned.
  HandleOnVirtualHealthChanged();
}

void BaseHealthBar::OnEnable() {
  // A pooled enemy's bar starts afresh, so that its first hit is a change whatever it leaves.
  healthBar->CurrentValue.Set(1);
  healthBar->SetValue(1, true);
  virtualHealthBar->SetValue(1, true);
}

// Set again each late frame, so the bar does not turn with its character.
void BaseHealthBar::OnLateFrame() { GetTransform().SetRotation({1, 0, 0, 0}); }

// Despite the name, true shows the bar and false hides it.
void BaseHealthBar::HideHealthbar(bool active) {
  if (allObjectHealth) allObjectHealth->SetActive(active);
}

void BaseHealthBar::ShowHealth() {
  healthBar->CurrentValue.Set(Share(agent->vitals->GetHealth(), agent->attributes->GetMaxHealth()));
}

void BaseHealthBar::HandleOnHealthChanged() {
  ShowHealth();
  HandleOnVirtualHealthChanged();
}

void BaseHealthBar::HandleOnVirtualHealthChanged() {
  const AgentVitals& vitals = *agent->vitals;
  // The shield's bar is there only while some shield is left.
  virtualHealthBar->Owner().SetActive(vitals.VirtualHealth > 0);
  virtualHealthBar->CurrentValue.Set(Share(vitals.VirtualHealth, vitals.MaxVirtualHealth));
}

void BaseHealthBar::OnChangeAttribute(AttributeType type) {
  // The share moves although health does not: 50 of 100 is 0.5, but 50 of 200 is 0.25.
  if (type == AttributeType::HealthMax) ShowHealth();
}

void BaseHealthBar::On(const Damage& damage) {
  // A hit that does nothing must not bring up an enemy's hidden bar.
  if (damage.Value == 0) return;
  ShowHealth();
  OnDamage(damage.Target);
}

void EnemyHealthBar::OnEnable() {
  BaseHealthBar::OnEnable();
  SetActiveAllObject(showOnEnable);
}

// A hit that leaves some health reveals the bar, and the killing one hides it.
void EnemyHealthBar::OnDamage(const Ref<IAgent>& target) { SetActiveAllObject(target->Vitals()->GetHealth() > 0); }

void HeroHealthBar::OnStart() {
  BaseHealthBar::OnStart();
  agent->vitals->OnHealed.Subscribe(this, &HeroHealthBar::Heal);
  // Enabling set the bar to full, so the hero's real share is put in at once.
  ShowHealth();
}

void HeroHealthBar::OnEnable() {
  BaseHealthBar::OnEnable();
  // Each enabling restores the ally's look, so `SetOpponentHealthBar` has to be called after it.
  mainHealthSpriteRenderer->sprite = allyHealthSprite;
}

void HeroHealthBar::SetOpponentHealthBar() { mainHealthSpriteRenderer->sprite = enemyHealthSprite; }

// Unlike the base, this also refreshes on a hit of 0 and does not go on to `OnDamage`.
void HeroHealthBar::On(const Damage&) { ShowHealth(); }
