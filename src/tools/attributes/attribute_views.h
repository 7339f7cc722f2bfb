/*
 * Declares the rows and the observers that keep them in step with one agent. Rows hold references
 * to their widgets and know nothing of the agent: they draw what they are given. Observers keep
 * the lists of rows, create them from a prefab and pass on what the agent's events report.
 */
#pragma once

#include <string>
#include <vector>

#include "combat/attributes/attribute_modifier.h"
#include "combat/vitals/agent.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Button;
class Image;
class Label;

// What the attribute bench shows of its first agent.

/// One stat, with buttons that change it.
class AttributeUiAttributeRow : public Component {
 public:
  void Init(std::string label, float current, float max, bool showMax, bool hideButtons, AttributeType att);
  // max goes unused unless Init asked for it to be shown.
  void Refresh(float current, float max);
  void HideButtons() { ShowButtons(false); }
  void UnHideButtons() { ShowButtons(true); }
  void PressedAdd() { OnPressedAdd(m_myType); }
  void PressedSubtract() { OnPressedSubtract(m_myType); }

  void OnCreate() override;

  // The row leaves the stat alone; a listener has to make the change.
  Event<AttributeType> OnPressedAdd;
  Event<AttributeType> OnPressedSubtract;

 private:
  void ShowButtons(bool show);

  // What a button press reports; it stays ExpMax until Init has run.
  AttributeType m_myType = AttributeType::ExpMax;
  bool m_showMax = false;
  Ref<Button> ButtonAdd;
  Ref<Button> ButtonSubtract;
  Ref<Label> TextName;
  Ref<Label> TextValue;
  FIELDS(AttributeUiAttributeRow, ButtonAdd, ButtonSubtract, TextName, TextValue)
};

/// The modifiers of one preset: how many there are and how long they last.
class AttributeUiModifierRow : public Component {
 public:
  // Starts the countdown from the preset's own duration.
  void Init(ModifierPresetPtr preset, int stackSize);
  void SetTime(float seconds);
  void SetStack(int count);
  void SetDescription(std::string words);
  void ReduceTimeByDeltaTime();

  // The key by which the observer finds the row again.
  ModifierPresetPtr Preset;
  int StackSize = 0;

 private:
  // Seconds left as shown, counted down here and not read back from the modifier.
  float m_time = 0;
  Ref<Image> ImageIcon;
  Ref<Label> TextSeconds;
  Ref<Label> TextStacks;
  Ref<Label> TextDescription;
  FIELDS(AttributeUiModifierRow, ImageIcon, TextSeconds, TextStacks, TextDescription)
};

/// Lists the agent's modifiers as they are announced.
class AttributeUiModifiersObserver : public Component {
 public:
  void BindToAgent(Ref<IAgent> subject);
  void AddModifier(const ModifierPtr& mod);
  void RemoveModifier(const ModifierPtr& mod);

  void OnCreate() override;
  void OnFrame() override;

 private:
  Ref<AttributeUiModifierRow> RowOf(const AttributeModifierRuntime& mod) const;

  Ref<IAgent> Subject;
  // One row for each preset, not for each modifier.
  std::vector<Ref<AttributeUiModifierRow>> Modifiers;
  Ref<Transform> Grid;
  AssetRef UiRowPrefab;
  FIELDS(AttributeUiModifiersObserver, Grid, UiRowPrefab)
};

/// Shows the agent's level and vitals.
class AttributeUiObserver : public Component {
 public:
  void BindToAgent(Ref<IAgent> agent);
  // Needs a bound agent and its rows, so it may run only after BindToAgent.
  void RefreshAll();

  void OnCreate() override;

 private:
  void OnVitalsChanged();
  void OnAttributesChanged(AttributeType att);
  void OnAddPressed(AttributeType att) { Change(att, 1); }
  void OnSubtractPressed(AttributeType att) { Change(att, -1); }
  // step is 1 or -1, from the two buttons.
  void Change(AttributeType att, int step);

  Ref<IAgent> Subject;
  std::vector<Ref<AttributeUiAttributeRow>> AttributeRows;
  Ref<Transform> AttributeGrid;
  AssetRef UiRowPrefab;
  FIELDS(AttributeUiObserver, AttributeGrid, UiRowPrefab)
};
