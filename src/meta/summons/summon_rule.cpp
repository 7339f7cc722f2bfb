/*
 * Keeps one row for each summon that can be opened and hands out the row that a caller asks for.
 * UISummonBox reads it through Rule() at several points of a sale: to name the analytics source,
 * to size the larger button, to find the ad, and afterwards to report quests and look at bundles
 * again. The table is built on the first call and stays unchanged. A field that a row leaves out
 * takes its default from the header, so the absence of a line in a row has a meaning too.
 */
#include "meta/summons/summon_rule.h"

#include "config/core/row_index.h"
#include "domain/records/analytics_record.h"
#include "services/analytics/analytics_sources.h"

const SummonRule& SummonRule::Of(GachaBoxType summon) {
  using enum QuestType;
  using Record = AnalyticsRoamingData;
  namespace Source = ZQAnalyticsServiceSource;
  // The sources are positional, in the order gem, key, keys, topUp, ad. Where one name stands
  // twice, as gacha_equipment_normal_key_10 does, both larger buttons report alike, while Rune
  // tells key_5 from gem_5. A row that sets .ad needs the fifth source as well, because
  // HandleOnClickButtonAds makes a string of it. The summon's own quest must stand first for
  // EquipmentNormal and EquipmentSilver, since OnlyOwnQuest cuts the list after its first entry.
  // Without .opened, as for Artifact, Report leaves the counters of openings alone.
  static const std::vector<SummonRule> kRules{
      {.summon = GachaBoxType::EquipmentNormal,
       .sources = {Source::gacha_equipment_normal_gem_1, Source::gacha_equipment_normal_key_1,
                   Source::gacha_equipment_normal_key_10, Source::gacha_equipment_normal_key_10,
                   Source::gacha_equipment_normal_ads},
       .quests = {OpenEquipmentNormalBox, OpenAnyBox},
       .countsBoughtKeys = true,
       .opened = &Record::openChestGold,
       .offers = TriggerBundleType::OpenChestGold,
       .ad = AdsType::GachaEquipmentNormal},
      {.summon = GachaBoxType::EquipmentSilver,
       .sources = {Source::gacha_equipment_silver_gem_1, Source::gacha_equipment_silver_key_1,
                   Source::gacha_equipment_silver_key_10, Source::gacha_equipment_silver_key_10,
                   Source::gacha_equipment_silver_ads},
       .quests = {OpenEquipmentSilverBox, OpenAnyBox},
       .opened = &Record::openChestSilver,
       .offers = TriggerBundleType::OpenChestSilver,
       .ad = AdsType::GachaEquipmentSilver},
      {.summon = GachaBoxType::EquipmentBanner,
       .sources = {Source::gacha_equipment_banner_gem_1, Source::gacha_equipment_banner_key_1,
                   Source::gacha_equipment_banner_key_10, Source::gacha_equipment_banner_key_10},
       .quests = {OpenEquipmentS, OpenEquipmentBanerBoxEvent, OpenAnyBox},
       .opened = &Record::openChestEquipmentS},
      {.summon = GachaBoxType::EquipmentEventBanner,
       .sources = {Source::gacha_equipment_event_banner_gem_1, Source::gacha_equipment_event_banner_key_1,
                   Source::gacha_equipment_event_banner_key_10, Source::gacha_equipment_event_banner_key_10},
       .quests = {OpenEquipmentBanerBox, OpenEquipmentBanerBoxEvent, OpenAnyBox},
       .opened = &Record::openChestEquipmentBanner},
      {.summon = GachaBoxType::HeroNormal,
       .sources = {Source::gacha_hero_normal_gem_1, Source::gacha_hero_normal_key_1, Source::gacha_hero_normal_key_10,
                   Source::gacha_hero_normal_key_10, Source::gacha_hero_normal_ads},
       .quests = {OpenHeroNormalBox, OpenAnyBox},
       .countsKeys = false,
       .opened = &Record::openChestHero,
       .offers = TriggerBundleType::OpenChest,
       .ad = AdsType::GachaHeroNormal},
      {.summon = GachaBoxType::HeroBanner,
       .sources = {Source::gacha_hero_banner_gem_1, Source::gacha_hero_banner_key_1, Source::gacha_hero_banner_key_10,
                   Source::gacha_hero_banner_key_10},
       .quests = {OpenHeroS, OpenAnyBox, OpenHeroNormalBox},
       .opened = &Record::openChestHeroS,
       .Pity2 = 30},
      {.summon = GachaBoxType::HeroEventBanner,
       .sources = {Source::gacha_hero_event_banner_gem_1, Source::gacha_hero_event_banner_key_1,
                   Source::gacha_hero_event_banner_key_10, Source::gacha_hero_event_banner_key_10},
       .quests = {OpenAnyBox}},
      {.summon = GachaBoxType::Rune,
       .sources = {Source::gacha_rune_gem_1, Source::gacha_rune_key_1, Source::gacha_rune_key_5,
                   Source::gacha_rune_gem_5},
       .quests = {OpenRuneBox, OpenAnyBox},
       .countsKeys = false,
       .opened = &Record::openChestRune,
       .offers = TriggerBundleType::OpenChest,
       .many = 5},
      {.summon = GachaBoxType::Artifact,
       .sources = {Source::gacha_artifact_gem_1, Source::gacha_artifact_key_1, Source::gacha_artifact_key_5,
                   Source::gacha_artifact_key_5},
       .quests = {OpenArtifactBox, OpenAnyBox}},
  };
  // The row is matched by its summon field, so the order of rows carries no meaning. The reference
  // stays valid until the program ends because the table is static and const.
  return RequireRow(kRules, &SummonRule::summon, summon);
}
