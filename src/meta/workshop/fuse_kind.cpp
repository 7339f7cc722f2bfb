/*
 * Implements what differs between fusing equipment and fusing runes: where the items are kept, how
 * they are worn, how their step is changed, and what quests and analytics are told. Callers hold a
 * FuseKind reference and pass plain BaseItems, which each kind casts back to its own state class.
 * An item of the wrong kind therefore mostly ends in a bad_cast exception. Apart from the
 * constants set at construction the kinds hold no state, as the inventories are fetched from
 * PlayerData at each call.
 */
#include "meta/workshop/fuse_kind.h"

#include "combat/heroes/hero_controller.h"
#include "config/quests/quest_types.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "meta/quests/quest_manager.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"

namespace Inventories = PlayerDataInventoryExtension;

namespace {

constexpr char kNoSource[] = "NULL";

void ReportToAll(CategoryTypeItem type, int item, int key, int level, const std::string& action,
                 const std::string& rarity) {
  ZQAnalyticsService::equipment_all(EnumName(type), item, key, level, action, rarity, kNoSource);
}

class EquipmentKind : public FuseKind {
 public:
  EquipmentKind()
      : FuseKind(ItemFuseRule::Accessory, ZQAnalyticsServiceSource::equipment_fuse, false,
                 QuestType::FuseAnyEquipment) {}

  // Kits are left out, since they serve as materials and not as main pieces.
  ItemList Owned() const override { return {Inventory().Items.begin(), Inventory().Items.end()}; }
  bool IsWorn(const BaseItem& item) const override {
    // The pointer form of the cast lets a kit among the materials count as not worn, where a
    // reference cast would throw.
    const auto* state = dynamic_cast<const ItemState*>(&item);
    return state && state->IsEquiped();
  }
  void PutOn(BaseItem& item) const override { Inventories::DoEquip(State(item)); }
  void TakeOff(BaseItem& item) const override { Inventories::DoUnequip(State(item), false); }

  void SetStep(BaseItem& item, ItemRarity rarity, int star) const override {
    ItemState& state = State(item);
    const int level = Utils::GetItemLevelSlot(state);
    // Samples carry the key -1, so changing their step leaves the inventory's cache alone.
    const bool isOwned = state.uniqueKey > 0;
    // The item leaves the cache while it still has its old rarity and star, and returns once the
    // new ones are set. Changing it in between keeps the cache from holding an entry made for the
    // old step.
    if (isOwned) Inventory().RemoveCacheItem(state);
    state.SetData(rarity, star, level);
    if (isOwned) Inventory().AddItemCache(state);
    // Comes last, because the bonus is worked out from the item as it is after the change.
    state.UpdateBonusMastery(level, HeroController::GetBonusMastery(state));
  }

  void TellQuests(QuestManager& quests, const BaseItem& worn) const override {
    quests.Trigger(QuestType::EquipEquipmentRarity, 1, {}, true,
                   static_cast<int>(dynamic_cast<const ItemState&>(worn).rarity));
    quests.TriggerQuestEquipEquipmentRarityPlus();
  }

  void Report(const BaseItem& item, EquipmentProgressionAction action) const override {
    ReportState(item, action, kNoSource);
  }
  void ReportMaterial(const BaseItem& item) const override {
    constexpr auto kUsed = EquipmentProgressionAction::UseToFuse;
    // Kits have no ItemState to read a rarity from, so they are reported to the common event
    // alone. Their key is -1, and the rarity text is the branch type followed by a 0.
    if (item.ItemType != ItemType::Kit) return ReportState(item, kUsed, "null");
    ReportToAll(CategoryTypeItem::equipment_kit, -1, item.DbKey, 0, EnumSnakeName(kUsed),
                Format("{0}0", item.BranchType));
  }

 private:
  static InventoryRoammingData& Inventory() { return *PlayerData::Manager().InventoryRoammingData; }
  static ItemState& State(BaseItem& item) { return dynamic_cast<ItemState&>(item); }

  static void ReportState(const BaseItem& item, EquipmentProgressionAction action, const char* source) {
    const std::string rarity = dynamic_cast<const ItemState&>(item).GetRarityAnalytics();
    ZQAnalyticsService::equipment(item.uniqueKey, item.DbKey, 0, EnumSnakeName(action), rarity, source);
    ReportToAll(CategoryTypeItem::equipment, item.uniqueKey, item.DbKey, 0, EnumSnakeName(action), rarity);
  }
};

class RuneKind : public FuseKind {
 public:
  RuneKind() : FuseKind(ItemFuseRule::Rune, ZQAnalyticsServiceSource::rune_fuse, true, QuestType::FuseAnyRune) {}

  ItemList Owned() const override {
    const auto& runes = PlayerData::Manager().RuneInventoryRoammingData->Items;
    return {runes.begin(), runes.end()};
  }
  // Runes take no kits as materials, so the reference cast is enough here.
  bool IsWorn(const BaseItem& item) const override { return dynamic_cast<const RuneState&>(item).IsEquipped(); }
  void PutOn(BaseItem& item) const override { Inventories::DoEquipRune(State(item)); }
  void TakeOff(BaseItem& item) const override { Inventories::DoUnequipRune(State(item)); }
  void SetStep(BaseItem& item, ItemRarity rarity, int star) const override { State(item).SetData(rarity, star); }

  void TellQuests(QuestManager& quests, const BaseItem& worn) const override {
    quests.Trigger(QuestType::EquipRuneRarity, 1, {}, true,
                   static_cast<int>(dynamic_cast<const RuneState&>(worn).rarity));
  }

  void Report(const BaseItem& item, EquipmentProgressionAction action) const override {
    const std::string rarity = ReportRune(item, action);
    ReportToAll(CategoryTypeItem::rune, item.uniqueKey, item.DbKey, -1, EnumSnakeName(action), rarity);
  }
  // A used rune goes to the rune event alone, while Report also sends the common one.
  void ReportMaterial(const BaseItem& item) const override { ReportRune(item, EquipmentProgressionAction::UseToFuse); }

 private:
  static RuneState& State(BaseItem& item) { return dynamic_cast<RuneState&>(item); }

  // Returns the rarity text so that Report can use it again for the common event.
  static std::string ReportRune(const BaseItem& item, EquipmentProgressionAction action) {
    const std::string rarity = dynamic_cast<const RuneState&>(item).GetRarityAnalytics();
    ZQAnalyticsService::rune(item.uniqueKey, item.DbKey, EnumSnakeName(action), rarity, kNoSource);
    return rarity;
  }
};

}  // namespace

ItemPtr FuseKind::MakeSample(const BaseItem& item, ItemRarity rarity, int star) const {
  const ItemPtr copy = item.Clone();
  // The copy must lose its key and its slot before SetStep runs. With the original's key,
  // equipment would be taken for an owned item and the sample would enter the inventory's cache.
  copy->uniqueKey = -1;
  if (auto* equipment = dynamic_cast<ItemState*>(copy.get())) equipment->slotIndex = -1;
  if (auto* rune = dynamic_cast<RuneState*>(copy.get())) rune->slotIndex = -1;
  SetStep(*copy, rarity, star);
  return copy;
}

// Built at the first call and kept until the program ends, so a menu can hold the reference for as
// long as it lives.
const FuseKind& FuseKind::Equipment() {
  static const EquipmentKind kKind;
  return kKind;
}

const FuseKind& FuseKind::Runes() {
  static const RuneKind kKind;
  return kKind;
}
