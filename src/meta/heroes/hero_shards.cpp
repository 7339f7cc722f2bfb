#include "meta/heroes/hero_shards.h"

#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"

int64_t HeldHeroShards(int id) {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::HeroShard, id);
}

std::string DescribeStandIn(const BaseItem& standIn, std::string used, std::string held) {
  return LocalizeUtils::GetLocalizeCommon("used_shard_all",
                                          {std::move(used), std::move(held), LocalizeUtils::GetTitle(standIn)});
}
