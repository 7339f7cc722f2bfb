#pragma once

#include "meta/workshop/fuse_kind.h"
#include "ui/framework/items/item_view.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/windows/base_menu.h"

class Animator;
class FigureGraphic;
class QuestManager;
class UIBaseItem;
class UIInventory;
class UIListBaseItem;
enum class AttributeType;

/// What a fuse would make, and how that compares with the main piece.
class UIFuseGain : public Component {
 public:
  void SetData(const std::string& name, ItemRarity rarity, AttributeType stat, const std::string& before,
               const std::string& after);

 private:
  Ref<Image> rarityTag;
  Ref<Label> textRarity;
  Ref<Label> textName;
  Ref<Image> icon;
  Ref<Label> textBefore;
  Ref<Label> textAfter;
  FIELDS(UIFuseGain, rarityTag, textRarity, textName, icon, textBefore, textAfter)
};

/// The smith's screen, for equipment and for runes. The player chooses a main piece from the grid, fills the slots that
/// its recipe asks for, and fuses; or fuses every group of copies at once.
class FuseMenu : public BaseMenu {
 public:
  Task<> Initialize(Args args) override;
  Task<> WillPopExit(Args args) override;
  Task<> WillPopEnter(Args args) override;
  void Refresh();

  void Inject(Scope& scope) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;

 protected:
  explicit FuseMenu(const FuseKind& kind) : kind(kind) {}

  /// What the grid offers.
  virtual ItemList ListItems() = 0;
  /// Shows a slot that takes any item of the main piece's slot or shape.
  virtual void ShowAnyOfKind(IBaseItem& view) = 0;
  virtual void ShowGain(UIFuseGain& gain) = 0;
  virtual Task<> ShowForged(const ItemPtr& item) = 0;
  /// Marks an item of the grid.
  virtual void MarkItem(IBaseItem& view);

  bool CanAddMaterialItem(const ItemPtr& item) const;

  Ref<FigureGraphic> m_BlacksmithMan;
  std::string m_IdleAnimation;
  std::string m_FusableAnimation;
  Ref<Animator> m_FuseAnimator;
  Ref<UIBaseItem> UIItemResult;
  Ref<UIFuseGain> gain;
  Ref<UIListBaseItem> UIListItemSpent;
  Ref<BaseButton> buttonFuse;
  Ref<SceneObject> goDesc;
  std::vector<Ref<SceneObject>> fxCanFuse;
  Ref<UIInventory> inventory;
  float TimeDelayShowPopup = 0;
  Ref<SceneObject> FX;
  Ref<BaseButton> _quickFuseButton;
  FIELDS(FuseMenu, m_BlacksmithMan, m_IdleAnimation, m_FusableAnimation, m_FuseAnimator, UIItemResult, gain,
         UIListItemSpent, buttonFuse, goDesc, fxCanFuse, inventory, TimeDelayShowPopup, FX, _quickFuseButton)

  const FuseKind& kind;
  ItemList itemSpents = ItemList(3);  // the main piece and the materials, with nulls for the empty slots
  ItemPtr _itemTarget;                // the main piece
  ItemPtr _itemResult;
  InventoryCategory _equipmentType = InventoryCategory::All;

 private:
  int SlotCount() const;
  bool IsFull() const;
  void EmptySlots();
  void ShowResult();
  Task<> ShowSlot(int index);
  void ShowGrid();
  void PlayForge(bool forging);

  void HandleOnClickInventory(const Ref<UIBaseItem>& cell);
  void HandleOnClickSlot(const Ref<UIBaseItem>& slot);
  Task<> ClickButtonFuse();
  void ClickButtonQuickFuse();
  static void Announce();

  const EquipmentFuseRule* _ruleCache = nullptr;
  bool _canClickButtonFuse = true;
  bool isForging = false;
  Ref<QuestManager> questManager;
};
