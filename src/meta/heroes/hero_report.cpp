/*
 * Sends one analytics event about a hero, taking his level and star from the record at the moment
 * of the call, so callers change the record first.
 */
#include "meta/heroes/hero_report.h"

#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "services/analytics/analytics_service.h"

void ReportHeroProgress(int heroId, CharacterProgressionAction action, int node, int nodesBought, const char* source) {
  const HeroUserData& hero = PlayerData::Manager().HeroRoammingData->GetHeroUserData(heroId);
  ZQAnalyticsService::character(heroId, hero.Level, hero.Star, ZQAnalyticsService::HeroType, EnumSnakeName(action),
                                source, 1, node, nodesBought);
}
