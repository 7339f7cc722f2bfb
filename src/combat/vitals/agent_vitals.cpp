/*
 * Applies hits, healing, energy and experience to an agent's live values and tells listeners.
 * TakeDamage runs a hit through the formulas, while Damage takes its amount as it comes; both
 * lower health through AddHealth and pass the record to Announce, which calls Die once health is
 * gone. The maxima are read from Attributes, so OnCreate disables the component without them.
 * Revive opens the next life.
 */
#include "combat/vitals/agent_vitals.h"

#include <cmath>

#include "combat/attributes/agent_attributes.h"
#include "combat/attributes/attribute_formulas.h"
#include "combat/vitals/strike_node_data.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(AgentVitals)

namespace {

constexpr float kLargestShield = 1e8f;

struct LifeIds {
  int m_globalLifeIdIndex = 0;
};

// The sum comes in as a double because an int could overflow: 2,000,000,000 + 1,000,000,000
// against a stat of 100 gives 100. A negative sum gives 0.
int ClampToStat(double value, float stat) { return Math::ToInt(Math::Clamp(value, 0, stat)); }

void Publish(const Damage& hit) {
  // The target first, so that it has shown this hit before a boon answers it with another.
  if (hit.Target) hit.Target->Vitals()->OnHitPublished(hit);
  Bus::Publish(hit);
}

}  // namespace

int AgentVitals::GetNextGlobalLifeId() { return ++Global<LifeIds>().m_globalLifeIdIndex; }

void AgentVitals::OnBind() {
  if (!Attributes) Attributes = GetComponent<AgentAttributes>();
}

void AgentVitals::OnCreate() {
  if (!Attributes) Attributes = GetComponent<AgentAttributes>();
  if (!Attributes) {
    Log::Error("Vitals must have Attributes to work!");
    SetEnabled(false);
    return;
  }
  Attributes->OnLevelChanged.Subscribe(this, &AgentVitals::HandleOnLevelUp);
  Attributes->OnAttributeChanged.Subscribe(this, &AgentVitals::ClampValues);
  m_lifeId = GetNextGlobalLifeId();
}

void AgentVitals::OnStart() {
  NetworkBehaviour::OnStart();
  // For the bars that were bound before the first frame.
  OnVitalsChanged();
  OnHealthChanged();
  OnEnergyChanged();
  OnExperienceChanged();
}

void AgentVitals::OnDestroy() {
  deadCancellationToken.Cancel();
  if (!Attributes) return;
  Attributes->OnLevelChanged.Clear();
  Attributes->OnAttributeChanged.Clear();
}

void AgentVitals::Initialize() {
  Health = GetHealthMax();
  Energy = MaxEnergy();
  Experience = 0;
  OnInitialized();
}

float AgentVitals::GetHealthMax() const { return Attributes->GetMaxHealth(); }

int AgentVitals::MaxEnergy() const { return Math::ToInt(Attributes->Get(AttributeType::EnergyMax)); }

const StrikeNodeData& AgentVitals::PointData() const { return StrikeNodeData::Default(); }

// Source is tested before use because traps have none. An agent's direct hit on itself counts as
// one from its own team, so it is ignored unless FriendlyFire is on.
bool AgentVitals::Ignores(const ::Damage& data) const {
  if (IsDead) return true;
  return !Global<CombatRules>().FriendlyFire && data.Source && data.Source->Vitals()->TeamId() == m_teamId;
}

CalculatedDamage AgentVitals::TakeDamage(::Damage data) {
  if (Ignores(data)) return {};
  const CalculatedDamage calculated =
      AttributeFormulas::CalulatedDamageOutput(data.Value, data.Source, data.Target, data.CanCirt);
  // An immune agent still goes through Announce, with 0, so listeners learn of the hit although
  // health stays as it is.
  const float applied = takeNoDamage ? 0 : calculated.damage;
  AddHealth(-applied);
  Announce(::Damage(applied, calculated.isCrit, calculated.isDodge, data));
  return calculated;
}

// Skips the team check and the formulas, so a tick is neither critical nor dodged. The amount is
// rounded up: a tick of 0.3 costs 1.
CalculatedDamage AgentVitals::Damage(::Damage damageInfo) {
  if (IsDead) return {};
  damageInfo.Value = takeNoDamage ? 0 : std::ceil(damageInfo.Value);
  damageInfo.CanCirt = false;
  damageInfo.IsDodge = false;
  AddHealth(-damageInfo.Value);
  Announce(damageInfo);
  return {.damage = damageInfo.Value};
}

void AgentVitals::Announce(const ::Damage& record) {
  // A killing blow is published by Die, when its listeners can see that the agent is dead.
  if (Health > 0) Publish(record);
  OnTakeDamaged(record);
  if (isServer) RpcApplyDamage(Health, record);
  if (Health <= 0) Die(record);
}

// The server has already raised these events in Announce. The health passed in only decides
// whether the death is replayed; Health is not written here.
void AgentVitals::RpcApplyDamage(float currentHealth, const ::Damage& dmg) {
  if (isServer) return;
  OnTakeDamaged(dmg);
  if (currentHealth <= 0) Die(dmg);
}

