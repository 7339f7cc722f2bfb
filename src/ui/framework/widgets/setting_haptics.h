/*
 * Declares a switch that draws its state as one of two objects and a localized text, and hands
 * each change to a callback.
 */
#pragma once

#include <functional>

#include "platform/assets/string_tables.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Button;
class Label;

/// The switch for vibration. Its owner stores the choice.
class UISettingHaptics : public Component {
 public:
  using OnHapticsChanged = std::function<void(bool)>;

  void SetUp(bool active, OnHapticsChanged changed);
  void Refresh();
  void OnClicked();

  void OnStart() override;

 private:
  Ref<Button> button;
  Ref<Label> activeText;
  Ref<SceneObject> activeGO;
  Ref<SceneObject> deActiveGO;
  LocalizedString onLocalize;
  LocalizedString offLocalize;
  FIELDS(UISettingHaptics, button, activeText, activeGO, deActiveGO, onLocalize, offLocalize)

  OnHapticsChanged onChanged;
  // Holds until SetUp replaces it. onChanged is still empty then, so OnClicked tests it before the
  // call.
  bool isActive = true;
};
