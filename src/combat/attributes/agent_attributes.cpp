/*
 * Keeps an agent's stats in a dictionary by type and works out the battle's numbers from them.
 * `Initialize` and `CloneFromOthers` replace that whole dictionary, so a reference to a stat must
 * not be kept across them. Modifiers come in through `Attach`, which hands each to the stat that
 * it targets and passes a changed health maximum on to the vitals. Work on the whole set goes
 * through `ForEachAttribute`, which bears listeners that change the set meanwhile.
 */
#include "combat/attributes/agent_attributes.h"

#include <algorithm>

#include "combat/vitals/agent_vitals.h"
#include "config/attributes/attribute_presets.h"
#include "platform/core/clock.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(AgentAttributes)

namespace {

// The upper bound in `AddBase` and `AddAffinity`. `OverrideBase` and `AddOffset` do not apply it.
constexpr float kLargestStat = 2147483648.0f;

}  // namespace

void IAgentAttributes::Initialize() {
  if (!m_preset) throw std::logic_error("Attributes need a preset");
  RuntimeAttributesDict = GetAttributeRuntimes(*m_preset);
  // Raised last, so that listeners already read the new stats.
  OnInitialized();
}

void IAgentAttributes::CloneFromOthers(const IAgentAttributes& source) {
  // Built aside and moved in at the end, so the source is read in full before anything here is
  // replaced.
  AttributeRuntimes copies;
  for (const auto& [type, attribute] : source.AllAttribute()) {
    (copies[type] = attribute->Clone())->RegisterCallback(attributeChanged);
  }
  RuntimeAttributesDict = std::move(copies);
  RuntimeModifiers.clear();
}

void IAgentAttributes::SetData(const IAgentAttributes& data) {
  CloneFromOthers(data);
  if (!Vitals) return;
  // The maximum comes from the stats just copied, so this has to follow the clone.
  Vitals->Health = GetMaxHealth();
  Vitals->VirtualHealth = 0;
}

void IAgentAttributes::ForEachAttribute(const std::function<void(AttributeRuntime&)>& visit) {
  // A listener may add stats or replace them all, so each is held and the next is looked up afresh.
  for (auto entry = RuntimeAttributesDict.begin(); entry != RuntimeAttributesDict.end();) {
    const auto [type, attribute] = *entry;
    visit(*attribute);
    // A stat added during the visit is reached in this pass only if its type sorts after the
    // current one.
    entry = RuntimeAttributesDict.upper_bound(type);
  }
}

void IAgentAttributes::OnUpdate() {
  const auto hasModifiers = [](const auto& entry) { return !entry.second->Modifiers().empty(); };
  if (std::ranges::none_of(RuntimeAttributesDict, hasModifiers)) return;
  ForEachAttribute([dt = Clock::DeltaTime()](AttributeRuntime& attribute) { attribute.OnUpdate(dt); });
}

AttributeRuntime& IAgentAttributes::GetAttributeRuntime(AttributeType att) const {
  // Even a read adds a missing stat, with zeros, which is why the dictionary is mutable. A stat
  // that has been read once therefore no longer makes the detaching methods throw.
  auto& attribute = RuntimeAttributesDict[att];
  if (!attribute) attribute = std::make_shared<AttributeRuntime>(att, 0.0f, 0.0f, 0.0f);
  return *attribute;
}

float IAgentAttributes::Get(AttributeType att) const {
  const AttributeRuntime& attribute = GetAttributeRuntime(att);
  // A base total of 100, an affinity of 5 at level 3 and an offset of 10 give 10 + (100 + 15) =
  // 125.
  return attribute.Offset + (attribute.BaseTotalValue + attribute.Affinity * static_cast<float>(Level));
}

float IAgentAttributes::GetAttackBoonBonus() const {
  return GetModifiedValue(AttributeType::AttackPercentAdd) / 100 + 1;
}

float IAgentAttributes::GetAttack() const { return GetModifiedValue(AttributeType::Attack) * GetAttackBoonBonus(); }

float IAgentAttributes::GetLastAttackModified() const {
  // Pairs the stat's last value with the boon bonus of now, not with an earlier bonus.
  return GetLastModifiedValue(AttributeType::Attack) * GetAttackBoonBonus();
}

float IAgentAttributes::GetAttackBoon_NormalAttack() const {
  // The boon and normal attack bonuses add up before they multiply: an attack of 100 with 20
  // percent and 0.3 gives 150, not 156, before the skill bonus.
  return GetModifiedValue(AttributeType::Attack) * (GetAttackBoonBonus() + GetNormalAttackBonus()) *
         GetAttackActiveSkillBonus();
}

float IAgentAttributes::GetMaxHealth() const {
  // Rounded after the bonus: 101 with a bonus of 1.15 is 116.15 and gives 116.
  return Math::Round(GetModifiedValue(AttributeType::HealthMax) * GetMaxHealthBoonBonus());
}

float IAgentAttributes::GetMoveSpeed() const {
  return GetModifiedValue(AttributeType::MovementSpeed) + GetMoveSpeedBonus();
}

void IAgentAttributes::OverrideBase(AttributeType att, float value, bool silent) {
  GetAttributeRuntime(att).SetBase(value);
  if (!silent) OnAttributeChanged(att);
}

void IAgentAttributes::AddBase(AttributeType att, float value, bool silent) {
  // A reduction stops at zero: a base of 10 with -15 added becomes 0, not -5.
  OverrideBase(att, Math::Clamp(GetAttributeRuntime(att).Base() + value, 0, kLargestStat), silent);
}

