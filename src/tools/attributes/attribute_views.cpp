/*
 * Shows the first agent of the bench in two lists, one of stats and one of modifiers. Both
 * observers subscribe to the tester's spawn event in OnCreate and do their work from BindToAgent
 * on, which builds the rows and subscribes to the agent's own events. From then on changes flow
 * from the agent to the rows. Button presses go the other way: a row reports its stat type, and
 * the observer changes the agent.
 */
#include "tools/attributes/attribute_views.h"

#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "config/attributes/attribute_presets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/math/scalar.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "tools/attributes/attribute_tester.h"

REGISTER_COMPONENT(AttributeUiAttributeRow)
REGISTER_COMPONENT(AttributeUiModifierRow)
REGISTER_COMPONENT(AttributeUiModifiersObserver)
REGISTER_COMPONENT(AttributeUiObserver)

namespace {

/// The level, and then the first seven stats in their order.
constexpr size_t kRowCount = 8;
/// The health row has no buttons, so the level's can go by its type.
constexpr AttributeType kLevelKey = AttributeType::HealthMax;

struct Vital {
  const char* label;
  AttributeType maximum;
};
// RefreshAll fills the other rows from index 4 on, so these three must be the first three values
// of AttributeType, in whatever order.
constexpr Vital kVitals[] = {
    {"EXP", AttributeType::ExpMax}, {"HPP", AttributeType::HealthMax}, {"ENG", AttributeType::EnergyMax}};

// Row 0 is the level's, so the stat with value 3 sits in row 4.
size_t RowIndexOf(AttributeType att) { return static_cast<size_t>(att) + 1; }

// For the three vitals the attribute is only the maximum, so the present amount is read from the
// vitals. Other stats have just the one value.
float CurrentValue(const IAgent& agent, AttributeType att) {
  if (att == AttributeType::ExpMax) return static_cast<float>(agent.Vitals()->Experience);
  if (att == AttributeType::EnergyMax) return static_cast<float>(agent.Vitals()->Energy);
  return att == AttributeType::HealthMax ? agent.Vitals()->Health : agent.Attributes()->Get(att);
}

template <class Row>
void DestroyRows(std::vector<Ref<Row>>& rows) {
  // The exchange empties the vector first, so it never holds a row that is already destroyed.
  for (const Ref<Row>& row : std::exchange(rows, {})) row->Owner().Destroy();
}

}  // namespace

void AttributeUiAttributeRow::OnCreate() {
  ButtonAdd->onClick.Subscribe(this, &AttributeUiAttributeRow::PressedAdd);
  ButtonSubtract->onClick.Subscribe(this, &AttributeUiAttributeRow::PressedSubtract);
}

void AttributeUiAttributeRow::Init(std::string label, float current, float max, bool showMax, bool hideButtons,
                                   AttributeType att) {
  // Must be set before Refresh, which reads it to choose the format.
  m_showMax = showMax;
  m_myType = att;
  TextName->SetText(std::move(label));
  ShowButtons(!hideButtons);
  Refresh(current, max);
}

void AttributeUiAttributeRow::Refresh(float current, float max) {
  const int shown = Math::RoundToInt(current);
  // 87.6 of 100 reads 88/100, or just 88 when no maximum is shown.
  TextValue->SetText(m_showMax ? fmt::format("{0}/{1}", shown, Math::RoundToInt(max)) : std::to_string(shown));
}

void AttributeUiAttributeRow::ShowButtons(bool show) {
  ButtonAdd->Owner().SetActive(show);
  ButtonSubtract->Owner().SetActive(show);
}

void AttributeUiModifierRow::Init(ModifierPresetPtr preset, int stackSize) {
  Preset = std::move(preset);
  ImageIcon->sprite = Preset->Icon.empty() ? Sprite() : Sprite::Get(Preset->Icon);
  SetTime(Preset->seconds);
  SetStack(stackSize);
  SetDescription(Preset->GetDescription());
}

void AttributeUiModifierRow::SetTime(float seconds) {
  m_time = seconds;
  // Rounds up, so 2.1 reads 3 and the last part of a second still reads 1. Below 0.01 the label is
  // blank, which also covers a preset of 0 seconds.
  TextSeconds->SetText(std::abs(seconds) < 0.01f ? " " : std::to_string(Math::CeilToInt(seconds)));
}

void AttributeUiModifierRow::SetStack(int count) {
  StackSize = count;
  TextStacks->SetText(count > 1 ? fmt::format("{0}x", count) : " ");
}

void AttributeUiModifierRow::SetDescription(std::string words) { TextDescription->SetText(std::move(words)); }

// Stops at 0 and leaves the row in place; it goes when the agent announces the removal.
void AttributeUiModifierRow::ReduceTimeByDeltaTime() { SetTime(std::max(m_time - Clock::DeltaTime(), 0.0f)); }

void AttributeUiModifiersObserver::OnCreate() {
  AttributeTester::OnPlayerSpawned().Subscribe(this, &AttributeUiModifiersObserver::BindToAgent);
}

