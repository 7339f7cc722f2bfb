/*
 * Grants items to the player and takes prices from him. A grant first sorts its items: some act on
 * a record at once, boxes and random items are replaced by what they yield, and the rest is
 * credited in one go. Only then do quests, callbacks, bundle checks, analytics and the popup run,
 * so that they see the final balances. A payment splits the price by balance, is checked or cut
 * down to what is held, and then goes through `Take`, the one place that charges and reports it.
 */
#include "domain/rewards/rewards.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/passes/battle_pass_table.h"
#include "config/shop/bundle_condition.h"
#include "config/summons/summon_table.h"
#include "config/tables/random_item_table.h"
#include "domain/items/rune_state.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/reward_draws.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/reward_services.h"
#include "domain/rewards/reward_tracking.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"

using ConfigUtils::GetDatabase;

namespace {

// The `DbKey` of the ad-skipping item that runs for a time; others of its type are credited like
// any item.
constexpr int kAdFreeTimer = 1;

/// Sorts a grant's items into those that are simply credited and those that have acted on a record themselves.
class Grant {
 public:
  explicit Grant(bool saveNow) : saveNow(saveNow) {}

  void Add(const ItemPtr& item) {
    // Has to come before the switch, whose default would credit an unknown item.
    if (!PlayerDataCurrencyExtension::IsKnown(*item)) return PlayerDataCurrencyExtension::LogUnknownReward(*item);
    switch (item->ItemType) {
      case ItemType::BattlePassExp:
        return AddPassExperience(item);
      case ItemType::GachaBox:
        return OpenBoxes(*item);
      case ItemType::SkipAds:
        return item->DbKey == kAdFreeTimer ? ExtendAdFreeTime(item) : toCredit.push_back(item);
      case ItemType::Random:
        return DrawRandomItems(*item);
      default:
        toCredit.push_back(item);
    }
  }

  // Items that the caller still has to pass to `AddCurrency`.
  ItemList toCredit;
  // Items whose effect is already on a record. They skip `AddCurrency`, which would apply them a
  // second time, and are only reported.
  ItemList received;

 private:
  void AddPassExperience(const ItemPtr& item) {
    // A start time of 1 or more means that the normal pass is running: it gets the experience
    // through its service, and the item is credited as usual. Otherwise the balance is raised
    // here, so the item goes straight to `received`.
    if (player.GamePassRoamingData->timeStartBattlePassNormal >= 1) {
      if (const Ref<IRewardPass> pass = Global<RewardServices>().battlePass)
        pass->AddExp(static_cast<int>(item->Quantity));
      player.GamePassRoamingData.Save();
      toCredit.push_back(item);
    } else {
      RaiseSeasonalPass(*item);
      received.push_back(item);
    }
    Bus::Publish(ChangeCurrency{item->ItemType, item->Quantity, item->DbKey});
  }

  void RaiseSeasonalPass(const BaseItem& experience) {
    // A reference into the record, so the addition changes the stored balance and `RaiseLevel`
    // judges by the new sum.
    int64_t& balance = player.CurrencyRoammingData->GetCurrency(experience.ItemType, experience.DbKey).value;
    balance += experience.Quantity;
    const auto& levels = GetDatabase<BattlePassScriptableObject>()->battlePassLevelConfig0;
    // The pass record is stored only when `RaiseLevel` reports a change.
    if (player.BattlePassRoammingData->RaiseLevel(levels, balance)) player.BattlePassRoammingData.Save();
    if (saveNow) player.CurrencyRoammingData.Save();
  }

  void OpenBoxes(const BaseItem& boxes) {
    // One draw for each box, so a quantity of 3 draws three times, and zero or less draws nothing.
    for (int64_t left = boxes.Quantity; left > 0; --left) {
      if (boxes.DbKey == static_cast<int>(GachaBoxType::Rune)) {
        toCredit.push_back(Utils::GetRandomRune(GachaBoxType::Rune));
      } else {
        // What is drawn goes to `toCredit` directly and is not sorted by `Add` again.
        Credit(Utils::GetRandomGacha(*GetDatabase<GachaScriptableObject>()->GetGachaMenuItemConfig(boxes.DbKey)));
      }
    }
    // It has counted an opening, and `SaveAll` leaves this record out: the scripted ones would come round again.
    player.GachaRoammingData.Save();
  }

