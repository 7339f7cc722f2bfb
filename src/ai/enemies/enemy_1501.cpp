#include <map>

#include "ai/actions/blackboard_action_base.h"
#include "combat/actors/base_enemy.h"
#include "combat/status/character_status_applier.h"
#include "platform/core/clock.h"
#include "platform/physics/physics_2d.h"

/// The healer's aura, beside its trigger. It keeps a heal on every hurt ally on foot that has been inside for
/// `interval`. One on the healer itself begins only while it is alone there, and then goes on until it is well.
class Enemy1501BuffSkill : public Component {
 public:
  void OnBind() override {
    if (!owner) owner = GetComponentInParent<BaseEnemy>();
  }

  void OnStart() override {
    TouchEvents<Collider2D>& touches = Physics2D::TouchesOf(Owner());
    touches.OnTriggerEnter.Subscribe(this, &Enemy1501BuffSkill::HandleContact);
    touches.OnTriggerStay.Subscribe(this, &Enemy1501BuffSkill::HandleContact);
    touches.OnTriggerExit.Subscribe(this, &Enemy1501BuffSkill::HandleExit);
    owner->vitals->OnKilled.Subscribe(this, &Enemy1501BuffSkill::HandleOnKilled);
  }

  void OnDisable() override { HandleOnKilled(); }

 private:
  struct Ally {
    Ref<BaseEnemy> enemy;
    double lastHealTime = 0;  // or when it came in
  };

  static Ref<BaseEnemy> AllyOf(const Collider2D& collider) {
    const Ref<BaseEnemy> enemy = collider.GetComponent<BaseEnemy>();
    return enemy && !HasFlag(enemy->enemyType, EnemyType::Fly) ? enemy : nullptr;
  }

  static void EndHeal(const Ref<BaseEnemy>& ally) {
    if (ally && ally->statusApplier) ally->statusApplier->RemoveHealStatusEffect(ally);
  }

  void HandleContact(Collider2D& other) {
    const Ref<BaseEnemy> enemy = AllyOf(other);
    if (!enemy || owner->vitals->IsDead) return;
    ApplyHealingOverTime(_allyIds.try_emplace(enemy->vitals->LifeId(), enemy, Clock::Time()).first->second);
  }

  void ApplyHealingOverTime(Ally& ally) {
    if (ally.enemy->vitals->IsFullHealth()) return EndHeal(ally.enemy);
    if ((ally.enemy == owner && _allyIds.size() > 1) || Clock::Time() - ally.lastHealTime < interval) return;
    ally.lastHealTime = Clock::Time();
    ally.enemy->statusApplier->ApplyHealStatusEffect1501(owner, std::numeric_limits<float>::max());
  }

  // By the object and not by its life: one that left through its pool may have begun the next already.
  void HandleExit(Collider2D& other) {
    const Ref<BaseEnemy> enemy = AllyOf(other);
    std::erase_if(_allyIds, [&](const auto& entry) { return !entry.second.enemy || entry.second.enemy == enemy; });
    EndHeal(enemy);
  }

  void HandleOnKilled() {
    for (const auto& [life, ally] : std::exchange(_allyIds, {})) EndHeal(ally.enemy);
  }

  Ref<BaseEnemy> owner;
  float interval = 1;
  FIELDS(Enemy1501BuffSkill, owner, interval)

  std::map<int, Ally> _allyIds;  // by life id
};
REGISTER_COMPONENT(Enemy1501BuffSkill)

/// Only shows an animation, until the brain chooses something else: the aura works by itself.
class AI1501SkillAction : public BlackboardActionBase {};
REGISTER_TYPE(AI1501SkillAction)