void AgentVitals::Die(const ::Damage& finalData) {
  // Die sets IsDead only on the server, so on a client this latch alone keeps a second killing hit
  // in the same frame from running the death again.
  if (onKilledTriggered) return;
  if (isServer) IsDead = true;
  onKilledTriggered = true;
  AllowDeathAfterThisFrame().Forget();
  deadCancellationToken.Cancel();
  OnKilled(finalData);
  Publish(finalData);
}

Task<> AgentVitals::AllowDeathAfterThisFrame() {
  co_await EndOfFrame();
  onKilledTriggered = false;
}

void AgentVitals::Revive() {
  IsDead = false;
  IsLockHealth = false;
  takeNoDamage.EndAll();
  // An agent that never died keeps its token: the work that holds it ends with the coming death.
  if (deadCancellationToken.IsCancelled()) deadCancellationToken = {};
  // The new id is set before the events below, so their listeners already see the new life.
  m_lifeId = GetNextGlobalLifeId();
  SetHealth(GetHealthMax());
  SetEnergy(MaxEnergy());
  OnVitalsChanged();
  OnRevived();
}

void AgentVitals::Heal(const ::Heal& data, bool silent) {
  if (IsDead) return;
  AddHealth(data.Value, silent);
  OnHealed(data);
}

void AgentVitals::Energize(int amount) {
  if (IsDead) return;
  AddEnergy(amount);
  OnEnergized(amount);
}

void AgentVitals::Learn(int xp, bool silent) {
  AddExperience(xp, silent).Forget();
  if (!silent) OnLearned(xp);
}

void AgentVitals::AddHealth(float value, bool silent) {
  if (value == 0 || IsLockHealth) return;
  // The shield does not reduce what passes on. With a shield of 30, a hit of 50 empties it and
  // then takes the full 50 from health; a hit of 20 leaves 10 of the shield and stops at the next
  // line.
  if (value < 0 && VirtualHealth > 0) AddVirtualHealth(value, silent);
  if (VirtualHealth > 0) return;
  // Fractions round towards more health: -7.5 takes 7 and +7.5 gives 8.
  Health = std::trunc(Math::Clamp(Health + std::ceil(value), 0, GetHealthMax()));
  OnVitalsChanged();
  OnHealthChanged();
  if (value > 0 && !silent) RegenHealth(value);
}

void AgentVitals::AddVirtualHealth(float value, bool) {
  if (value == 0) return;
  const float shield = Math::Clamp(VirtualHealth + std::ceil(value), 0, kLargestShield);
  MaxVirtualHealth = std::max(MaxVirtualHealth, shield);
  VirtualHealth = std::trunc(shield);
  OnVitalsChanged();
  OnHealthChanged();
  OnVirtualHealthChanged();
}

void AgentVitals::AddEnergy(int value) {
  Energy = ClampToStat(static_cast<double>(Energy) + value, Attributes->Get(AttributeType::EnergyMax));
  OnVitalsChanged();
  OnEnergyChanged();
}

Task<> AgentVitals::AddExperience(int value, bool silent) {
  if (value <= 0 || Attributes->GetLevel() >= MaxLevelAgent) co_return;
  // Each pass fills one level and carries the rest. With 80 held, 150 gained and caps of 100 and
  // then 120, the sum of 230 leaves 130, which fills the second level and leaves 10 for the third.
  for (int64_t left = value; left > 0;) {
    const int cap = Math::ToInt(Attributes->Get(AttributeType::ExpMax));
    // A cap of 0 would never use up what is left, and the loop would not end.
    if (cap <= 0) break;
    const int64_t sum = Experience + left;
    if (sum < cap) {
      Experience = static_cast<int>(sum);
      break;
    }
    Attributes->AddLevel(1);
    Experience = 0;
    left = sum - cap;
  }
  if (!silent) OnVitalsChanged();
  OnExperienceChanged();
}

void AgentVitals::HandleOnLevelUp(int level) {
  SetEnergy(MaxEnergy());
  OnLevelUp(level);
  Refresh();
}

void AgentVitals::SetHealth(float value) {
  if (std::exchange(Health, value) != value) OnHealthChanged();
}

void AgentVitals::SetHealthMax(float value) {
  if (Math::Approximately(value, GetHealthMax())) return;
  Attributes->OverrideBase(AttributeType::HealthMax, value);
  OnHealthChanged();
}

void AgentVitals::CheatHealth(int value) {
  const auto amount = static_cast<float>(value);
  // The maximum goes up first, or the clamp in AddHealth would swallow the gain. An agent at 40 of
  // 100 gets no higher maximum and stops at 100.
  if (IsFullHealth()) Attributes->AttachModifier(MakeModifier(AttributeType::HealthMax, MathOperation::Add, amount));
  AddHealth(amount);
  OnHealthChanged();
}

void AgentVitals::Refresh() {
  ClampValues(AttributeType::ExpMax);
  ClampValues(AttributeType::HealthMax);
  ClampValues(AttributeType::EnergyMax);
}

// Also runs on attribute changes, to bring down a value that exceeds its lowered maximum. A raised
// maximum adds nothing to the current value.
void AgentVitals::ClampValues(AttributeType att) {
  if (att == AttributeType::ExpMax) Experience = ClampToStat(Experience, Attributes->Get(att));
  if (att == AttributeType::EnergyMax) Energy = ClampToStat(Energy, Attributes->Get(att));
  if (att == AttributeType::HealthMax) Health = Math::Round(Math::Clamp(Health, 0, GetHealthMax()));
}
