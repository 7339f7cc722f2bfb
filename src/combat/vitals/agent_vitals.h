#pragma once

#include <limits>

#include "combat/vitals/damage.h"
#include "combat/vitals/immunity.h"
#include "config/attributes/attribute_type.h"
#include "foundation/networking/network_behaviour.h"
#include "platform/core/event.h"
#include "platform/core/task.h"

class StrikeNodeData;

/// Something that takes hits.
class IDamageable {
 public:
  virtual ~IDamageable() = default;

  virtual int LifeId() const = 0;
  virtual int TeamId() const = 0;
  virtual const StrikeNodeData& PointData() const = 0;
  virtual CalculatedDamage TakeDamage(Damage data) = 0;
};

// The hooks through which boons, statuses and passives change a hit while it is worked out.
using OnBeforeDealDamageDelegate = Event<Damage&>;
using OnBeforeApplyDOTDamageDelegate = Event<Damage&, float&>;
using OnAfterDealDamageDelegate = Event<Damage&>;

/// An agent's live state: health, shield, energy, experience, life and death. Its maxima come from the attributes on
/// the same object. Every hit ends here and goes on the bus exactly once, as a `Damage`.
///
/// `Damage` and `Heal` are methods in this class and its subclasses, where the records are `::Damage` and `::Heal`.
class AgentVitals : public NetworkBehaviour, public IDamageable {
 public:
  using DogdeSuccess = Event<>;
  using CalculateTakeDamage = Event<float&, ::Damage&>;

  /// No two lives share an id. The first is 1.
  static int GetNextGlobalLifeId();

  /// Full health and energy, and no experience.
  void Initialize();

  /// A direct hit. One from a team mate does nothing.
  CalculatedDamage TakeDamage(::Damage data) override;
  /// A tick of damage over time, whoever it comes from.
  virtual CalculatedDamage Damage(::Damage damageInfo);
  virtual void Die(const ::Damage& finalData);
  /// Starts a new life, with a new id, full health and energy, and no immunity from the last.
  void Revive();

  // These three tell their listeners. The dead are neither healed nor energized.
  void Heal(const ::Heal& data, bool silent = false);
  void Energize(int amount);
  void Learn(int xp, bool silent = false);

  /// While a shield stands, health does not change either way. A hit that empties the shield also reaches health.
  void AddHealth(float value, bool silent = false);
  void AddVirtualHealth(float value, bool silent = false);
  void AddEnergy(int value);
  /// Done when it returns.
  virtual Task<> AddExperience(int value, bool silent = false);

  void SetHealth(float value);
  void SetHealthMax(float value);
  void SetEnergy(int value) { Energy = value; }
  void SetExperience(int value) { Experience = value; }
  void SetTeamId(int id) { m_teamId = id; }
  /// Also raises the maximum of an agent at full health.
  void CheatHealth(int value);

  float GetHealth() const { return Health; }
  float GetHealthMax() const;
  /// From 0 to 1.
  float GetHealthPercent() const { return Health / GetHealthMax(); }
  bool IsFullHealth() const { return Health >= GetHealthMax(); }
  int GetEnergy() const { return Energy; }
  int GetExperience() const { return Experience; }
  virtual int GetExperienceReward() const { return 50; }

  int LifeId() const override { return m_lifeId; }
  int TeamId() const override { return m_teamId; }
  const StrikeNodeData& PointData() const override;
  bool IsMySelf(int lifeId) const { return lifeId == m_lifeId; }
  /// For work that belongs to this life: cancelled when the agent dies or is destroyed.
  CancelToken DeadCancellationTokenRef() const { return deadCancellationToken.Token(); }

  /// Brings experience, health and energy within their maxima, without any event.
  void Refresh();
  void ClampValues(AttributeType att);
  /// Replays a hit on a client.
  void RpcApplyDamage(float currentHealth, const ::Damage& dmg);

  void OnBind() override;
  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

  Ref<AgentAttributes> Attributes;
  Immunity takeNoDamage;
  bool IsLockHealth = false;
  int MaxLevelAgent = std::numeric_limits<int>::max();

  // Writing these raises nothing and clamps nothing.
  float Health = 0;
  float VirtualHealth = 0;     // the shield
  float MaxVirtualHealth = 0;  // the most that the shield has been, for its bar
  int Energy = 0;
  int Experience = 0;  // within the current level
  bool IsDead = false;

  /// The bus's `Damage` messages that have this agent as their target. What every unit carries listens here, or each
  /// hit would cost as much as the battle is large.
  Event<const ::Damage&> OnHitPublished;
  Event<const ::Damage&> OnTakeDamaged;
  Event<const ::Damage&> OnKilled;
  Event<const ::Heal&> OnHealed;
  Event<float> RegenHealth;  // any gain of health that should show a number
  Event<int> OnEnergized;
  Event<int> OnLearned;
  Event<int> OnLevelUp;
  Event<> OnInitialized;
  Event<> OnRevived;
  Event<> OnVitalsChanged;
  Event<> OnHealthChanged;
  Event<> OnVirtualHealthChanged;
  Event<> OnEnergyChanged;
  Event<> OnExperienceChanged;

  // The hooks, in the order in which a character's vitals raise them: two on the attacker, three on the target.
  OnBeforeDealDamageDelegate OnBeforeDealDamageOther;
  OnBeforeApplyDOTDamageDelegate OnBeforeApplyDamage;  // handlers add to the boon bonus
  DogdeSuccess OnDogdeSuccess;
  CalculateTakeDamage OnCalculateTakeDamage;  // handlers change the amount, or block the hit
  OnAfterDealDamageDelegate OnAfterDealDamage;

 protected:
  /// True for a direct hit that does nothing: the agent is dead, or the source is on its team.
  bool Ignores(const ::Damage& data) const;
  /// Ends every hit, once health has changed: the bus, `OnTakeDamaged`, and death if it is due.
  void Announce(const ::Damage& record);
  virtual void HandleOnLevelUp(int level);

  int m_teamId = 0;
  int m_lifeId = 0;

 private:
  int MaxEnergy() const;
  Task<> AllowDeathAfterThisFrame();

  CancelSource deadCancellationToken;
  bool onKilledTriggered = false;

  FIELDS(AgentVitals, Attributes, IsLockHealth, Named("teamId", m_teamId), MaxLevelAgent)
};
