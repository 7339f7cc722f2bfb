#pragma once

#include <memory>

#include "ui/framework/windows/ui_base_tab_content.h"

class BundleRuntime;
class Button;
class IAPController;
class Image;
class Label;
class UITimeRemain;

/// The main menu's button of one offer.
class UIButtonBundle : public Component, public IRefresh {
 public:
  void SetData(std::shared_ptr<BundleRuntime> offer);
  Task<> OnRefresh() override;
  void OnCreate() override;

 private:
  Ref<Image> icon;
  Ref<Label> textName;
  Ref<UITimeRemain> TimeRemain;
  Ref<Button> buttonClick;
  FIELDS(UIButtonBundle, icon, textName, TimeRemain, buttonClick)

  std::shared_ptr<BundleRuntime> bundle;
};

/// A place in the main menu for the best offer that is made for it.
class UIBundleSlot : public Component, public IRefresh {
 public:
  Task<> OnRefresh() override;
  void Inject(Scope& scope) override;

 private:
  int slotShow = 1;
  Ref<UIButtonBundle> button;
  FIELDS(UIBundleSlot, slotShow, button)

  Ref<IAPController> offers;
};
