#include "meta/heroes/hero_shards.h"

#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "foundation/helpers/number_extensions.h"

int64_t HeldHeroShards(int id) {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::HeroShard, id);
}

std::string DescribeStandIn(const BaseItem& standIn, int64_t used, int64_t held) {
  return LocalizeUtils::GetLocalizeCommon(
      "used_shard_all",
      {NumberExtensions::FormatNumber(used), NumberExtensions::FormatNumber(held), LocalizeUtils::GetTitle(standIn)});
}
