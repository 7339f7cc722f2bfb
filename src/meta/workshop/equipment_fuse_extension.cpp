/*
 * Decides which items may be fused together and carries the fusing out, for equipment and runes
 * alike. A `FusePiece` reduces each item to family, kind, rarity and star, which the recipes are
 * matched against, while `FuseKind` supplies what differs between the two: the owned items,
 * wearing, reports and quests. `Fuse` works on a group that the caller has chosen. `QuickFuse`
 * builds its groups itself, row by row, and pays for all materials at the end. Items are raised in
 * place, so whatever needs the old grade has to be done or copied before that.
 */
#include "meta/workshop/equipment_fuse_extension.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_fuse_table.h"
#include "config/equipment/equipment_rarity_table.h"
#include "config/runes/rune_table.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/rewards/rewards.h"
#include "meta/quests/quest_manager.h"
#include "meta/workshop/fuse_kind.h"
#include "services/analytics/analytics_enums.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/utils/item_rules.h"

// An item without a config, or of another type, leaves the family at its default, and
// `IsAllowInRule` refuses the family `None`. A kit stores its grade elsewhere: the rarity is in
// `BranchType`, the star in `Promote`, and its key serves as its kind.
FusePiece::FusePiece(const BaseItem& item) : dbKey(item.DbKey) {
  const auto set = [this](Family what, int of, ItemRarity itemRarity, int itemStar) {
    family = what;
    kind = of;
    rarity = itemRarity;
    star = itemStar;
  };
  if (const auto* equipment = dynamic_cast<const ItemState*>(&item)) {
    if (const auto config = equipment->Config()) {
      set(Family::Equipment, static_cast<int>(config->equipmentType), equipment->rarity, equipment->star);
    }
  } else if (const auto* rune = dynamic_cast<const RuneState*>(&item)) {
    if (const RuneData* config = rune->Config()) {
      set(Family::Rune, static_cast<int>(config->RuneType), rune->rarity, rune->star);
    }
  } else if (item.ItemType == ItemType::Kit) {
    set(Family::Kit, item.DbKey, ItemRarity{item.BranchType}, item.Promote);
  }
}

namespace EquipmentFuseExtension {
namespace {

bool IsRelated(EquipemntFuseSlotType slot, const FusePiece& candidate, const FusePiece& main) {
  switch (slot) {
    case EquipemntFuseSlotType::Any:
      return true;
    case EquipemntFuseSlotType::Same:
      return candidate.kind == main.kind;
    case EquipemntFuseSlotType::Copy:
      return candidate.dbKey == main.dbKey;
  }
  return false;
}

const EquipmentFuseRuleScriptableObject& Recipes() {
  return *ConfigUtils::GetDatabase<EquipmentFuseRuleScriptableObject>();
}

const EquipmentRarityData* NextStep(const FusePiece& piece) {
  return ConfigUtils::GetDatabase<EquipmentRarityDataScriptableObject>()->GetNext(piece.rarity, piece.star);
}

// The piece is read when the step is built, so it keeps the old grade even after its item has been
// raised.
struct Candidate {
  ItemPtr item;
  FusePiece piece;
};

/// One step of the quick fuse: its recipe, and the items that stand on it.
struct QuickStep {
  const EquipmentFuseRule* recipe = nullptr;
  std::vector<Candidate> candidates;

