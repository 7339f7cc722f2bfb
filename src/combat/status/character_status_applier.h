#pragma once

#include "combat/damage/status_receiver.h"
#include "combat/status/status_manager.h"
#include "foundation/logging/debug.h"

class Character;
struct Damage;

/// The door through which the game burns, poisons, slows, bleeds and heals a character: `character->statusApplier`.
/// It lets the source's boons change how long a status lasts and how far it stacks.
class CharacterStatusApplier : public Component, public IStatusReceiver {
 public:
  void ApplyFireStatusEffect(Ref<IAgent> source, int id, std::optional<float> duration = {}) override;
  /// The strength comes from the definition, and not from `damage`.
  void ApplyPoisonStatusEffect(Ref<IAgent> source, int id, float damage, std::optional<float> duration = {}) override;
  /// A `slowPercentage` goes into the shared definition, and so holds for every later slow.
  void ApplyColdStatusEffect(Ref<IAgent> source, int id, std::optional<float> slowPercentage = {},
                             std::optional<float> duration = {}) override;
  void ApplyHealStatusEffect1501(Ref<IAgent> source, std::optional<float> duration = {});
  /// The hit's value becomes the tick of every bleed, on whomever. The interval is the definition's.
  void ApplyBleedStatusEffect(Ref<IAgent> source, const Damage& damage, float interval, float duration);

  /// Whoever applied them.
  void RemoveHealStatusEffect(Ref<IAgent> owner);
  void RemoveBleedStatusEffect();
  /// Removes all but heals.
  void CleanEffect();

  /// Also logs the answer; `statusManager->HasStatus` is silent.
  bool HasStatusEffect(StatusIdentifier status) const;
  bool IsSlowed() const override { return statusManager->HasStatus(StatusIdentifier::Slow); }

  void OnBind() override;

  Ref<Character> character;
  Ref<StatusManager> statusManager;
  FIELDS(CharacterStatusApplier, character, statusManager)

 private:
  /// Logs what it cannot do.
  bool IsWired(std::string_view verb) const;
  /// Null when nothing is to be applied.
  StatusManager::Definition Prepare(int id) const;

  CategoryLogger logger = LogManager::GetLogger("CharacterStatusApplier");
};
