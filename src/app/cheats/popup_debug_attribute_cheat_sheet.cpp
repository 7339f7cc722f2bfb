/*
 * Lists an agent's attributes with their values and modifiers, and narrows the list by name as the
 * tester types. Initialize reads the agent from the arguments and SetUp builds the rows, keeping
 * them in _currents, where the filter finds them again.
 */
#include "app/cheats/popup_debug_attribute_cheat_sheet.h"

#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "ui/framework/widgets/page_list.h"

REGISTER_COMPONENT(UIDebugAttributeModifier)
REGISTER_COMPONENT(UIDebugAttribute)
REGISTER_COMPONENT(PopupDebugAttributeCheatSheet)

void UIDebugAttributeModifier::SetData(const AttributeModifierRuntime& data, bool isModBase) {
  m_OperatorTypeTxt->SetText(Format("Type: {0}", data.dataPreset->operation));
  m_ValueTxt->SetText(Format("Value: {0}", data.Value()));
  m_SourceTxt->SetText(Format("Source: {0}:{1}", data.source.ToString(), isModBase ? " Base" : ""));
}

void UIDebugAttribute::SetData(std::shared_ptr<const AttributeRuntime> shown) {
  runtime = std::move(shown);
  m_AttributeNameTxt->SetText(EnumName(Type()));
  m_AttributeValueTxt->SetText(Format("Value: {0}", runtime->TotalValue));
  m_AttributeBaseOriginValueTxt->SetText(Format("Base Origin: {0}", runtime->Base()));
  m_AttributeBaseValueTxt->SetText(Format("Base: {0}", runtime->BaseTotalValue));

  ModifierList modifiers;
  const auto addAll = [&](const ModifierList& some) {
    std::ranges::copy_if(some, std::back_inserter(modifiers),
                         [](const auto& modifier) { return modifier->Value() != 0; });
  };
  addAll(runtime->ModifiersBase());
  // Marks where base modifiers end: with 2 base and 3 others, indices 0 and 1 are labelled Base.
  // Zero values are already left out of the count.
  const size_t baseModifiers = modifiers.size();
  addAll(runtime->Modifiers());

  ShowFirstParts(m_ModifiersPools, static_cast<int>(modifiers.size()));
  // Stops at the shorter of the two, so modifiers beyond the available parts are not shown.
  for (size_t i = 0; i < std::min(modifiers.size(), m_ModifiersPools.size()); ++i) {
    m_ModifiersPools[i]->SetData(*modifiers[i], i < baseModifiers);
  }
}

void PopupDebugAttributeCheatSheet::OnCreate() {
  BasePopup::OnCreate();
  filterAttribute->onValueChanged.Subscribe(this, &PopupDebugAttributeCheatSheet::OnChangeValueListener);
}

Task<> PopupDebugAttributeCheatSheet::Initialize(Args args) {
  args.Read(_agentAttributes);
  SetUp();
  return BasePopup::Initialize(std::move(args));
}

void PopupDebugAttributeCheatSheet::SetUp() {
  // Comes first, because the choice of rows below depends on up-to-date totals.
  _agentAttributes.attribute->ForceRecalculateAllModifiers();
  std::vector<std::shared_ptr<AttributeRuntime>> shown;
  for (const auto& [type, stat] : _agentAttributes.attribute->AllAttribute()) {
    // A total of 0 still gets a row if modifiers are present, for instance +5 and -5.
    if (stat->TotalValue != 0 || !stat->Modifiers().empty()) shown.push_back(stat);
  }
  // Emptied before the rows are refilled, or a second SetUp would leave old entries in the
  // filter's list.
  _currents.clear();
  ShowRows<UIDebugAttribute>(content, attributeTemplate.key, shown, [this](UIDebugAttribute& row, const auto& stat) {
    row.SetData(stat);
    _currents.emplace_back(&row);
  });
  // Applies text already in the field to the new rows.
  OnChangeValueListener(filterAttribute->Text());
}

void PopupDebugAttributeCheatSheet::OnChangeValueListener(const std::string& value) {
  // Matches any part of the name, case included; empty text shows every row.
  for (const auto& row : _currents) ShowPart(row, EnumName(row->Type()).find(value) != std::string::npos);
}