void AttributeUiModifiersObserver::OnFrame() {
  for (const auto& row : Modifiers) row->ReduceTimeByDeltaTime();
}

void AttributeUiModifiersObserver::BindToAgent(Ref<IAgent> subject) {
  Log::Info("<color=lime>Binding Character Modifier UI to Agent Attribute Modifiers</color>");
  Subject = std::move(subject);
  DestroyRows(Modifiers);
  AgentAttributes& attributes = *Subject->Attributes();
  // Modifiers attached before this point will not be announced to this list, so they are read from
  // the agent.
  for (const ModifierPtr& mod : attributes.GetAllModifiersArray()) AddModifier(mod);
  attributes.OnModifierAdded.Subscribe(this, &AttributeUiModifiersObserver::AddModifier);
  attributes.OnModifierRemoved.Subscribe(this, &AttributeUiModifiersObserver::RemoveModifier);
}

Ref<AttributeUiModifierRow> AttributeUiModifiersObserver::RowOf(const AttributeModifierRuntime& mod) const {
  // Goes by preset, so modifiers of one preset share a row and its count.
  const auto found = std::ranges::find_if(Modifiers, [&](const auto& row) { return row->Preset == mod.dataPreset; });
  return found != Modifiers.end() ? *found : nullptr;
}

void AttributeUiModifiersObserver::AddModifier(const ModifierPtr& mod) {
  if (const auto row = RowOf(*mod)) return row->SetStack(row->StackSize + 1);
  Modifiers.push_back(Instantiate<AttributeUiModifierRow>(UiRowPrefab, Grid));
  Modifiers.back()->Init(mod->dataPreset, 1);
}

void AttributeUiModifiersObserver::RemoveModifier(const ModifierPtr& mod) {
  const auto row = RowOf(*mod);
  if (!row) return;
  if (row->StackSize > 1) return row->SetStack(row->StackSize - 1);
  // Leaves the list first, so OnFrame cannot reach a destroyed row; the local copy keeps the
  // reference for the last step.
  std::erase(Modifiers, row);
  row->Owner().Destroy();
}

void AttributeUiObserver::OnCreate() {
  AttributeTester::OnPlayerSpawned().Subscribe(this, &AttributeUiObserver::BindToAgent);
}

void AttributeUiObserver::BindToAgent(Ref<IAgent> agent) {
  Log::Info("<color=lime>Binding Character Attribute UI to Agent Attributes</color>");
  Subject = std::move(agent);
  Subject->Attributes()->OnLevelChanged.Subscribe(this, &AttributeUiObserver::RefreshAll);
  Subject->Attributes()->OnAttributeChanged.Subscribe(this, &AttributeUiObserver::OnAttributesChanged);
  DestroyRows(AttributeRows);
  while (AttributeRows.size() < kRowCount) {
    const auto row = AttributeRows.emplace_back(Instantiate<AttributeUiAttributeRow>(UiRowPrefab, AttributeGrid));
    row->OnPressedAdd.Subscribe(this, &AttributeUiObserver::OnAddPressed);
    row->OnPressedSubtract.Subscribe(this, &AttributeUiObserver::OnSubtractPressed);
  }
  Subject->Vitals()->OnVitalsChanged.Subscribe(this, &AttributeUiObserver::OnVitalsChanged);
  // Has to come last, as it indexes all 8 rows.
  RefreshAll();
}

void AttributeUiObserver::RefreshAll() {
  const AgentAttributes& attributes = *Subject->Attributes();
  // Carries the health type as its key, which Change reads as the level. The 0 is a maximum that
  // is not shown.
  AttributeRows.front()->Init("LVL", static_cast<float>(attributes.GetLevel()), 0, false, false, kLevelKey);
  for (const auto& [label, att] : kVitals) {
    AttributeRows.at(RowIndexOf(att))->Init(label, CurrentValue(*Subject, att), attributes.Get(att), true, true, att);
  }
  for (size_t row = std::size(kVitals) + 1; row < kRowCount; ++row) {
    const auto att = static_cast<AttributeType>(row - 1);
    AttributeRows.at(row)->Init(EnumName(att), attributes.Get(att), 0, false, false, att);
  }
}

void AttributeUiObserver::OnVitalsChanged() {
  for (const Vital& vital : kVitals) OnAttributesChanged(vital.maximum);
}

void AttributeUiObserver::OnAttributesChanged(AttributeType att) {
  // Stats past the seventh have no row: value 7 would be row 8. A change of HealthMax lands in its
  // own row, never in the level's.
  if (RowIndexOf(att) >= kRowCount) return;
  AttributeRows.at(RowIndexOf(att))->Refresh(CurrentValue(*Subject, att), Subject->Attributes()->Get(att));
}

void AttributeUiObserver::Change(AttributeType att, int step) {
  if (att != kLevelKey) return Subject->Attributes()->AddOffset(att, static_cast<float>(step));
  Subject->Attributes()->AddLevel(step);
  // No stat type leads to the level's row, so it takes a full refresh to redraw it.
  RefreshAll();
}
