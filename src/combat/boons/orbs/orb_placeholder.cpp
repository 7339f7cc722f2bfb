/*
 * Ties an orb to its place: `SetTriggerOrb` starts the cooldown that ends with the orb shown
 * again, and the owner's revival shows it at once, or asks for another if it is gone.
 */
#include "combat/boons/orbs/orb_placeholder.h"

#include "combat/actors/character.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/orbs/orb_base.h"
#include "platform/core/wait.h"

void OrbPlaceholder::InitializeOrb(Ref<Character> owner, Ref<OrbBase> orb, ::OrbType orbType) {
  Orb = orb;
  _owner = owner;
  OrbType = orbType;
  orb->Initialize(owner, this, orbType);
  orb->CheckBoon59(owner);
  // Taken off first, since a replacement orb comes through here again and would leave the handler
  // subscribed twice.
  owner->vitals->OnRevived.Unsubscribe(this, &OrbPlaceholder::HandleOwnerRevived);
  owner->vitals->OnRevived.Subscribe(this, &OrbPlaceholder::HandleOwnerRevived);
}

void OrbPlaceholder::SetTriggerOrb(float time) {
  if (const auto genesis = FindAbility<SolarGenesis38Ability>(_owner)) {
    // A decrease of 25 turns 8 seconds into 6.
    time *= 1 - genesis->DecreaseSpiritCooldown * 0.01f;
  }
  StartCooldownCountdown(time).Forget();
}

Task<> OrbPlaceholder::StartCooldownCountdown(float time) {
  co_await Delay(time, _owner->vitals->DeadCancellationTokenRef() | DestroyToken());
  if (Orb) Orb->SetActive(true);
}

void OrbPlaceholder::ClearOrb() {
  if (Orb) Orb->Deactivate();
}

void OrbPlaceholder::HandleOwnerRevived() { Orb ? Orb->SetActive(true) : OnTriggerCooldownComplete(this); }
