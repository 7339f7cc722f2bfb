#pragma once

#include "config/core/base_item.h"
#include "config/equipment/equipment_fuse_table.h"

class QuestManager;
enum class EquipmentProgressionAction;
enum class QuestType;

/// One of the two kinds of item that are fused, and all in which they differ there. Main pieces and materials are owned
/// items of the kind; equipment also takes kits as materials.
class FuseKind {
 public:
  static const FuseKind& Equipment();
  static const FuseKind& Runes();
  virtual ~FuseKind() = default;

  /// In the inventory's order.
  virtual ItemList Owned() const = 0;
  virtual bool IsWorn(const BaseItem& item) const = 0;
  virtual void PutOn(BaseItem& item) const = 0;
  virtual void TakeOff(BaseItem& item) const = 0;
  /// Brings the item to that step of the rarity ladder, with its stats.
  virtual void SetStep(BaseItem& item, ItemRarity rarity, int star) const = 0;

  /// A copy on that step, for show.
  ItemPtr MakeSample(const BaseItem& item, ItemRarity rarity, int star) const;

  virtual void TellQuests(QuestManager& quests, const BaseItem& worn) const = 0;
  virtual void Report(const BaseItem& item, EquipmentProgressionAction action) const = 0;
  /// Of a material that the player chose.
  virtual void ReportMaterial(const BaseItem& item) const = 0;

  const ItemFuseRule recipes;
  const char* const source;  // of what the player fuses by hand
  const bool wornGoFirst;    // in a quick fuse
  const QuestType fusedQuest;

 protected:
  FuseKind(ItemFuseRule recipes, const char* source, bool wornGoFirst, QuestType fusedQuest)
      : recipes(recipes), source(source), wornGoFirst(wornGoFirst), fusedQuest(fusedQuest) {}
};
