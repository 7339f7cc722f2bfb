/*
 * Groundwork for gear passives: it ties a passive to its item, counts its stacks and, for weapons,
 * turns attack states and hit box touches into virtual calls. OnInitialize must run before
 * OnApplyPassive, which subscribes to the boxes gathered there.
 */
#include "combat/gear/base_equipment_passive.h"

#include "combat/actors/character.h"
#include "combat/weapons/damage_on_touch.h"
#include "domain/messages/combat_messages.h"
#include "movement/body/character_actor.h"
#include "movement/states/attack.h"
#include "platform/core/bus.h"
#include "platform/physics/collider_2d.h"

// Keyed by object and not by ID(), so two pieces of gear with the same passive get different keys.
void BaseEquipmentPassive::OnBind() { Key = std::to_string(Owner().InstanceId()); }

void BaseEquipmentPassive::Load(std::shared_ptr<ItemState> item, const RarityAffixPreset& preset) {
  itemState = std::move(item);
  LoadAffix(preset);
}

Task<> BaseEquipmentPassive::OnApplyPassive() {
  ++Stack;
  return {};
}

int BaseEquipmentAttackPassive::CurrentAttackCount() const {
  return groundAttack->AttackCount() + airAttack->AttackCount();
}

void BaseEquipmentAttackPassive::OnInitialize() {
  damageOnTouch = characterActor->GetComponentsInChildren<DamageOnTouch>();
  FindIn(*characterActor);
  for (const Ref<Attack>& attack : {Ref<Attack>(groundAttack), Ref<Attack>(airAttack)}) {
    attack->OnAnAttackStarted.Subscribe(this, &BaseEquipmentAttackPassive::OnAttackStarted);
    attack->OnAnAttackEnded.Subscribe(this, &BaseEquipmentAttackPassive::OnAttackEnded);
  }
  Bus::Subscribe<ComboAttack>(this, &BaseEquipmentAttackPassive::OnComboAtk);
}

Task<> BaseEquipmentAttackPassive::OnApplyPassive() {
  for (const Ref<DamageOnTouch>& box : damageOnTouch) {
    box->OnTriggerEnter().Subscribe(this, &BaseEquipmentAttackPassive::HandleOnTouch);
  }
  return BaseEquipmentPassive::OnApplyPassive();
}

// Touches without an agent, such as scenery, and the wearer's own body stop here. An override that
// skips this base call silences OnAttackSuccessEnemy.
void BaseEquipmentAttackPassive::HandleOnTouch(Collider2D& collider) {
  const Ref<IAgent> touched = collider.GetComponent<IAgent>();
  if (touched && !Agent->IsMySelf(touched)) OnAttackSuccessEnemy(touched);
}
