/*
 * Holds the player's balances and announces their changes on the bus. Energy has a field of its
 * own, while other currencies are rows found by type and id. SetCurrency and AddCurrency also pass
 * the change to the analytics record, which saves itself; this record is written by
 * SaveRoammingData, which the setters do not call.
 */
#include "domain/records/currency_record.h"

#include <utility>

#include "config/core/base_item.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"

REGISTER_TYPE(CurrencyRoammingData)

namespace {

constexpr int kStartingCoins = 500;
constexpr int kStartingEnergy = 30;

}  // namespace

CurrencyRoammingData::CurrencyRoammingData() : energy(kStartingEnergy), IsInit(true) {
  GetCurrency(ItemType::Coin).value = kStartingCoins;
}

ValueUserData& CurrencyRoammingData::GetCurrency(ItemType type, int id) {
  return currencys.FindOrAdd(&ListCurrencyUserData::itemType, type).GetValue(id);
}

int64_t CurrencyRoammingData::GetQuantityCurrency(ItemType type, int id) {
  if (type == ItemType::Energy) return energy;
  int64_t& amount = GetCurrency(type, id).value;
  // A negative balance is corrected in the record itself, not just in the answer.
  if (amount < 0) amount = 0;
  return amount;
}

int64_t CurrencyRoammingData::GetQuantityCurrency(const BaseItem& item) {
  return GetQuantityCurrency(item.ItemType, item.DbKey);
}

void CurrencyRoammingData::SetCurrency(ItemType type, int64_t quantity, int id) {
  // The exchange stores the new balance and yields the old one: going from 100 to 70 gives -30,
  // which is counted as spent.
  const int64_t difference = quantity - std::exchange(GetCurrency(type, id).value, quantity);
  PlayerData::Manager().AnalyticsRoamingData->ResourceStatistic(type, id, difference);
  Bus::Publish(ChangeCurrency{type, quantity, id});
  Bus::Publish(QuestChangeCurrency{type, difference, id});
}

void CurrencyRoammingData::AddCurrency(ItemType type, int64_t quantity, int id) {
  // Takes a change where SetCurrency takes a total, yet ChangeCurrency carries the new total in
  // both. QuestChangeCurrency is not published here.
  Bus::Publish(ChangeCurrency{type, GetCurrency(type, id).value += quantity, id});
  PlayerData::Manager().AnalyticsRoamingData->ResourceStatistic(type, id, quantity);
}

void CurrencyRoammingData::SetEnergy(int64_t value) {
  // The message carries the difference, not the new energy.
  Bus::Publish(ChangeStamina{value - std::exchange(energy, value)});
}

// Leaves everything empty, without the starting amounts that the constructor gives.
void CurrencyRoammingData::Reset() {
  currencys.clear();
  TimeCooldowEnergy = 0;
  energy = 0;
  IsInit = false;
}

void CurrencyRoammingData::SaveRoammingData() const { PlayerData::Manager().CurrencyRoammingData.Save(); }
