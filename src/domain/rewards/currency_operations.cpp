/*
 * Credits and debits items in the player's records, with a separate route for each kind of item. A
 * list credit checks every item against the tables, converts what has to be converted (surplus
 * heroes and artifacts into shards, a stack of gear into single instances) and passes the results
 * to the single-item overload, which writes the record, saves it if asked and raises events.
 * Debits branch by kind as well, and plain amounts end in the overload that takes a type, a
 * quantity and an id. The balance checks stand apart from the debits, so a caller has to ask
 * before it spends.
 */
#include "domain/rewards/currency_operations.h"

#include <algorithm>
#include <cstdlib>

#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/runes/rune_table.h"
#include "config/summons/summon_table.h"
#include "config/tables/account_table.h"
#include "config/tables/random_item_table.h"
#include "domain/items/artifact_state.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/reward_tracking.h"
#include "platform/core/bus.h"

using ConfigUtils::GetDatabase;

namespace PlayerDataCurrencyExtension {
namespace {

// Paid for each surplus copy: three copies of a hero still locked give the hero and 2 * 10 = 20
// shards.
constexpr int kShardsPerDuplicate = 10;

// A type of its own, because the shared instance is looked up by type in `CallbackEarnBaseItem`.
struct EarnedItems : Event<BaseItem, std::string> {};

// `slot` is the holder that wraps a record, hence `slot.Save()` with a dot where the record itself
// is reached by an arrow.
void SaveIf(bool save, auto& slot) {
  if (save) slot.Save();
}

// For artifacts and their shards alike, `DbKey` is the number of the `ArtifactType`.
ArtifactType ArtifactOf(const BaseItem& item) { return static_cast<ArtifactType>(item.DbKey); }

// The item is taken by value, so the changes land on a copy and the caller's item keeps its type
// and quantity.
BaseItem As(ItemType type, int64_t quantity, BaseItem item) {
  item.ItemType = type;
  item.Quantity = quantity;
  return item;
}

/// Turns experience into levels, up to the last row; the rest stays in the balance.
void RaiseAccountLevel(int64_t& experience) {
  auto& account = PlayerData::Manager().AccountRoamingData;
  const auto& rows = GetDatabase<AccountScriptableObject>()->accountConfigDatas;
  int level = account->Level();
  // A row holds the cost of leaving its level, and the comparison is strict. With costs of 100 and
  // 200 in the first two of three rows, 350 at level 0 pays 100, then 200, and stops at level 2
  // with 50 left, as the last row's cost is not charged. Exactly 100 at level 0 raises nothing. A
  // negative level skips the loop.
  for (; level >= 0 && level + 1 < std::ssize(rows) && experience > rows[level].expRequire; ++level) {
    experience -= rows[level].expRequire;
  }
  account->SetLevel(level);
  account.Save();
}

void CreditAmount(const BaseItem& item, const CreditOptions& options) {
  PlayerData& player = PlayerData::Manager();
  // A reference into the record: both the addition and the cost of new levels change the stored
  // balance, so no write-back follows.
  int64_t& balance = player.CurrencyRoammingData->GetCurrency(item.ItemType, item.DbKey).value;
  // The grant has given that experience to the running pass already.
  if (item.ItemType != ItemType::BattlePassExp) balance += item.Quantity;
  // Must come after the addition and before the save, so that the saved balance is what the new
  // levels left over.
  if (item.ItemType == ItemType::ExpAccount) RaiseAccountLevel(balance);
  SaveIf(options.saveNow, player.CurrencyRoammingData);
  // Both events carry the amount credited, not the new balance. The option silences only this one;
  // quests hear of the credit either way.
  if (options.canPostEventRefreshCurrency) Bus::Publish(ChangeCurrency{item.ItemType, item.Quantity, item.DbKey});
  Bus::Publish(QuestChangeCurrency{item.ItemType, item.Quantity, item.DbKey});
  player.AnalyticsRoamingData->ResourceStatistic(item.ItemType, item.DbKey, item.Quantity);
}

// Unlocks a hero that is still locked with one copy and turns the others into shards. Three copies
// of an owned hero make 30 shards; a single copy of a locked one makes none and adds nothing to
// `credited`.
void CreditHero(const BaseItem& item, const CreditOptions& options, ItemList& credited) {
  auto& heroes = PlayerData::Manager().HeroRoammingData;
  int64_t duplicates = item.Quantity;
  if (HeroUserData& hero = heroes->GetHeroUserData(item.DbKey); !hero.IsUnlock) {
    hero.UnlockHero();
    --duplicates;
    SaveIf(options.saveNow, heroes);
    Utils::TrackingHeroUnlocked(item.DbKey);
  }
  if (duplicates < 1) return;
  // Goes through the single-item credit, so the earn event is raised for the shards with the same
  // source.
  credited.push_back(AddCurrency(BaseItem(item.DbKey, duplicates * kShardsPerDuplicate, ItemType::HeroShard), options));
}

bool OwnsArtifact(const BaseItem& item) {
  return PlayerData::Manager().MasteryRoamingData->GetArtifact(ArtifactOf(item)) != nullptr;
}

// The same split as for heroes, except that the unlocked artifact is listed too. The decrement
// inside the first call takes the unlocking copy out of the count before the shards are worked
// out.
void CreditArtifact(const BaseItem& item, const CreditOptions& options, ItemList& credited) {
  int64_t duplicates = item.Quantity;
  if (!OwnsArtifact(item)) credited.push_back(AddCurrency(As(ItemType::Artifact, --duplicates, item), options));
  if (duplicates < 1) return;
  credited.push_back(AddCurrency(As(ItemType::ArtifactShard, duplicates * kShardsPerDuplicate, item), options));
}

/// Shards that complete an artifact unlock it, and are used up by that.
ItemPtr CreditArtifactShards(const BaseItem& item, const CreditOptions& options) {
  // Nothing is left to unlock, so the shards are a plain balance.
  if (OwnsArtifact(item)) return AddCurrency(item, options);
  auto& currency = PlayerData::Manager().CurrencyRoammingData;
  const auto table = GetDatabase<ArtifactScriptableObject>();
  // The row for promotion 0 of the artifact's rarity holds the unlock price. Looking up the rarity
  // relies on the artifact being in the table, which `IsKnown` has checked for list credits.
  const ArtifactPromoteConfig* unlock = table->GetPromoteRarityConfig(table->GetArtifact(ArtifactOf(item))->Rarity, 0);
  // Judged on what the balance will be. At a price of 50 with 30 held, a credit of 15 reaches 45
  // and is only stored, while one of 25 reaches 55 and unlocks.
  if (!unlock || item.Quantity + currency->GetQuantityCurrency(item) < unlock->fragmentUnlock) {
    return AddCurrency(item, options);
  }
  AddCurrency(As(ItemType::Artifact, 1, item), options);
  // The shards go in before the price comes out: 30 + 25 - 50 leaves 5, whereas the reverse order
  // would pass through -20. The returned item shows the whole credit of 25, not the remainder.
  ItemPtr shards = AddCurrency(item, options);
  currency->AddCurrency(ItemType::ArtifactShard, -unlock->fragmentUnlock, item.DbKey);
  // The credit above may have saved already, but with the price not yet taken off.
  SaveIf(options.saveNow, currency);
  return shards;
}

void Credit(const BaseItem& item, const CreditOptions& options, ItemList& credited) {
  // A quantity below 1 is sent to the default branch, past the unlocks and shard conversions.
  // `None` only picks the branch; the item passed on keeps its own type.
  switch (item.Quantity >= 1 ? item.ItemType : ItemType::None) {
    case ItemType::Equipment:
    case ItemType::Rune:
      // The single-item overload makes one instance per call, so a quantity of 3 adds three
      // entries to `credited`.
      for (int64_t count = 0; count < item.Quantity; ++count) credited.push_back(AddCurrency(item, options));
      break;
    case ItemType::Hero:
      CreditHero(item, options, credited);
      break;
    case ItemType::Artifact:
      CreditArtifact(item, options, credited);
      break;
    case ItemType::ArtifactShard:
      credited.push_back(CreditArtifactShards(item, options));
      break;
    default:
      credited.push_back(AddCurrency(item, options));
  }
}

// Gear counts as held when an instance with that unique key exists, whatever the quantity says;
// kits and amounts are compared by quantity.
bool IsHeld(const BaseItem& item) {
  PlayerData& player = PlayerData::Manager();
  switch (item.ItemType) {
    case ItemType::Rune:
      return player.RuneInventoryRoammingData->GetItem(item.uniqueKey) != nullptr;
    case ItemType::Equipment:
      return player.InventoryRoammingData->GetItem(item.uniqueKey) != nullptr;
    case ItemType::Kit: {
      int64_t held = 0;
      // A kit is identified by its category in `DbKey` and its rarity in `BranchType`. The call
      // reports the count through `held`.
      player.InventoryRoammingData->HasEquipmentKit(static_cast<KitCategory>(item.DbKey),
                                                    static_cast<ItemRarity>(item.BranchType), held);
      return held >= item.Quantity;
    }
    default:
      return player.CurrencyRoammingData->GetQuantityCurrency(item) >= item.Quantity;
  }
}

/// From the element's own balance, then from the pool; nothing when the two fall short.
void SpendElements(int64_t quantity, int id) {
  PlayerData& player = PlayerData::Manager();
  int64_t& own = player.CurrencyRoammingData->GetCurrency(ItemType::HeroElement, id).value;
  int64_t& pool = player.CurrencyRoammingData->GetCurrency(ItemType::HeroElement, kPoolId).value;
  // `amount` is a copy on purpose: below, `own` is passed both as the balance and as the amount,
  // and a reference would be 0 by the time it is reported.
  const auto take = [&](int64_t& balance, int balanceId, int64_t amount) {
    balance -= amount;
    player.AnalyticsRoamingData->ResourceStatistic(ItemType::HeroElement, balanceId, -amount);
  };
  if (own >= quantity) {
    take(own, id, quantity);
  } else if (id != kPoolId && own + pool >= quantity) {
    // Worked out first, because taking `own` sets it to 0. For 8 with 3 owned and 10 in the pool,
    // 5 are missing, and the balances end at 0 and 5.
    const int64_t missing = quantity - own;
    take(own, id, own);
    take(pool, kPoolId, missing);
  }
}

}  // namespace

Event<BaseItem, std::string>& CallbackEarnBaseItem() { return Global<EarnedItems>(); }

bool IsKnown(const BaseItem& item) {
  switch (item.ItemType) {
    case ItemType::HeroShard:
      // Negative ids, such as that of a pool, belong to no hero and have no row to look up.
      if (item.DbKey < 0) return true;
      [[fallthrough]];
    case ItemType::Hero:
      return GetDatabase<HeroCollection>()->GetHero(item.DbKey) != nullptr;
    case ItemType::Equipment:
      return DataLab::Get<BaseEquipment>(item.DbKey) != nullptr;
    case ItemType::Rune:
      return GetDatabase<RunesScriptableObject>()->GetRune(item.DbKey) != nullptr;
    case ItemType::Artifact:
    case ItemType::ArtifactShard:
      return GetDatabase<ArtifactScriptableObject>()->GetArtifact(ArtifactOf(item)) != nullptr;
    case ItemType::GachaBox:
      // The rune box counts as known without a row in the summon menu.
      return item.DbKey == static_cast<int>(GachaBoxType::Rune) ||
             GetDatabase<GachaScriptableObject>()->GetGachaMenuItemConfig(item.DbKey) != nullptr;
    case ItemType::Random:
      return GetDatabase<RandomItemScriptableObject>()->GetRandomItem(item.DbKey) != nullptr;
    default:
      // For all other kinds only the type is checked, not the id.
      return IsEnumMember(item.ItemType);
  }
}

ItemList AddCurrency(const ItemList& items, const CreditOptions& options) {
  ItemList credited;
  for (const ItemPtr& item : items) {
    // An unknown item leaves no entry and conversion can add several, so the result does not match
    // the input by index.
    IsKnown(*item) ? Credit(*item, options, credited) : LogUnknownReward(*item);
  }
  return credited;
}

void LogUnknownReward(const BaseItem& item) {
  Log::Error("Skipped a reward that no table knows: {} {}", item.ItemType, item.DbKey);
}

ItemPtr AddCurrency(const BaseItem& item, const CreditOptions& options) {
  // Conversions end here as well, so listeners hear of the shards that a duplicate became rather
  // than of the duplicate.
  CallbackEarnBaseItem()(item, options.source);
  PlayerData& player = PlayerData::Manager();
  // The caller gets an item of its own, which it can change without touching the one passed in.
  auto copy = std::make_shared<BaseItem>();
  copy->SetData(item);

  switch (item.ItemType) {
    case ItemType::Energy:
      // Energy is written through its setter and announced by its own event instead of
      // `ChangeCurrency`.
      player.CurrencyRoammingData->SetEnergy(player.CurrencyRoammingData->Energy() + item.Quantity);
      SaveIf(options.saveNow, player.CurrencyRoammingData);
      Bus::Publish(GetEnergy{item.Quantity});
      return copy;
    case ItemType::Equipment: {
      const auto equipment = player.InventoryRoammingData->AddItem(item.DbKey, options.onChangeDropOnlyIfYouOwn);
      // A reward carries the rarity of gear in `BranchType` and its stars in `Promote`. They are
      // set before the instance is handed to the cache.
      equipment->rarity = static_cast<ItemRarity>(item.BranchType);
      equipment->star = equipment->Promote = item.Promote;  // The second goes to the arena.
      player.InventoryRoammingData->AddItemCache(*equipment);
      SaveIf(options.saveNow, player.InventoryRoammingData);
      return equipment;
    }
    case ItemType::Kit: {
      const ItemPtr kit = player.InventoryRoammingData->AddEquipmentKit(copy);
      SaveIf(options.saveNow, player.InventoryRoammingData);
      return kit;
    }
    case ItemType::Rune: {
      const auto rune = player.RuneInventoryRoammingData->AddItem(item.DbKey);
      rune->rarity = static_cast<ItemRarity>(item.BranchType);
      rune->star = rune->Promote = item.Promote;
      SaveIf(options.saveNow, player.RuneInventoryRoammingData);
      return rune;
    }
    case ItemType::EventDiceCurrencyReward:
      player.EventDiceRoammingData->chestPoint += item.Quantity;
      SaveIf(options.saveNow, player.EventDiceRoammingData);
      return copy;
    case ItemType::Artifact: {
      const auto artifact = player.MasteryRoamingData->Artifact.AddItem(item.DbKey);
      Bus::Publish(ArtifactUnlock{ArtifactOf(item)});
      SaveIf(options.saveNow, player.MasteryRoamingData);
      return artifact;
    }
    default:
      CreditAmount(item, options);
      return copy;
  }
}

void SpentCurrency(const ItemList& items, bool refreshNoti, bool canSave) {
  for (const ItemPtr& item : items) SpentCurrency(*item, refreshNoti, canSave);
}

void SpentCurrency(const BaseItem& item, bool refreshNoti, bool canSave) {
  PlayerData& player = PlayerData::Manager();
  switch (item.ItemType) {
    case ItemType::Rune:
      player.RuneInventoryRoammingData->RemoveItem(item.uniqueKey);
      return SaveIf(canSave, player.RuneInventoryRoammingData);
    case ItemType::Equipment:
      player.InventoryRoammingData->RemoveItem(item.uniqueKey);
      return SaveIf(canSave, player.InventoryRoammingData);
    case ItemType::Kit:
      player.InventoryRoammingData->RemoveItemKit(item);
      return SaveIf(canSave, player.InventoryRoammingData);
    default:
      return SpentCurrency(item.ItemType, item.Quantity, item.DbKey, refreshNoti, canSave);
  }
}

void SpentCurrency(ItemType type, int64_t quantity, int id, bool refreshNoti, bool canSave) {
  auto& currency = PlayerData::Manager().CurrencyRoammingData;
  // Events report a debit as a negative number: spending 5 sends -5. `UseEnergy` is the exception
  // and carries the quantity as given.
  const int64_t change = -std::abs(quantity);
  if (type == ItemType::HeroElement) {
    SpendElements(quantity, id);
    Bus::Publish(ChangeCurrency{type, change, id});
    Bus::Publish(QuestChangeCurrency{type, change, id});
  } else if (type == ItemType::Energy) {
    currency->SetEnergy(currency->Energy() - quantity);
    Bus::Publish(UseEnergy{quantity});
  } else {
    // The difference is not checked here: 3 held and 5 spent asks for -2, which is why
    // `CanSpentCurrency` comes first.
    currency->SetCurrency(type, currency->GetCurrency(type, id).value - quantity, id);
    if (refreshNoti) Bus::Publish(ChangeCurrency{type, change, id});
  }
  SaveIf(canSave, currency);
}

ItemList SplitByBalance(const ItemList& price) {
  CurrencyRoammingData& currency = *PlayerData::Manager().CurrencyRoammingData;
  // A running figure for this call only; no record changes.
  int64_t pool = currency.GetQuantityCurrency(ItemType::HeroElement, kPoolId);
  ItemList split;
  for (const ItemPtr& item : price) {
    const bool hasPool = item->ItemType == ItemType::HeroElement && item->DbKey != kPoolId;
    // Anything the pool cannot stand in for counts as fully covered, so nothing is missing and the
    // entry passes through as it is.
    const int64_t own = hasPool ? currency.GetQuantityCurrency(*item) : item->Quantity;
    const int64_t missing = item->Quantity - own;
    // With 10 in the pool, a price of 8 against 3 owned becomes 3 of the element and 5 of the
    // pool. A later entry that misses 6 exceeds the 5 left, so it stays whole and takes nothing
    // from the pool.
    if (missing <= 0 || missing > pool) {
      split.push_back(item);
      continue;
    }
    // With none owned, the pool's entry stands alone instead of following one of quantity 0.
    if (own > 0) split.push_back(MakeItem(ItemType::HeroElement, own, item->DbKey));
    split.push_back(MakeItem(ItemType::HeroElement, missing, kPoolId));
    pool -= missing;
  }
  return split;
}

bool CanSpentCurrency(const BaseItem& item) {
  CurrencyRoammingData& currency = *PlayerData::Manager().CurrencyRoammingData;
  int64_t held = currency.GetQuantityCurrency(item);
  const bool hasPool = item.ItemType == ItemType::HeroElement || item.ItemType == ItemType::EquipmentShard;
  // An id below 0 gets no addition, since the pool's own balance is in `held` already.
  if (hasPool && item.DbKey >= 0) held += currency.GetQuantityCurrency(item.ItemType, kPoolId);
  return held >= item.Quantity;
}

bool CanSpentCurrency(const ItemList& items) {
  return std::ranges::all_of(items, [](const ItemPtr& item) { return CanSpentCurrency(*item); });
}

bool IsHeld(const ItemList& items) {
  // Merged first, so that two entries of 5 need a balance of 10 rather than passing one by one
  // against the same 5.
  return std::ranges::all_of(Utils::MergeRewards(items), [](const ItemPtr& item) { return IsHeld(*item); });
}

}  // namespace PlayerDataCurrencyExtension
