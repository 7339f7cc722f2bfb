#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "config/core/base_item.h"
#include "platform/core/event.h"

enum class EquipmentType;

struct CreditOptions {
  /// Called when the player comes to own equipment that only its owners can draw.
  std::function<void(EquipmentType)> onChangeDropOnlyIfYouOwn;
  bool saveNow = true;  // see `GrantOptions`
  bool canPostEventRefreshCurrency = true;
  std::string source;
};

/// Credits and debits an item in whichever record holds its kind. Features go through `Utils::AddRewards` and
/// `Utils::SpentRewards`, which also report it.
namespace PlayerDataCurrencyExtension {

/// The id of the elements and equipment shards that can stand in for any other.
inline constexpr int kPoolId = -1;

/// Raised with the item and its source, before it is credited.
Event<BaseItem, std::string>& CallbackEarnBaseItem();

/// Whether this version's tables have it. A gift code can carry any id.
bool IsKnown(const BaseItem& item);
/// Returns what was credited: owned instances of gear, and shards for a hero or an artifact that was owned already. A
/// newly unlocked hero is not listed. An item that no table knows is logged and skipped.
ItemList AddCurrency(const ItemList& items, const CreditOptions& options = {});
/// Converts nothing, and makes one instance of gear whatever the quantity.
ItemPtr AddCurrency(const BaseItem& item, const CreditOptions& options = {});
void LogUnknownReward(const BaseItem& item);

/// A debit does not refuse to overspend, as `Utils::SpentRewards` does. Gear is removed by its unique key.
void SpentCurrency(const ItemList& items, bool refreshNoti = true, bool canSave = true);
void SpentCurrency(const BaseItem& item, bool refreshNoti = true, bool canSave = true);
void SpentCurrency(ItemType type, int64_t quantity, int id = 0, bool refreshNoti = true, bool canSave = true);

/// A price by what pays it: where a balance of elements falls short, the pool gives the rest.
ItemList SplitByBalance(const ItemList& price);

/// Counts the pool for elements and equipment shards, though a debit draws on it only for elements.
bool CanSpentCurrency(const BaseItem& item);
bool CanSpentCurrency(const ItemList& items);

/// Whether all of them can be debited as they stand: gear by its unique key, and amounts without the pool.
bool IsHeld(const ItemList& items);

}  // namespace PlayerDataCurrencyExtension
