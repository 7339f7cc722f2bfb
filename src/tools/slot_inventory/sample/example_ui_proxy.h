/*
 * Declares a replaceable singleton around one wrapper object, whose active state is itself the
 * record of whether the panel is shown.
 */
#pragma once

#include "foundation/helpers/singleton.h"
#include "tools/slot_inventory/ui/inventory_ui.h"

/// The sample's character panel. It also opens with a merchant.
class ExampleUiProxy : public Singleton<ExampleUiProxy, SingletonPolicy::Replaceable> {
 public:
  void OnCreate() override;
  // The panel starts closed, whatever state the scene gave the wrapper.
  void OnStart() override { Hide(); }

  bool CharacterPanelIsShown() const { return WrapperObject->IsActiveSelf(); }
  void Show();
  void Hide();
  void Toggle() { CharacterPanelIsShown() ? Hide() : Show(); }

 private:
  Ref<SceneObject> WrapperObject;
  Ref<InventoryUi> SelectOnShow;
  FIELDS(ExampleUiProxy, WrapperObject, SelectOnShow)
};