  /// The main piece at `first` with its materials, which follow it; empty when some are missing.
  ItemList FindGroup(size_t first, const std::set<ItemPtr>& consumed = {}) const {
    const Candidate& main = candidates[first];
    ItemList group{main.item};
    // Looking only behind `first` also keeps earlier main pieces out: they have been raised but
    // are not in `consumed`, and their stored piece still shows the old grade.
    for (const Candidate& material : candidates | std::views::drop(first + 1)) {
      // The group's size is also the next slot to fill. In a recipe of three parts the main piece
      // takes slot 0, the first material is matched from slot 1 on and the second from slot 2.
      if (group.size() >= recipe->rules.size()) break;
      if (!consumed.contains(material.item) &&
          IsAllowInRule(material.piece, *recipe, main.piece, static_cast<int>(group.size()))) {
        group.push_back(material.item);
      }
    }
    // A recipe of a single part would be complete with the main piece alone, and a fuse without
    // materials is refused.
    return group.size() > 1 && group.size() >= recipe->rules.size() ? group : ItemList();
  }
};

QuickStep MakeQuickStep(const FuseKind& kind, const EquipmentQuickFuseRule& row) {
  QuickStep step;
  for (const EquipmentFuseRule* recipe :
       Recipes().GetRulesExcept(kind.recipes, {EquipemntFuseSlotType::Any, EquipemntFuseSlotType::Same})) {
    const EquipmentFuseRulePart& main = recipe->rules.at(0);
    if (main.slotInclude != row.fromTarget || main.slot_star != row.fromStar) continue;
    step.recipe = recipe;
    break;
  }
  // Without a recipe there are no candidates either, so callers that go through the candidates
  // never reach `FindGroup` with a null recipe.
  if (!step.recipe) return step;
  for (const ItemPtr& item : kind.Owned()) {
    const FusePiece piece(*item);
    // Pieces without a next step are left out here, because raising them would use up materials
    // and change nothing.
    if (piece.family != FusePiece::Family::None && piece.rarity == row.fromTarget && piece.star == row.fromStar &&
        NextStep(piece)) {
      step.candidates.push_back({item, piece});
    }
  }
  // Main pieces are taken from the front, so worn pieces become mains rather than materials where
  // `wornGoFirst` is set: a worn piece with key 9 sorts as (false, 9), before an unworn one with
  // key 3 as (true, 3). Within each part, equal keys stand together.
  std::ranges::stable_sort(step.candidates, {}, [&](const Candidate& candidate) {
    return std::pair(kind.wornGoFirst && !kind.IsWorn(*candidate.item), candidate.item->DbKey);
  });
  return step;
}

const std::vector<EquipmentQuickFuseRule>& QuickRows(const FuseKind& kind) {
  return kind.recipes == ItemFuseRule::Rune ? Recipes().quickRuneFuseRules : Recipes().quickFuseRules;
}

/// Raises the main piece, which takes over the place of a material that was worn.
void RaiseInPlace(const FuseKind& kind, BaseItem& main, const ItemList& materials) {
  FuseItem(kind, main);
  bool wasWorn = false;
  for (const ItemPtr& material : materials) {
    if (material->ItemType == ItemType::Kit || !kind.IsWorn(*material)) continue;
    // Worn materials come off before the main piece goes on, and the flag puts it on once, however
    // many were worn. A main piece that is worn already stays where it is.
    kind.TakeOff(*material);
    wasWorn = true;
  }
  if (wasWorn && !kind.IsWorn(main)) kind.PutOn(main);
}

}  // namespace

// Tells whether the candidate fits one of the slots from `filled` on, so with 1 of 3 filled it
// tries slots 1 and 2. Rarity and star have to equal the slot's exactly. The family must be the
// main piece's own, except that a kit may go into equipment when its category suits the
// equipment's type.
bool IsAllowInRule(const FusePiece& candidate, const EquipmentFuseRule& rule, const FusePiece& main, int filled) {
  const bool isKit = candidate.family == FusePiece::Family::Kit && main.family == FusePiece::Family::Equipment;
  if (candidate.family == FusePiece::Family::None || (candidate.family != main.family && !isKit)) return false;
  for (size_t slot = filled; slot < rule.rules.size(); ++slot) {
    const EquipmentFuseRulePart& part = rule.rules[slot];
    if (part.slotInclude != candidate.rarity || part.slot_star != candidate.star) continue;
    // The first slot of its grade decides for a kit, whatever that slot's type.
    if (isKit) {
      return std::ranges::count(Utils::ParseEquipmentCategoryToKitCategory(EquipmentType{main.kind}),
                                KitCategory{candidate.kind}) > 0;
    }
    if (IsRelated(part.slotType, candidate, main)) return true;
  }
  return false;
}

bool IsAllowInRule(const BaseItem& candidate, const EquipmentFuseRule& rule, const ItemList& slots) {
  // The main piece counts too, so when it stands alone the search begins at slot 1, the first one
  // for a material. Without a main piece nothing is allowed.
  const auto filled = std::ranges::count_if(slots, [](const ItemPtr& item) { return item != nullptr; });
  return !slots.empty() && slots[0] && IsAllowInRule(candidate, rule, *slots[0], static_cast<int>(filled));
}

const EquipmentFuseRule* GetRecipe(ItemFuseRule recipes, const FusePiece& main) {
  return HasNextStep(main) ? Recipes().GetRule(recipes, main.rarity, main.star) : nullptr;
}

bool HasNextStep(const FusePiece& main) { return NextStep(main) != nullptr; }

void FuseItem(const FuseKind& kind, BaseItem& item) {
  // An item on the last step is left as it is.
  if (const EquipmentRarityData* next = NextStep(item)) kind.SetStep(item, next->Rarity(), next->star);
}

void Fuse(const FuseKind& kind, BaseItem& main, const ItemList& materials, QuestManager& questManager) {
  // The main piece is reported twice around the raising, first with its old grade and then with
  // the new one. The materials are given up after they have been taken off and reported.
  kind.Report(main, EquipmentProgressionAction::UseToFuse);
  RaiseInPlace(kind, main, materials);
  if (kind.IsWorn(main)) kind.TellQuests(questManager, main);
  kind.Report(main, EquipmentProgressionAction::Fuse);
  for (const ItemPtr& material : materials) kind.ReportMaterial(*material);
  Utils::SettlePrice(materials, kind.source);
  questManager.Trigger(kind.fusedQuest, 1);
}

ItemList QuickFuse(const FuseKind& kind, QuestManager& questManager) {
  ItemList fused, before, materials;
  std::set<ItemPtr> consumed;
  // From the top, so that what rises is not fused once more.
  for (const EquipmentQuickFuseRule& row : QuickRows(kind) | std::views::reverse) {
    const QuickStep step = MakeQuickStep(kind, row);
    // The last candidate has none behind it to use. With five copies and a recipe of one main and
    // two copies, the first takes the second and third, while the fourth finds just the fifth and
    // stays as it is.
    for (size_t i = 0; i + 1 < step.candidates.size(); ++i) {
      const ItemPtr& main = step.candidates[i].item;
      if (consumed.contains(main)) continue;
      const ItemList group = step.FindGroup(i, consumed);
      if (!group.empty()) {
        const ItemList used(group.begin() + 1, group.end());
        consumed.insert(used.begin(), used.end());
        materials.insert(materials.end(), used.begin(), used.end());
        // The copy preserves the old grade for the report at the end, since the next line changes
        // the main piece itself.
        before.push_back(main->Clone());
        RaiseInPlace(kind, *main, used);
        fused.push_back(main);
      }
      if (kind.IsWorn(*main)) kind.TellQuests(questManager, *main);
    }
  }
  if (fused.empty()) return {};

  // A raised piece that a later row used up is no longer a result.
  std::erase_if(fused, [&](const ItemPtr& item) { return consumed.contains(item); });
  // The price has to be settled before the copies join the list. They exist just for the reports,
  // and the player does not own them.
  Utils::SettlePrice(materials, ZQAnalyticsServiceSource::equipment_fuse);
  materials.insert(materials.end(), before.begin(), before.end());
  for (const ItemPtr& item : materials) kind.Report(*item, EquipmentProgressionAction::UseToFuse);
  for (const ItemPtr& item : fused) {
    kind.Report(*item, EquipmentProgressionAction::Fuse);
    questManager.Trigger(kind.fusedQuest, 1);
  }
  return fused;
}

// Runs the same search as `QuickFuse` with nothing consumed and stops at the first full group,
// without changing an item.
bool HasQuickFuse(const FuseKind& kind) {
  return std::ranges::any_of(QuickRows(kind), [&](const EquipmentQuickFuseRule& row) {
    const QuickStep step = MakeQuickStep(kind, row);
    return std::ranges::any_of(std::views::iota(size_t{0}, step.candidates.size()),
                               [&](size_t first) { return !step.FindGroup(first).empty(); });
  });
}

}  // namespace EquipmentFuseExtension
