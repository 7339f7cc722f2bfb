#pragma once

#include "domain/items/item_state.h"
#include "meta/items/wearable_info_popup.h"

class IFeatureTutorialService;
class QuestManager;
class UIResourceItem;
enum class ETutorialCategory;
struct EquipmentLevelUpItem;

/// Tells about a piece of equipment (its argument). The player can put on and take off his own, and raise the level of
/// the slot in which he wears it: that of everything that will ever go there.
class PopupEquipmentInfo : public WearableInfoPopup {
 public:
  Task<> Initialize(Args args) override;
  void Refresh();
  /// Pays for one level of the slot, in `spent`, but leaves the level to the caller.
  bool UpgradeItem(ItemList& spent, bool refreshNoti, bool showNoti);
  void HandleOnClickButtonbuttonUpgrade() { Upgrade(1, true); }
  /// As many levels as the player can pay.
  void HandleOnClickButtonQuickUpgrade();
  void HandleOnClickButtonEquip() override;
  void HandleOnClickButtonbuttonUnequip() override;
  /// Raises the item itself to the next rarity.
  void FuseEquipment();
  Task<> RunTutorial();

  void Inject(Scope& scope) override;
  void OnCreate() override;
  void OnEnable() override;
  void DidPushEnter(Args args) override;
  void DidPopExit(Args args) override;

 private:
  EquipmentType Type() const;
  int Level() const;
  bool IsOwned() const { return data->uniqueKey > 0; }
  const EquipmentLevelUpItem& NextLevel() const;
  std::shared_ptr<ItemState> Worn() const;

  void RefreshOwned();
  void ShowLevel();
  void ShowUpgrade();
  void Upgrade(int levels, bool showNoti);
  void AnnounceUpgrade(int levels, const ItemList& spent);
  void AnnounceWear();
  Task<> ShowStep(ETutorialCategory tutorial);

  Ref<Label> textLevel;
  Ref<UIBaseAttributeLine> baseAttributeLine;
  std::vector<Ref<SceneObject>> nextLevelParts;  // of that line
  Ref<Label> textNextLevel;
  Ref<SceneObject> goUpgrade;
  Ref<SceneObject> fxUpgrade;
  std::vector<Ref<SceneObject>> notiUpgrade;
  std::vector<Ref<UIResourceItem>> _requireResourceUpgrade;
  Ref<BaseButton> _upgradeButton;
  Ref<BaseButton> _quickUpgradeButton;
  FIELDS(PopupEquipmentInfo, textLevel, baseAttributeLine, nextLevelParts, textNextLevel, goUpgrade, fxUpgrade,
         notiUpgrade, _requireResourceUpgrade, _upgradeButton, _quickUpgradeButton)

  std::shared_ptr<ItemState> data;
  Ref<QuestManager> questManager;
  Ref<IFeatureTutorialService> sTut;
};
