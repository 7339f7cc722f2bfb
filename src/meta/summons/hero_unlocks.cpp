/*
 * Turns a hero's shards into the unlocked hero, with the analytics that go with it, and separately
 * tallies drawn shard packs by size and hero for a log.
 */
#include "meta/summons/hero_unlocks.h"

#include <algorithm>
#include <map>

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/rewards.h"
#include "foundation/logging/debug.h"
#include "meta/heroes/hero_report.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"

void UnlockHeroWithShards(int heroId) {
  PlayerData& player = PlayerData::Manager();
  player.HeroRoammingData->GetHeroUserData(heroId).UnlockHero();
  ReportHeroProgress(heroId, CharacterProgressionAction::Acquire, -1, -1, ZQAnalyticsServiceSource::gacha);
  // Counted after UnlockHero, so that the number includes the new hero.
  ZQAnalyticsService::set_hero_count(ToText(player.HeroRoammingData->GetUnlockedHeroCount()));

  // The caller must know that the player holds this many shards, since nothing here compares the
  // two.
  const int64_t need = ConfigUtils::GetDatabase<HeroCollection>()->GetHero(heroId)->shardUnlock;
  Utils::SettlePrice({MakeItem(ItemType::HeroShard, need, heroId)}, ZQAnalyticsServiceSource::unlock_hero,
                     {.canSave = false});
}

void LogShards(const ItemList& packs) {
  // The distinct sizes, in the order in which they first appear.
  std::vector<int64_t> sizes;
  for (const ItemPtr& pack : packs) {
    if (std::ranges::count(sizes, pack->Quantity) == 0) sizes.push_back(pack->Quantity);
  }
  std::string report;
  for (const int64_t size : sizes) {
    std::map<int, int> heroes;
    int count = 0;
    for (const ItemPtr& pack : packs) {
      if (pack->Quantity == size) ++heroes[pack->DbKey], ++count;
    }
    // Integer division rounds down. Of packs 5, 5, 2, 5 for heroes 1, 1, 9, 3, size 5 has count 3
    // and rate 75; within it hero 1 gets 66 and hero 3 gets 33. Without packs there are no sizes,
    // so neither division meets a zero.
    report += Format("Quantity Shard - {0} - Quantity: {1} -rate: {2}\n", size, count, count * 100 / std::ssize(packs));
    for (const auto& [hero, packsOfHero] : heroes) {
      report += Format("HeroID: {0} Quantity: {1} rate: {2}\n", hero, packsOfHero, packsOfHero * 100 / count);
    }
  }
  Debug::Log(report);
}
