/*
 * Simulates a thousand players who draw from the hero banner until they hold enough shards of hero
 * 9, and logs the number of openings for each. The draws work on the live player's summon record,
 * so its contents are swapped out first and put back before the log is written. Nothing is
 * simulated when the hero cannot drop.
 */
#include "meta/summons/hero_openings.h"

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "foundation/logging/debug.h"
#include "meta/gacha/hero_summons.h"
#include "platform/text/format.h"

namespace {

constexpr int kHero = 9;
constexpr int kUsers = 1000;

// Must hold before CountOpenings runs: a hero who cannot drop would leave its shard total at 0,
// and its loop would not end.
bool CanDrop() {
  const HeroSummonBanner* row = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetHeroSummonData(kHero);
  return row && row->rate > 0 && std::ranges::count(GameSetup::Instance()->ListHeroActive, kHero) > 0;
}

/// Of a player who has never summoned.
int CountOpenings() {
  *PlayerData::Manager().GachaRoammingData = {};
  HeroBannerBoxGacha summon;
  const int needed = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(kHero).shardUnlock;
  int count = 0;
  for (int64_t shards = 0; shards <= needed; ++count) {
    for (const ItemPtr& item : summon.GetItems(GachaContext().Set(GachaContextKey::UsePity, true))) {
      if (item->ItemType == ItemType::HeroShard && item->DbKey == kHero) shards += item->Quantity;
    }
  }
  return count;
}

}  // namespace

void LogHeroOpenings() {
  PlayerData& player = PlayerData::Manager();
  GachaRoammingData scratch;
  // The contents are swapped, not the pointer, since CountOpenings resets the record in place for
  // each simulated player.
  std::swap(*player.GachaRoammingData, scratch);
  std::string report;
  if (CanDrop()) {
    for (int user = 0; user < kUsers; ++user) report += Format("User {0} {1}\n", user, CountOpenings());
  }
  std::swap(*player.GachaRoammingData, scratch);
  Debug::Log(report);
}
