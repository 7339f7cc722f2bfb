/*
 * Implements the blessings themselves. `OnLoadSuccess` reads the numbers and builds the modifiers,
 * `OnApplyPassive` attaches them, `OverwriteStack` raises them for a further grant and `OnRemoved`
 * takes them off. The two healing blessings listen on the bus, one for the next room and one for
 * the hero's death. Modifiers are shared with the hero's attributes, so a stack changes the value
 * in place and attaches nothing new.
 */
#include "combat/valkyrie/blessings.h"

#include <sstream>

#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/damage/formulas.h"
#include "combat/passives/health_bar_last_breath.h"
#include "combat/vitals/agent_vitals.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/run/game_progress.h"
#include "platform/core/bus.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(ValkyrieCelerity)
REGISTER_COMPONENT(ValkyrieFlourish)
REGISTER_COMPONENT(ValkyrieMind)
REGISTER_COMPONENT(ValkyrieSlash)
REGISTER_COMPONENT(ValkyrieSoul)
REGISTER_COMPONENT(ValkyrieRevival)
REGISTER_COMPONENT(ValkyrieValhala)

namespace {

constexpr float kRoomHealDelay = 0.3f;

void HealPercent(AgentVitals& vitals, float percent) {
  // The share is of the maximum health, not of what is missing.
  vitals.AddHealth(percent * vitals.GetHealthMax() / Formulas::PERCENT);
}

void DetachFrom(const Ref<Character>& owner, const ModifierPtr& modifier) {
  // The owner or its attributes may already be gone when a blessing is removed.
  if (owner && owner->attributes) owner->attributes->DetachModifier(modifier);
}

}  // namespace

void StatValkyrie::OnLoadSuccess() { modifier = MakeModifier(attribute, operation, GetValue(valueName), this); }

Task<> StatValkyrie::OnApplyPassive() {
  Agent->attributes->AttachModifier(modifier);
  return {};
}

void StatValkyrie::OverwriteStack() {
  BaseValkyrie::OverwriteStack();
  // Adds the configured value once more: 5 becomes 10 with the second grant and 15 with the third.
  modifier->SetValue(modifier->Value() + GetValue(valueName));
}

void StatValkyrie::OnRemoved() {
  DetachFrom(Agent, modifier);
  BaseValkyrie::OnRemoved();
}

void ValkyrieRevival::OnInitialize() { Bus::Subscribe<NextMap>(this, &ValkyrieRevival::HealSoon); }

void ValkyrieRevival::OverwriteStack() {
  BaseValkyrie::OverwriteStack();
  // Stacks add up into a single heal. Three grants of 10 give one heal of 30 percent in each room.
  hp += GetValue("heal");
}

Task<> ValkyrieRevival::HealSoon() {
  co_await Delay(kRoomHealDelay, DestroyToken());
  HealPercent(*Agent->vitals, hp);
}

void ValkyrieValhala::OnLoadSuccess() {
  reviveCount = Math::ToInt(GetValue("revive"));
  hp = GetValue("hp");
  _revive = MakeModifier(AttributeType::Revive, MathOperation::Add, static_cast<float>(reviveCount), this);
}

void ValkyrieValhala::OnInitialize() {
  Bus::Subscribe<OnReviveSender>(this, &ValkyrieValhala::OnBeforeEndGame);
  healthBarLastBreath->Owner().SetActive(false);
}

Task<> ValkyrieValhala::OnApplyPassive() {
  Agent->attributes->AttachModifier(_revive);
  Record(reviveCount);
  return {};
}

void ValkyrieValhala::OverwriteStack() {
  BaseValkyrie::OverwriteStack();
  // A further grant is worth one life, whatever number the first one brought, and is recorded as
  // such.
  ++reviveCount;
  _revive->SetValue(_revive->Value() + 1);
  Record(1);
}

void ValkyrieValhala::OverwriteData(const std::string& param) {
  // The saved entries replace the count instead of adding to it. "2;-1;1;" gives 2 - 1 + 1 = 2
  // lives. The text is then assigned, not appended, so the entry written by `OnApplyPassive` is
  // not counted twice.
  reviveCount = 0;
  std::istringstream entries(param);
  for (std::string entry; std::getline(entries, entry, ';');) {
    if (!entry.empty()) reviveCount += std::stoi(entry);
  }
  _revive->SetValue(static_cast<float>(reviveCount));
  if (runtime) runtime->param = param;
}

void ValkyrieValhala::OnBeforeEndGame(const OnReviveSender& message) {
  // The message reaches every listener, so deaths of others are ignored, as is the hero's own once
  // no life is left.
  if (message.Source != Agent || reviveCount <= 0) return;
  --reviveCount;
  Record(-1);
  Agent->vitals->Revive();
  HealPercent(*Agent->vitals, hp);
  healthBarLastBreath->RunLastBreath(Agent, _timeImmune).Forget();
}

void ValkyrieValhala::OnRemoved() {
  DetachFrom(Agent, _revive);
  BaseValkyrie::OnRemoved();
}

void ValkyrieValhala::Record(int change) {
  // A blessing given through `AttachValkyrie` has no record, and nothing is written for it.
  if (runtime) runtime->param += fmt::format("{};", change);
}
