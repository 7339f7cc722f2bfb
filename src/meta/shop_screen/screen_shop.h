#pragma once

#include "config/enums/feature.h"
#include "config/enums/shop_tab_type.h"
#include "ui/framework/windows/base_loading_menu.h"

class IFeatureTutorialService;
class ScrollView;
class UIListButtonTab;

namespace ShopTabTypeExtensions {

/// The feature that opens the tab. `None` stands for one that is always open.
EFeature ParseToFeature(ShopTabType type);
bool IsUnlockedFeature(ShopTabType type);

}  // namespace ShopTabTypeExtensions

/// The shop. A tab shows once its page and its feature are built. Arguments: the tab to open, which is otherwise the
/// last one, and what to do when the shop has closed.
class ScreenShop : public BaseLoadingMenu {
 public:
  /// Opens the shop on that tab, or on the last one. An open shop only changes its tab.
  static Task<> Open(std::optional<ShopTabType> tab = {});

  ShopTabType TabType() const { return static_cast<ShopTabType>(TabSelect); }
  void OnClickTab(ShopTabType newTab);

  Task<> Refresh() override;
  std::string GetKey(int index) override;

  void Inject(Scope& scope) override;
  void OnStart() override;
  Task<> Initialize(Args args) override;
  void DidPushEnter(Args args) override;
  void DidPopEnter(Args args) override;
  void DidPopExit(Args args) override;

 protected:
  std::string MusicName() const override;

 private:
  /// The selected tab, or the currencies if it needs the network and there is none.
  ShopTabType ValidateTabType();
  void OnClickFailedTab(int index) const;
  Task<> ScrollCurrenciesToStart();
  /// Leads to the summons.
  Task<> RunTutorial();
  /// Leads a player with a silver key to its chest.
  Task<> LeadToSilverChest();

  Ref<UIListButtonTab> ListButtonTab;
  Ref<ScrollView> scrollrect;
  FIELDS(ScreenShop, ListButtonTab, scrollrect)

  std::vector<bool> canClick;
  bool isFirstShow = false;
  bool hasBeenLedToChest = false;
  std::function<void()> _onClose;
  Ref<IFeatureTutorialService> sFeatureTut;
};