void IAgentAttributes::AddAffinity(AttributeType att, float value, bool silent) {
  float& affinity = GetAttributeRuntime(att).Affinity;
  affinity = Math::Clamp(affinity + value, 0, kLargestStat);
  if (!silent) OnAttributeChanged(att);
}

void IAgentAttributes::AddOffset(AttributeType att, float value, bool silent) {
  // Not clamped, so an offset may be negative and lower the stat.
  GetAttributeRuntime(att).Offset += value;
  if (!silent) OnAttributeChanged(att);
}

void IAgentAttributes::AddLevel(int value, bool silent) {
  // The level is stored before the visit, so each stat gets the value already held at 0 or above.
  Level = std::max(0, Level + value);
  ForEachAttribute([this](AttributeRuntime& attribute) { attribute.SetLevel(Level); });
  if (!silent) OnLevelChanged(int{Level});
}

ModifierPtr IAgentAttributes::FromPreset(ModifierPresetPtr preset, Ref<IAgent> origin, ModifierSource source) {
  auto mod = std::make_shared<AttributeModifierRuntime>(std::move(origin), std::move(preset), 0.0f);
  // Read back through the modifier, because `preset` has been moved into it.
  mod->timeRemaining = mod->dataPreset->seconds;
  mod->source = std::move(source);
  return mod;
}

bool IAgentAttributes::Attach(const ModifierPtr& mod, bool isBase, bool isUI, bool isSlient) {
  AttributeRuntime& attribute = GetAttributeRuntime(mod->Target());
  const float before = attribute.TotalValue;
  // Registered before the modifier goes in, so that a change raised by adding it can be heard.
  attribute.RegisterCallback(attributeChanged);
  // A refused modifier touches no health and is not announced.
  if (!(isBase ? attribute.AddBaseModifier(mod) : attribute.AddModifier(mod))) return false;

  if (mod->Target() == AttributeType::HealthMax && !isUI && Vitals) {
    // The difference is that of the bare stat, without the boon bonus. If the maximum goes from
    // 100 to 120, 20 health is added. A plain modifier that lowers it skips this step and meets
    // only the cap below.
    if (isBase || mod->Value() > 0) Vitals->AddHealth(GetModifiedValue(AttributeType::HealthMax) - before, isSlient);
    // With 80 health and a maximum lowered from 100 to 70, a plain modifier leaves 70, while a
    // base one has already taken 30 and leaves 50. A negative maximum caps at 0.
    if (Vitals->Health > GetMaxHealth()) Vitals->SetHealth(std::max(GetMaxHealth(), 0.0f));
  }
  if (!isSlient) OnModifierAdded(mod);
  return true;
}

bool IAgentAttributes::AttachModifier(ModifierPtr mod, bool isUI, bool isSlient) {
  return Attach(mod, false, isUI, isSlient);
}

bool IAgentAttributes::AttachModifier(ModifierPresetPtr preset, Ref<IAgent> origin, ModifierSource source,
                                      bool isSlient) {
  return AttachModifier(FromPreset(std::move(preset), std::move(origin), std::move(source)), false, isSlient);
}

bool IAgentAttributes::AttachBaseModifier(ModifierPtr mod, bool isUI, bool isSlient) {
  return Attach(mod, true, isUI, isSlient);
}

bool IAgentAttributes::AttachBaseModifier(ModifierPresetPtr preset, Ref<IAgent> origin, ModifierSource source,
                                          bool isSlient) {
  return AttachBaseModifier(FromPreset(std::move(preset), std::move(origin), std::move(source)), false, isSlient);
}

void IAgentAttributes::DetachModifier(const ModifierPtr& mod) {
  RuntimeAttributesDict.at(mod->Target())->RemoveModifier(mod);
}

void IAgentAttributes::DetachModifier(const ModifierPresetPtr& preset) {
  RuntimeAttributesDict.at(preset->target)->RemoveModifierByPreset(preset);
}

void IAgentAttributes::DetachBaseModifier(const ModifierPtr& mod) {
  RuntimeAttributesDict.at(mod->Target())->RemoveBaseModifier(mod);
}

void IAgentAttributes::DetachModifierFromSource(const ModifierSource& source) {
  // Captured by value, since the caller's reference may point into a modifier that the removal
  // destroys.
  ForEachAttribute([source](AttributeRuntime& attribute) { attribute.RemoveModifiersFromSource(source); });
}

void IAgentAttributes::DetachModifierFromSourceId(int sourceId) {
  ForEachAttribute([sourceId](AttributeRuntime& attribute) { attribute.RemoveModifiersFromSourceId(sourceId); });
}

void IAgentAttributes::ForceRecalculateAllModifiers() { ForEachAttribute(&AttributeRuntime::RecalculateValue); }

ModifierPtr IAgentAttributes::GetModifier(const ModifierPresetPtr& preset) const {
  // Matches the same preset object, not an equal one, and takes the first match.
  const auto found = std::ranges::find(RuntimeModifiers, preset, &AttributeModifierRuntime::dataPreset);
  return found != RuntimeModifiers.end() ? *found : nullptr;
}

float IAgentAttributes::GetModifierValue(AttributeType att) const {
  float sum = 0;
  // Modifiers that are held only by their stats do not count in this sum.
  for (const ModifierPtr& modifier : RuntimeModifiers) {
    if (modifier->Target() == att) sum += modifier->Value();
  }
  return sum;
}

void AgentAttributes::OnBind() {
  // A reference that is already set is kept. Without vitals, `Attach` changes stats but no health.
  if (!Vitals) Vitals = GetComponent<AgentVitals>();
}
