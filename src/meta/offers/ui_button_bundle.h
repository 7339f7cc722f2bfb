#pragma once

#include <memory>

#include "ui/framework/windows/ui_base_tab_content.h"

class BundleRuntime;
class Button;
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
