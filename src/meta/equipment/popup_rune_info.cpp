/*
 * Shows one rune in a popup and lets its owner set it or take it out. Initialize stores the rune
 * and fills the view from it. The wear buttons change the inventory record first, then publish
 * messages and close the popup. When no socket is free and no twin is worn, setting changes
 * nothing here: a message passes the rune on so that the choice can be made elsewhere.
 */
#include "domain/items/rune_state.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "meta/items/wearable_info_popup.h"
#include "platform/core/bus.h"
#include "server/sync/profile_messages.h"
#include "ui/framework/widgets/show.h"

namespace Inventories = PlayerDataInventoryExtension;

/// Tells about a rune (its argument). The player can set his own and take them out.
class PopupRuneInfor : public WearableInfoPopup {
 public:
  Task<> Initialize(Args args) override {
    // Refresh reads the rune, so it has to be stored first.
    data = args.Get<std::shared_ptr<RuneState>>(0);
    Refresh();
    return WearableInfoPopup::Initialize(args);
  }

  void HandleOnClickButtonEquip() override {
    if (!IsOwned()) return;
    if (NeedsChoice()) {
      // Only the flag tells this message from the one sent after a real change; the rune is still
      // not worn at this point.
      Bus::Publish(ChangeStageRuneState{data, true});
      return Close();
    }
    Inventories::DoEquipRune(*data);
    AnnounceAndClose();
  }

  void HandleOnClickButtonbuttonUnequip() override {
    if (!IsOwned()) return;
    Inventories::DoUnequipRune(*data);
    AnnounceAndClose();
  }

 private:
  static RuneInventoryRoammingData& Runes() { return *PlayerData::Manager().RuneInventoryRoammingData; }
  bool IsOwned() const { return data->uniqueKey > 0; }
  bool IsFull() const { return Runes().IsFull(data->Definition().RuneType); }
  bool HasTwin() const { return Runes().HasRuneEquipedID(data->Definition()) != nullptr; }
  /// Of the rune that makes room. A twin always does.
  bool NeedsChoice() const { return IsFull() && !HasTwin(); }

  void Refresh() {
    const RuneData& definition = data->Definition();
    ShowHeader(data, data->rarity, definition.GetLocalizeStringTitle(), definition.GetLocalizeStringDescription());
    data->InitCache();
    const ModifierPresets& stats = data->MainAttribute();
    ShowFirstParts(baseAttributeLine, static_cast<int>(stats.size()));
    // The shorter list sets the end: three stats over two lines fill two, one stat fills one.
    for (size_t i = 0; i < std::min(stats.size(), baseAttributeLine.size()); ++i) {
      baseAttributeLine[i]->SetData(*stats[i]);
    }
    rarityAttributeLine->SetData(data->rarity, data->RarityAffixes(), false);
    ShowWearButtons(IsOwned(), data->IsEquipped(), HasTwin() || IsFull());
    ShowPart(_switchNoti, false);
  }

  // Called once the record has changed, so listeners that read it see the new state.
  void AnnounceAndClose() {
    Bus::Publish(CheckNotiChangePower{});
    Bus::Publish(ChangeStageRuneState{data});
    Bus::Publish(UserUpdateRune{});
    Close();
  }

  std::vector<Ref<UIBaseAttributeLine>> baseAttributeLine;
  FIELDS(PopupRuneInfor, baseAttributeLine)

  std::shared_ptr<RuneState> data;
};

REGISTER_COMPONENT(PopupRuneInfor)
