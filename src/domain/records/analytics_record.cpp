/*
 * Keeps the player's lifetime counts and answers questions from them. Most lookups go through
 * FindOrAdd, so asking for a currency, mode or category creates its row at zero. ResourceStatistic
 * and CountRun save the record themselves, while AddRoomStatistics and the returned references
 * leave saving to the caller. FixData fills the gaps of a loaded save, and IsNewUser relies on the
 * birth version that it ensures.
 */
#include "domain/records/analytics_record.h"

#include <algorithm>

#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "foundation/logging/debug.h"
#include "platform/device/device.h"
#include "platform/text/strings.h"

REGISTER_TYPE(AnalyticsRoamingData)

namespace {

/// Trailing zeros are dropped, so that 1.2 equals 1.2.0. Throws on a part that is no number.
std::vector<int> VersionParts(const std::string& version) {
  std::vector<int> parts;
  // std::stoi stops at the first character that is no digit, so "3b" counts as 3, while a part
  // without leading digits throws.
  for (const std::string& part : Strings::Split(version, ".")) parts.push_back(std::stoi(part));
  while (!parts.empty() && parts.back() == 0) parts.pop_back();
  // Vectors compare part by part as numbers, so 1.10 is later than 1.9, which a comparison of text
  // would get wrong.
  return parts;
}

bool IsInCampaignWorld(const RoomStatistics& room, int worldId) {
  return room.roomIdentifier.GameMode == GameMode::Campaign && room.roomIdentifier.WorldId == worldId;
}

}  // namespace

void BundleCategoryStatistics::AddProduct(const std::string& productId) {
  // A product that is already listed leaves isNew as it is, so a category marked as seen stays
  // seen.
  if (std::ranges::count(productIds, productId) > 0) return;
  productIds.push_back(productId);
  isNew = true;
}

AnalyticsRoamingData::AnalyticsRoamingData() : versionBorn(Device::AppVersion()) {}

void AnalyticsRoamingData::FixData() {
  if (createdDate.empty()) createdDate = DateTime::UtcNow().ToString();
  if (versionBorn.empty()) versionBorn = Device::AppVersion();
  Debug::Log("Version Install: " + versionBorn);

  // Seeding happens only while there are no rows, or the balances would be counted twice. A player
  // who holds 700 coins starts with earn 700 and spent 0, so that earn minus spent matches the
  // balance.
  if (!ResourceStatistics.empty()) return;
  for (const ListCurrencyUserData& list : PlayerData::Manager().CurrencyRoammingData->currencys) {
    if (list.itemType != ItemType::Gem && list.itemType != ItemType::Coin) continue;
    for (const ValueUserData& held : list.values) {
      ResourceStatistics.push_back({.itemType = list.itemType, .id = held.id, .earn = held.value});
    }
  }
}

bool AnalyticsRoamingData::IsNewUser() {
  // Being static, it reads the birth version from the player's stored record and not from an
  // instance.
  return VersionParts(Device::AppVersion()) > VersionParts(PlayerData::Manager().AnalyticsRoamingData->versionBorn);
}

void AnalyticsRoamingData::ResourceStatistic(ItemType type, int id, int64_t amount) {
  ResourceStatisticsReport& report =
      ResourceStatistics.FindOrAdd(&ResourceStatisticsReport::itemType, type, &ResourceStatisticsReport::id, id);
  if (amount > 0) {
    report.earn += amount;
  } else {
    // The amount is zero or negative here: -30 raises spent by 30, and 0 changes nothing.
    report.spent -= amount;
  }
  PlayerData::Manager().AnalyticsRoamingData.Save();
}

GameModeStatistics& AnalyticsRoamingData::GetGameModeStatics(GameMode mode, int worldId) {
  return gameModeStatitics.FindOrAdd(&GameModeStatistics::gameMode, mode, &GameModeStatistics::WorldId, worldId);
}

void AnalyticsRoamingData::CountRun(GameMode mode, int worldId) {
  ++GetGameModeStatics(mode, worldId).RunOrder;
  PlayerData::Manager().AnalyticsRoamingData.Save();
}

BundleCategoryStatistics& AnalyticsRoamingData::GetBundleCategoryStatistics(BundleCategory category) {
  return bundleCategories.FindOrAdd(&BundleCategoryStatistics::cat, category);
}

RoomStatistics& AnalyticsRoamingData::AddRoomStatistics(RoomIdentifier room, int result) {
  // The row is created whatever the result, so a value other than 0 or 1 still makes the room
  // known to GetRoomStatistics.
  RoomStatistics& statistics = roomStatistics.FindOrAdd(&RoomStatistics::roomIdentifier, room);
  if (result == 1) ++statistics.winCount;
  if (result == 0) ++statistics.loseCount;
  return statistics;
}

RoomStatistics* AnalyticsRoamingData::GetRoomStatistics(RoomIdentifier room) {
  return roomStatistics.Find(&RoomStatistics::roomIdentifier, room);
}

int AnalyticsRoamingData::LoseCountWorld(int worldId) const {
  int losses = 0;
  for (const RoomStatistics& room : roomStatistics) {
    if (IsInCampaignWorld(room, worldId)) losses += room.loseCount;
  }
  return losses;
}

int AnalyticsRoamingData::WinCountWorld(int worldId) const {
  for (const RoomStatistics& room : roomStatistics) {
    // Stops at the first matching row in list order, whereas LoseCountWorld adds up every matching
    // row.
    if (IsInCampaignWorld(room, worldId)) return room.winCount;
  }
  return 0;
}