  // Extends the timer by `BranchType` seconds from its end or from now, whichever is later. With
  // 600 seconds at time 5000, an end of 6000 becomes 6600, while a lapsed end of 1000 becomes 5600
  // and not 1600.
  void ExtendAdFreeTime(const ItemPtr& item) {
    ValueUserData& timer = player.CurrencyRoammingData->GetCurrency(ItemType::SkipAds, item->DbKey);
    ++timer.value;
    // An earlier time may have lapsed without anybody noticing yet.
    timer.timeEnd = std::max(timer.timeEnd, TimeManager::Instance().NowInSeconds()) + item->BranchType;
    player.CurrencyRoammingData.Save();
    received.push_back(item);
  }

  void DrawRandomItems(const BaseItem& item) {
    Credit(Utils::CombineBaseItem(Utils::ConvertBaseItem(
        GetDatabase<RandomItemScriptableObject>()->GetRandom(item.DbKey, static_cast<int>(item.Quantity)))));
  }

  void Credit(const ItemList& items) { toCredit.insert(toCredit.end(), items.begin(), items.end()); }

  PlayerData& player = PlayerData::Manager();
  bool saveNow;
};

// Charges without checking, so callers must first make sure that the price is held.
void Take(const ItemList& price, const std::string& source, const PaymentOptions& options) {
  Debug::Log("SpentRewards " + source);
  // Split before the charge, because the charge changes the balances that the split goes by.
  const ItemList paid = PlayerDataCurrencyExtension::SplitByBalance(price);
  PlayerDataCurrencyExtension::SpentCurrency(price, options.isRefreshCurrency, options.canSave);
  PlayerData::RequestSave();
  // Comes after the charge, so that the stamina reported is what remains.
  for (const ItemPtr& item : paid) Utils::TrackingSpentReward(*item, source, options.optionSourceTracking);
}

}  // namespace

ItemList Utils::AddRewards(const ItemList& datas, const std::string& source, const GrantOptions& options) {
  Grant grant(options.saveNow);
  for (const ItemPtr& item : datas) {
    // Empty entries are passed over, so a list may contain nulls.
    if (item) grant.Add(item);
  }
  const ItemList credited = PlayerDataCurrencyExtension::AddCurrency(
      grant.toCredit, {HandleOnChangeDropOnlyIfYouOwn, options.saveNow, options.canPostEventRefreshCurrency, source});
  // Items that acted by themselves come first and the credited ones after them, so the result need
  // not follow the order of `datas`.
  ItemList received = std::move(grant.received);
  received.insert(received.end(), credited.begin(), credited.end());

  const RewardServices& services = Global<RewardServices>();
  for (const ItemPtr& item : received) {
    if (item->ItemType == ItemType::DailyQuestPoint && services.quests) {
      // Read after crediting: 40 points held and 20 granted report 60, not 20.
      const int64_t total = PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(*item);
      services.quests->ReachDailyQuestPoint(static_cast<int>(total));
    }
    if (options.setDataItem) options.setDataItem(item);
  }
  Bus::Publish(CheckConditionBundle{TriggerBundleType::None});
  if (options.analytics) {
    for (const ItemPtr& item : received) TrackingEarnedReward(*item, source, options.optionSourceTracking);
  }
  PlayerData::RequestSave();
  if (options.showPopup && services.popups) services.popups->ShowPopupReward(received);
  return received;
}

ItemList Utils::AddRewards(const ItemPtr& data, const std::string& source, const GrantOptions& options) {
  return AddRewards(ToList(data), source, options);
}

bool Utils::SpentRewards(const ItemList& datas, const std::string& source, const PaymentOptions& options) {
  // Checks the whole price before anything is touched. With 100 gems and 40 coins held, a price of
  // 100 gems and 50 coins returns false and takes neither.
  if (!PlayerDataCurrencyExtension::IsHeld(PlayerDataCurrencyExtension::SplitByBalance(datas))) return false;
  Take(datas, source, options);
  return true;
}

bool Utils::SpentRewards(const ItemPtr& data, const std::string& source, const PaymentOptions& options) {
  const auto copy = std::make_shared<BaseItem>();
  copy->SetData(*data);
  return SpentRewards(ToList(copy), source, options);
}

void Utils::SettlePrice(const ItemList& price, const std::string& source, const PaymentOptions& options) {
  ItemList held;
  for (const ItemPtr& item : PlayerDataCurrencyExtension::SplitByBalance(price)) {
    // Each part is judged by itself, unlike in `SpentRewards`, so one missing part does not spare
    // the others.
    if (PlayerDataCurrencyExtension::IsHeld({item})) {
      held.push_back(item);
    } else if (const int64_t rest = PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(*item); rest > 0) {
      // A new item carries the reduced amount, which leaves the caller's price unchanged: of a
      // price of 100 with 30 held, 30 is taken. With nothing held, the part is dropped.
      held.push_back(MakeItem(item->ItemType, rest, item->DbKey));
    }
  }
  Take(held, source, options);
}
