#pragma once

#include <unordered_map>

#include "combat/vitals/agent.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BattleData;
class Collider2D;

/// Spikes, flames and the like. It hurts whoever enters its trigger, and again every `cooldown` while they stay: the
/// hero by an amount that grows with the room, enemies by a share of their health, and bosses not at all.
class Trap : public Component, public IAgent {
 public:
  Ref<Transform> MyTransform() const override { return GetTransform(); }
  Ref<AgentAttributes> Attributes() const override { return attributes; }
  Ref<AgentVitals> Vitals() const override { return vitals; }
  Ref<AgentAbilities> Abilities() const override { return {}; }
  Vec3 MidPosition() const override;
  bool CanTakeDamageWithShield(const Ref<IAgent>&) const override { return true; }
  int GetInstanceID() const override { return Owner().InstanceId(); }

  void Inject(Scope& scope) override;
  void OnBind() override;
  void OnEnable() override;
  void OnStart() override;

 private:
  void HandleOnTouch(Collider2D& other);

  float cooldown = 1;
  float damageBasic = 0;
  int damagePercentEnemy = 0;
  Ref<AgentAttributes> attributes;
  Ref<AgentVitals> vitals;
  FIELDS(Trap, cooldown, damageBasic, damagePercentEnemy, attributes, vitals)

  Ref<BattleData> battleData;
  float damageToHeroAmount = 0;
  std::unordered_map<int, double> _lifeIdToLastDamageTime;  // heroes and enemies alike: no two lives share an id
};
