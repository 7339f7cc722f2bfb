#include "meta/heroes/hero_shards.h"

#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"

int64_t HeldHeroShards(int id) {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::HeroShard, id);
}
