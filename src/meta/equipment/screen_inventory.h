#pragma once

#include "domain/messages/menu_messages.h"
#include "ui/framework/windows/base_loading_menu.h"

class GameData;
class IFeatureTutorialService;
class UIBaseItem;
class UIListButtonTab;
enum class EFeature;

ENUM(InventoryTab, Hero, Equipment, Rune, Pet)

namespace InventoryTabExtensions {

/// What opens the tab.
EFeature ParseFeature(InventoryTab tab);

}  // namespace InventoryTabExtensions

/// Where the player looks after heroes, gear and runes. What was on show counts as seen once the player leaves.
class ScreenInventory : public BaseLoadingMenu {
 public:
  Task<> Initialize(Args args) override;
  Task<> Refresh() override;
  std::string GetKey(int index) override;
  void OnClickTab(int index);
  void OnClickFailed(int index);
  void DidPopExit(Args args) override;
  void EnterByPopupAction() override;
  void DidPopEnter(Args args) override;
  void OnAnimatedFinished() override { RunTutorial().Forget(); }

  Task<> RunTutorial();
  /// The item of the gear page that its tutorial points at, if any.
  Task<Ref<UIBaseItem>> GetEquipmentInventory();

  void Inject(Scope& scope) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SelectTab(const RefreshTabScreenInventory& message);
  void GrantConvertedItems();
  void MarkSeen() const;

  Ref<UIListButtonTab> ListButtonTab;
  std::vector<Ref<SceneObject>> backgrounds;
  FIELDS(ScreenInventory, ListButtonTab, backgrounds)

  std::vector<bool> canClick{true, true, true, false};
  bool _isWatchEquipment = false;  // the tab was open during this visit
  bool _isWatchRune = false;
  Ref<GameData> game;
  Ref<IFeatureTutorialService> sTut;
};
