/*
 * Binds a Pity by reference to two counts in the gacha record, 0 for the short guarantee and 1 for
 * the long, so changes land in the record directly and a Pity must not outlive it.
 */
#include "meta/gacha/pity.h"

#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"

Pity Pity::Of(GachaBoxType box, int longInterval) {
  GachaRoammingData& record = *PlayerData::Manager().GachaRoammingData;
  return {record.GetPityGacha(box, 0).QuantityPity, record.GetPityGacha(box, 1).QuantityPity, longInterval};
}

Pity Pity::OfSeason(int season, GachaBoxType box, int longInterval) {
  GachaRoammingData& record = *PlayerData::Manager().GachaRoammingData;
  return {record.GetPitySeason(season, box, 0).QuantityPity, record.GetPitySeason(season, box, 1).QuantityPity,
          longInterval};
}
