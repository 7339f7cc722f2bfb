/*
 * Keeps the cached value of one stat in step with its base and modifiers. Base, growth and offset
 * go through the base modifiers into the base total, which then feeds a second pass over the
 * ordinary modifiers. Listeners are told when the final total differs. Attaching a modifier
 * subscribes the matching recalculation to it, so a later SetValue takes the same path. Temporary
 * modifiers end only if OnUpdate is called with the elapsed time.
 */
#include "combat/attributes/attribute_runtime.h"

#include <algorithm>

#include "config/attributes/attribute_presets.h"
#include "foundation/helpers/list_extensions.h"
#include "foundation/logging/debug.h"

namespace {

std::vector<std::shared_ptr<AttributeRuntime>> Build(const std::vector<Attribute>& rows) {
  std::vector<std::shared_ptr<AttributeRuntime>> built;
  for (const Attribute& row : rows) {
    built.push_back(std::make_shared<AttributeRuntime>(row.type, row.baseValue, row.affinity, 0.0f));
  }
  return built;
}

AttributeRuntimes BuildByType(const std::vector<Attribute>& rows) {
  AttributeRuntimes byType;
  for (const auto& attribute : Build(rows)) {
    if (!byType.try_emplace(attribute->Type, attribute).second) {
      Debug::LogWarning(fmt::format("Duplicate AttributeType: {0}", attribute->Type));
    }
  }
  return byType;
}

}  // namespace

AttributeRuntime::AttributeRuntime(AttributeType type, float base, float affinity, float offset)
    : Type(type), Affinity(affinity), Offset(offset), base(base) {
  // The totals still stand at 0 here, so a stat whose base total comes to 0 counts as unchanged
  // and makes no event.
  RecalculateBaseValue();
}

void AttributeRuntime::SetBase(float value) {
  if (std::exchange(base, value) != value) RecalculateBaseValue();
}

void AttributeRuntime::SetLevel(int value) {
  if (std::exchange(level, value) != value) RecalculateValue();
}

// With a base of 100, an Add of 10 and AddPercent of 20, 30 and -50 give 110 * 1.5 * 0.5 = 82.5.
// Two losses of 50 leave a quarter, not nothing.
float AttributeRuntime::GetTotalValue(float baseValue, const ModifierList& modifiers) {
  float flat = 0;
  float addedGain = 0;
  float addedLoss = 1;
  float factorGain = 0;
  float factorLoss = 1;
  for (const ModifierPtr& modifier : modifiers) {
    const float share = modifier->Value() / 100;
    switch (modifier->dataPreset->operation) {
      case MathOperation::Add:
        flat += modifier->Value();
        break;
      case MathOperation::AddPercent:
        share > 0 ? addedGain += share : addedLoss *= 1 + share;
        break;
      case MathOperation::MultiplyPercent:
        share > 0 ? factorGain += share : factorLoss *= 1 + share;
        break;
      default:
        break;
    }
  }
  // A MultiplyPercent gain is the factor itself, not an addition to 1: 150 gives 1.5, and two of
  // them give 3. Without any gain the sum is 0, and 1 stands in so that the stat is not wiped out.
  const float factor = factorGain == 0 ? 1 : factorGain;
  return factorLoss * (factor * (addedLoss * ((addedGain + 1) * (flat + baseValue))));
}

void AttributeRuntime::RecalculateBaseValue() {
  const float total = GetTotalValue(GetBaseFinal(), baseModifiers);
  // An unchanged base total ends the pass here, so a caller that has also altered the ordinary
  // modifiers must call RecalculateValue itself.
  if (total == BaseTotalValue) return;
  LastBaseValue = std::exchange(BaseTotalValue, total);
  RecalculateValue();
}

void AttributeRuntime::RecalculateValue() {
  const float total = GetTotalValue(BaseTotalValue, modifiers);
  if (total == TotalValue) return;
  // The new total is stored before the event is raised, so a listener that reads the stat sees it.
  LastValue = std::exchange(TotalValue, total);
  if (!onChangeAttributeValue) onChangeAttributeValue = std::make_shared<Event<AttributeType>>();
  (*onChangeAttributeValue)(Type);
}

