/*
 * Keeps a player's arena history short, finds or adds shop entries, and hands out the history
 * sorted for display. New battles go in at the back, and `RequestAllRecord` sorts a copy, so the
 * stored order stays as it was.
 */
#include "server/arena/arena_models.h"

void ArenaMatchMakingUserData::AddMatch(const ArenaMatchMakingHistoryItem& item) {
  if (!Records) Records.emplace();
  Records->push_back(item);
  // The eleventh battle pushes out the first.
  if (Records->size() > kKept) Records->erase(Records->begin());
}

int ArenaMatchMakingUserData::GetElo() const {
  int sum = 0;
  for (const auto& battle : Records.value_or(History())) sum += battle.EloChange;
  return sum;
}

UserValueData& ArenaExchangeShopUserData::GetUserValue(int id) {
  const auto entry = std::ranges::find(ExchangeShop, id, &UserValueData::idKey);
  return entry != ExchangeShop.end() ? *entry : ExchangeShop.emplace_back(UserValueData{id, 0});
}

void ArenaUserServerData::AddMatch(const ArenaMatchMakingHistoryItem& item) {
  if (MatchMaking) MatchMaking->AddMatch(item);
}

ArenaUserServerData::AllRecords ArenaUserServerData::RequestAllRecord() const {
  // Records that are null get an error of their own; a missing history and an empty one share the
  // other.
  if (MatchMaking && !MatchMaking->Records) return {.error = "all records is empty"};
  if (!MatchMaking || MatchMaking->Records->empty()) return {.error = "Failed to request all records"};
  AllRecords all{*MatchMaking->Records};
  // Stable, so battles with equal times keep their stored order.
  std::ranges::stable_sort(all.records, std::greater(), &ArenaMatchMakingHistoryItem::Time);
  return all;
}
