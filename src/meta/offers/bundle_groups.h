#pragma once

#include <memory>
#include <vector>

#include "config/shop/offers.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BundleRuntime;
class IAPController;
class UINoti;

/// The offers of one category.
struct BundleCategoryDatas {
  /// Whether one of the offers is counting down.
  bool HasContent() const;
  // Those that are on offer, or count down, come first. These give their number.
  int SortShown();
  int SortCountingDown();

  BundleCategory id = BundleCategory::None;
  std::vector<std::shared_ptr<BundleRuntime>> bundles;
};

/// The main menu's button of a category of offers. Its badge tells of a new offer until it is opened.
class UIButtonBundleGroup : public BaseButtonExtendAction {
 public:
  void SetData(std::shared_ptr<BundleCategoryDatas> category);
  void OnClicked() override;

 private:
  Ref<Label> m_NameGroupTxt;
  Ref<Image> m_SpriteIcon;
  Ref<UINoti> m_Noti;
  FIELDS(UIButtonBundleGroup, m_NameGroupTxt, m_SpriteIcon, m_Noti)

  std::shared_ptr<BundleCategoryDatas> data;
};

/// Shows a button for each category that has something on offer.
class UIButtonBundleGroupMainMenu : public Component, public IRefresh {
 public:
  Task<> OnRefresh() override;
  void Inject(Scope& scope) override;

 private:
  std::vector<Ref<UIButtonBundleGroup>> m_AllButtons;
  FIELDS(UIButtonBundleGroupMainMenu, m_AllButtons)

  std::vector<std::shared_ptr<BundleCategoryDatas>> m_Categories;
  Ref<IAPController> iapController;
};
