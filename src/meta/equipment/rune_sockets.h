#pragma once

#include "config/runes/rune_table.h"
#include "meta/equipment/worn_slots.h"

class BaseButton;
class RuneState;

/// A socket for a rune.
class UISlotRune : public UIWornSlot {};

/// The worn runes of one shape, to choose one from.
class RuneEquipChangeTypeView : public Component {
 public:
  using EquipAction = std::function<void(std::shared_ptr<RuneState>)>;

  void SetData(const std::vector<std::shared_ptr<RuneState>>& runes, EquipAction onEquip);
  void OnClick(const Ref<UIBaseItem>& item);

  ERune Type = ERune::Hexagon;
  std::vector<Ref<UISlotRune>> m_RuneItem;
  FIELDS(RuneEquipChangeTypeView, Type, m_RuneItem)

 private:
  EquipAction callbackEquip;
};

/// Asks which rune makes room for another while all the sockets of its shape are taken.
class RuneEquipChangeView : public Component {
 public:
  void SetData(ERune rune, std::shared_ptr<RuneState> itemChange, std::function<void()> onEquipSuccess);
  void OnChangeRuneSlot(const std::shared_ptr<RuneState>& chosen);

  void OnStart() override;

 private:
  std::vector<Ref<RuneEquipChangeTypeView>> m_Holders;
  Ref<UIBaseItem> target;
  Ref<BaseButton> buttonCancel;
  FIELDS(RuneEquipChangeView, m_Holders, target, buttonCancel)

  std::shared_ptr<RuneState> itemTarget;
  std::function<void()> callbackEquipSuccess;
};

/// An item to choose that also tells about itself.
class RuneEquipChangeSlotItem : public Component {
 public:
  void SetData(ItemPtr item, UIBaseItem::ClickAction onClick) {
    baseItem->SetData(std::move(item), std::move(onClick)).Forget();
  }

 private:
  Ref<UIBaseItem> baseItem;
  FIELDS(RuneEquipChangeSlotItem, baseItem)
};