bool AttributeRuntime::Add(ModifierPtr modifier, ModifierList& list, void (AttributeRuntime::*recalculate)()) {
  const AttributeModifierPreset& preset = *modifier->dataPreset;
  // Stacks are modifiers that share one preset object. A limit below 1 means no limit; with a
  // limit of 2 the third is refused.
  const auto stacks = std::ranges::count(list, modifier->dataPreset, &AttributeModifierRuntime::dataPreset);
  if (preset.maxStacks >= 1 && stacks >= preset.maxStacks) return false;
  if (preset.permanence == TimeOperation::Permanent) return false;
  modifier->SetRecalculateAction(*this, recalculate);
  list.push_back(std::move(modifier));
  (this->*recalculate)();
  return true;
}

bool AttributeRuntime::AddModifier(ModifierPtr modifier) {
  return Add(std::move(modifier), modifiers, &AttributeRuntime::RecalculateValue);
}

bool AttributeRuntime::AddBaseModifier(ModifierPtr modifier) {
  return Add(std::move(modifier), baseModifiers, &AttributeRuntime::RecalculateBaseValue);
}

void AttributeRuntime::RemoveModifier(const ModifierPtr& modifier) {
  ListExtensions::RemoveFirst(modifiers, modifier);
  RecalculateValue();
}

void AttributeRuntime::RemoveBaseModifier(const ModifierPtr& modifier) {
  ListExtensions::RemoveFirst(baseModifiers, modifier);
  RecalculateBaseValue();
}

void AttributeRuntime::RemoveModifierByPreset(const ModifierPresetPtr& preset) {
  // The preset is captured by value, because the caller's reference may belong to a modifier that
  // erase_if destroys midway.
  const auto matches = [preset](const ModifierPtr& modifier) { return modifier->dataPreset == preset; };
  if (std::erase_if(modifiers, matches) > 0) RecalculateValue();
}

void AttributeRuntime::RemoveModifiersFromSourceId(int sourceId) {
  RemoveFromBothLists([sourceId](const ModifierPtr& modifier) { return modifier->dataPreset->sourceId == sourceId; });
}

void AttributeRuntime::RemoveModifiersFromSource(const ModifierSource& source) {
  RemoveFromBothLists([source](const ModifierPtr& modifier) { return modifier->source == source; });
}

// Both lists are filtered before either recalculation, so no listener sees a total with half of
// the matches still in it. The last call covers a base total that did not change, and raises
// nothing if the total is already right.
void AttributeRuntime::RemoveFromBothLists(const std::function<bool(const ModifierPtr&)>& matches) {
  const bool removed = std::erase_if(modifiers, matches) > 0;
  const bool removedBase = std::erase_if(baseModifiers, matches) > 0;
  if (removedBase) RecalculateBaseValue();
  if (removed || removedBase) RecalculateValue();
}

void AttributeRuntime::OnUpdate(float dt) {
  // Collected first, because a listener to the change may attach or detach others.
  ModifierList expired;
  // Only the ordinary list runs down; a base modifier stays until it is removed.
  for (const ModifierPtr& modifier : modifiers) {
    if (modifier->dataPreset->permanence == TimeOperation::SemiPermanent) continue;
    modifier->timeRemaining -= dt;
    if (modifier->timeRemaining <= 0) expired.push_back(modifier);
  }
  // The expired list holds its own share of each modifier, so the reference passed on stays valid
  // while the stat lets go of it.
  for (; !expired.empty(); expired.pop_back()) RemoveModifier(expired.back());
}

void AttributeRuntime::RegisterCallback(ChangeEvent subject) {
  if (!onChangeAttributeValue) onChangeAttributeValue = std::move(subject);
}

std::shared_ptr<AttributeRuntime> AttributeRuntime::Clone() const {
  auto copy = std::make_shared<AttributeRuntime>(Type, base, Affinity, Offset);
  copy->level = level;
  // The modifiers are cloned as well, so SetValue on an original does not reach the copy.
  for (const ModifierPtr& modifier : baseModifiers) copy->AddBaseModifier(modifier->Clone());
  for (const ModifierPtr& modifier : modifiers) copy->AddModifier(modifier->Clone());
  return copy;
}

AttributeRuntimes GetAttributeRuntimes(const AttributePreset& preset) { return BuildByType(preset.data); }
AttributeRuntimes GetAttributeRuntimes(const EquipmentAttributePreset& preset) { return BuildByType(preset.data); }

std::vector<std::shared_ptr<AttributeRuntime>> GetRuntime(const AttributePreset& preset) { return Build(preset.data); }
std::vector<std::shared_ptr<AttributeRuntime>> GetRuntime(const EquipmentAttributePreset& preset) {
  return Build(preset.data);
}
