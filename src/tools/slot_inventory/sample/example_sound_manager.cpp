/*
 * Turns inventory events into sounds. Creation only subscribes to OnInventoryInit; once a player
 * is announced, SpawnHook listens to the library's move and selection events and to that player's
 * own OnItemAdded.
 */
#include "tools/slot_inventory/sample/example_sound_manager.h"

#include "platform/audio/audio.h"
#include "tools/slot_inventory/corvane_inventory.h"

REGISTER_COMPONENT(ExampleSoundManager)

void ExampleSoundManager::OnCreate() {
  CorvaneInventory::Get().OnInventoryInit.Subscribe(this, &ExampleSoundManager::SpawnHook);
}

void ExampleSoundManager::SpawnHook(Ref<IUseInventory> player) {
  CorvaneInventory& library = CorvaneInventory::Get();
  // Emptied first, so that after another announcement the set holds just the subscriptions made
  // for the newest player.
  hooks.Clear();
  hooks += library.OnMoveItemBegin.Subscribe(this, &ExampleSoundManager::OnLift);
  hooks += library.OnMoveItemCancel.Subscribe(this, &ExampleSoundManager::OnCancel);
  hooks += library.OnMoveItemEnd.Subscribe(this, &ExampleSoundManager::OnDrop);
  hooks += library.OnSlotSelected.Subscribe(this, &ExampleSoundManager::OnSelectedSlot);
  hooks += player->Inventory->OnItemAdded.Subscribe(this, &ExampleSoundManager::OnNewAdded);
}

void ExampleSoundManager::OnLift() const { Audio::PlaySound(ClipMoveBegin); }
void ExampleSoundManager::OnDrop() const { Audio::PlaySound(ClipMoveEnd); }
void ExampleSoundManager::OnSelectedSlot() const { Audio::PlaySound(ClipSelected); }

void ExampleSoundManager::OnNewAdded(const ItemStack& data) const {
  const ItemDefinitionPtr definition = data.Definition();
  // An empty stack has no definition and stays silent.
  if (!definition) return;
  // Tested before rarity, so a coin of Ascended rarity still plays ClipCoin and not ClipVictory.
  if (definition == coinItemDefinition.Get()) return Audio::PlaySound(ClipCoin);
  Audio::PlaySound(definition->rarity == ItemRarity::Ascended ? ClipVictory : ClipPickup);
}
