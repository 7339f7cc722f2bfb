#pragma once

#include <string>
#include <vector>

#include "combat/attributes/agent_attributes.h"
#include "ui/framework/windows/base_popup.h"

class Label;
class TextInput;

/// The argument of "PopupAttributeCheatSheet".
struct WrapCheatSheetAttribute {
  Ref<AgentAttributes> attribute;
};

class UIDebugAttributeModifier : public Component {
 public:
  void SetData(const AttributeModifierRuntime& data, bool isModBase);

 private:
  Ref<Label> m_OperatorTypeTxt;
  Ref<Label> m_ValueTxt;
  Ref<Label> m_SourceTxt;
  FIELDS(UIDebugAttributeModifier, m_OperatorTypeTxt, m_ValueTxt, m_SourceTxt)
};

/// One stat, and as many of its modifiers as the layout has lines for.
class UIDebugAttribute : public Component {
 public:
  void SetData(std::shared_ptr<const AttributeRuntime> shown);
  AttributeType Type() const { return runtime->Type; }

 private:
  std::shared_ptr<const AttributeRuntime> runtime;
  Ref<Label> m_AttributeNameTxt;
  Ref<Label> m_AttributeValueTxt;
  Ref<Label> m_AttributeBaseOriginValueTxt;
  Ref<Label> m_AttributeBaseValueTxt;
  std::vector<Ref<UIDebugAttributeModifier>> m_ModifiersPools;
  FIELDS(UIDebugAttribute, m_AttributeNameTxt, m_AttributeValueTxt, m_AttributeBaseOriginValueTxt,
         m_AttributeBaseValueTxt, m_ModifiersPools)
};

/// A fighter's stats as they were when it opened.
class PopupDebugAttributeCheatSheet : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void OnCreate() override;

  void SetUp();
  /// Shows the stats whose names contain the text, in the same case.
  void OnChangeValueListener(const std::string& value);

 private:
  AssetRef attributeTemplate;
  Ref<Transform> content;
  Ref<TextInput> filterAttribute;
  FIELDS(PopupDebugAttributeCheatSheet, attributeTemplate, content, filterAttribute)

  WrapCheatSheetAttribute _agentAttributes;
  std::vector<Ref<UIDebugAttribute>> _currents;
};
