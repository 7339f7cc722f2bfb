/*
 * Turns requests to burn, poison, slow, bleed or heal a character into calls on its StatusManager.
 * An apply call first fetches the definition through Prepare and gives up if there is none, then
 * lets the source's boons adjust the duration or the stack limit, and adds a single stack.
 * Removals check the wiring alone, so they still work while statuses are locked.
 */
#include "combat/status/character_status_applier.h"

#include "combat/actors/character.h"
#include "combat/boons/elemental_abilities.h"

REGISTER_COMPONENT(CharacterStatusApplier)

namespace {

constexpr int kNoStackLimit = -1;

}  // namespace

void CharacterStatusApplier::OnBind() {
  // References that are already set are kept; only missing ones are looked up.
  if (!character) character = GetComponentInParent<Character>();
  if (!statusManager) statusManager = GetComponent<StatusManager>();
}

bool CharacterStatusApplier::IsWired(std::string_view verb) const {
  if (character && statusManager) return true;
  Debug::LogError(logger, fmt::format("Character or StatusManager is null. Cannot {} status effect.", verb));
  return false;
}

StatusManager::Definition CharacterStatusApplier::Prepare(int id) const {
  // A locked manager refuses without a log entry, unlike missing wiring or an unknown id.
  if (!IsWired("apply") || statusManager->LockStatus) return nullptr;
  const auto data = DataLab::Get<StatusEffectData>(id);
  if (!data) Debug::LogError(logger, fmt::format("StatusEffectData with id {} not found.", id));
  return data;
}

void CharacterStatusApplier::ApplyFireStatusEffect(Ref<IAgent> source, int id, std::optional<float> duration) {
  const auto data = Prepare(id);
  if (!data) return;
  // The boon's duration wins even over one that the caller passed in.
  if (const auto burningUp = FindAbility<BurningUp36Ability>(source)) duration = burningUp->NewDuration;
  statusManager->AddStatusEffect(data, source, character, duration, 1, kNoStackLimit,
                                 [&](StatusEffect& burn) { burn.incrementalValue = data->baseValue * 0.01f; });
}

void CharacterStatusApplier::ApplyPoisonStatusEffect(Ref<IAgent> source, int id, float, std::optional<float> duration) {
  const auto data = Prepare(id);
  if (!data) return;
  if (const auto lasting = FindAbility<PoisonLast49Ability>(source)) {
    // The boon stretches the definition's duration and drops the caller's: 4 seconds with an
    // increase of 50 become 6.
    duration = data->duration * (1 + lasting->DurationIncrease / 100);
  }
  const auto overdose = FindAbility<Overdose50Ability>(source);
  const int maxStack = data->maxStack + (overdose ? overdose->MaxStacksIncrease : 0);
  statusManager->AddStatusEffect(data, source, character, duration, 1, maxStack,
                                 [&](StatusEffect& poison) { poison.incrementalValue += data->baseValue * 0.01f; });
}

void CharacterStatusApplier::ApplyColdStatusEffect(Ref<IAgent> source, int id, std::optional<float> slowPercentage,
                                                   std::optional<float> duration) {
  const auto data = Prepare(id);
  if (!data) return;
  // A missing, zero or negative percentage leaves the definition's own value in place.
  if (slowPercentage.value_or(0) > 0) data->baseValue = *slowPercentage;
  if (const auto winter = FindAbility<InternalWinter42Ability>(source)) {
    duration = data->duration * (1 + winter->SlowDurationIncrease / 100);
  }
  statusManager->AddStatusEffect(data, source, character, duration, 1, kNoStackLimit);
}

void CharacterStatusApplier::ApplyHealStatusEffect1501(Ref<IAgent> source, std::optional<float> duration) {
  if (const auto data = Prepare(StatusDataIds::HealStatus1501)) {
    statusManager->AddStatusEffect(data, source, character, duration, 1, 1);
  }
}

void CharacterStatusApplier::ApplyBleedStatusEffect(Ref<IAgent> source, const Damage& damage, float, float duration) {
  const auto data = Prepare(StatusDataIds::BleedStatus);
  if (!data) return;
  // BleedDOTModule reads this value at every tick, so a bleed already running changes with it too.
  data->baseValue = damage.Value;
  statusManager->AddStatusEffect(data, source, character, duration, 1, 1);
}

void CharacterStatusApplier::RemoveHealStatusEffect(Ref<IAgent> owner) {
  if (IsWired("remove")) statusManager->RemoveStatusEffect(StatusIdentifier::Heal, owner);
}

void CharacterStatusApplier::RemoveBleedStatusEffect() {
  if (IsWired("remove")) statusManager->RemoveStatusEffect(StatusIdentifier::Bleed, character);
}

void CharacterStatusApplier::CleanEffect() {
  if (!IsWired("remove")) return;
  using enum StatusIdentifier;
  // The kinds are listed by hand, so a new one stays on the character until it is added here.
  for (const StatusIdentifier kind : {Bleed, Fire, Poison, Slow, Stun}) {
    statusManager->RemoveStatusEffect(kind, character);
  }
}

bool CharacterStatusApplier::HasStatusEffect(StatusIdentifier status) const {
  // Needs the manager to be bound already, as it is used here without the wiring check.
  const bool has = statusManager->HasStatus(status);
  Debug::Log(fmt::format("Has status effect {}: {}.", status, has ? "True" : "False"));
  return has;
}
