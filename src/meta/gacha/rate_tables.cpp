/*
 * Works out the odds that the popup shows, for the summons and for the chest of the mega ads.
 * GetData builds a summon's sections on the first request and caches them by season and box, and
 * Build chooses the method by the kind of box. Weights from the config become chances when they
 * are divided by their sum and multiplied by the chance of the rarity or pool around them. Nothing
 * is drawn here, so the filters have to agree with those of the draws, or the popup shows odds
 * that the player does not get.
 */
#include "meta/gacha/rate_tables.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "config/ads/mega_ads_table.h"
#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/runes/rune_table.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "meta/gacha/equipment_can_gacha.h"
#include "server/title/server_manager.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/utils/text_utils.h"

using ConfigUtils::GetDatabase;

namespace {

using Tables = PopupGachaRateData::Tables;

// The same value that BaseGachaHandler::DrawRarity passes, so that the odds are looked up the way
// the draw does it.
constexpr int kAnyDrop = -1;
// Equals kFeaturedHeroes in the hero summons. The two have to change together.
constexpr int kFeatured = 2;

const GachaScriptableObject& Summons() { return *GetDatabase<GachaScriptableObject>(); }

// `weightOf` may be a pointer to a member or a function, since std::invoke takes both. No rows
// give 0, so a caller that divides by the sum has to know that there are some.
template <class Rows, class WeightOf>
float Sum(const Rows& rows, WeightOf weightOf) {
  float sum = 0;
  for (const auto& row : rows) sum += std::invoke(weightOf, row);
  return sum;
}

const EquipmentPool& PoolOf(GachaBoxType box, int season) {
  // Static, because the function returns a reference that has to stay valid after the call.
  static const EquipmentPool kNone;
  EquipmentCanGacha& pools = Utils::equipmentGachaCache();
  // Comes before the getters, as the pools may have been cleaned since the last call.
  pools.Init();
  switch (box) {
    case GachaBoxType::EquipmentNormal:
      return pools.GetAllEquipmentNormal();
    case GachaBoxType::EquipmentSilver:
      return pools.GetAllEquipmentSilver();
    case GachaBoxType::EquipmentBanner:
      return pools.GetAllEquipmentBannerS();
    case GachaBoxType::EquipmentEventBanner:
      return pools.GetAllEquipmentEventBanner(season);
    default:
      return kNone;
  }
}

/// One section for each row of the summon's rarity table, from its last to its first. `fill` gives the items of one.
template <class Table, class Fill>
Tables ByRarity(GachaBoxType box, Fill fill) {
  Tables tables;
  // A box that is sent here must have a rarity table.
  const auto& rows = Summons().GetRarityConfigByGachaId(static_cast<int>(box), kAnyDrop)->raritys;
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
    auto table = std::make_shared<Table>();
    table->rarity = row->itemRarity;
    table->tier = row->itemTier;
    table->rateRarity = Summons().GetRateRarity(row->itemRarity, row->itemTier, static_cast<int>(box));
    // The rate is a percentage and `fill` expects a fraction: a rarity at 20 passes on 0.2 to be
    // shared among its items.
    fill(*table, table->rateRarity / 100);
    // A rarity for which the pool has no item gets no section.
    if (table->Count() > 0) tables.push_back(table);
  }
  return tables;
}

void FillEquipment(EquipmentRateDataTable& table, float share, GachaBoxType box, int season) {
  std::vector<EquipmentRateItem> items =
      PopupGachaRateData::GetEquipmentRateAllRaw(box, table.rarity, table.tier, season);
  const float sum = Sum(items, &EquipmentRateItem::rate);
  for (EquipmentRateItem& item : items) {
    item.rate *= share / sum;
    table.datas.push_back(std::make_shared<EquipmentRateItem>(item));
  }
}

/// The shapes come in the order of the summon's drops: squares, circles and hexagons. Low rarities have no circles.
void FillRunes(RuneRateDataTable& table, float share) {
  const auto& drops = Summons().GetGachaBoxMenuConfig(static_cast<int>(GachaBoxPoolId::RuneBoxPool))->gachaTypes;
  const bool hasCircles = table.rarity > ItemRarity::Uncommon;
  const float square = drops.at(0).rate / 100;
  const float circle = drops.at(1).rate / 100;
  const float hexagon = drops.at(2).rate / 100;
  // Without circles, squares and hexagons take over their part. With rates of 40, 20 and 40 the
  // total is then 0.8, and a square's 0.4 becomes half of the share.
  const float total = square + hexagon + (hasCircles ? circle : 0);
  const auto& runes = GetDatabase<RunesScriptableObject>()->RuneData;
  const auto rateOf = [&](ERune shape) {
    // At least 1, because rateOf is called for the shape of a rune from this same list. The chance
    // of a shape is split evenly among its runes.
    const auto count = static_cast<float>(std::ranges::count(runes, shape, &RuneData::RuneType));
    // Not divided by the total, so the section adds up to its share if the three rates make 100.
    if (shape == ERune::Circle) return share * circle / count;
    return share * (shape == ERune::Square ? square : hexagon) / total / count;
  };
  for (const RuneData& rune : runes) {
    if (rune.RuneType == ERune::Circle && !hasCircles) continue;
    table.datas.push_back(std::make_shared<RuneRateItem>(rune.RuneId, table.rarity, rateOf(rune.RuneType)));
  }
}

/// The odds of the heroes' shards.
class HeroOdds {
 public:
  // For the normal summon, candidates stop at tier A, just as its draw leaves out tier S and
  // above.
  explicit HeroOdds(GachaBoxType box)
      : isBanner(box == GachaBoxType::HeroBanner),
        isRateUp(isBanner && ServerManager::Instance()->HeroBanner.IsActive()),
        rarities(Summons().GetRarityConfigByGachaId(static_cast<int>(box), static_cast<int>(GachaType::HeroShard))) {
    const auto heroes = GetDatabase<HeroCollection>();
    for (const int id : GameSetup::Instance()->ListHeroActive) {
      const HeroCollectionItem& hero = heroes->heroes.at(id);
      if (isBanner || hero.tier <= ItemTier::A) candidates.push_back(&hero);
    }
  }

  /// One section for each tier, the best first.
  Tables Build() const {
    Tables tables;
    for (const ItemTier tier : {ItemTier::SSR, ItemTier::SS, ItemTier::S, ItemTier::A, ItemTier::Basic}) {
      auto table = std::make_shared<HeroRateDataTable>();
      table->tier = tier;
      for (const HeroCollectionItem* hero : candidates) {
        // Passing IsDrawn also means that the hero has a summon row, which the lookup of
        // `isBanner` below depends on.
        if (hero->tier != tier || !IsDrawn(*hero)) continue;
        // The first hero found lends the section its rarity, while the heroes in it keep their
        // own.
        if (table->datas.empty()) table->rarity = hero->rarity;
        const bool isUp = isRateUp && Summons().GetHeroSummonData(hero->id)->isBanner == kFeatured;
        table->datas.push_back(
            std::make_shared<CurrencyRateItem>(ItemType::HeroShard, hero->id, hero->rarity, RateOf(*hero), isUp));
      }
      if (table->Count() > 0) tables.push_back(table);
    }
    return tables;
  }

 private:
  // A hero needs a row in the summon table, and a featured one appears only on the banner.
  bool IsDrawn(const HeroCollectionItem& hero) const {
    const HeroSummonBanner* row = Summons().GetHeroSummonData(hero.id);
    return row && (isBanner || row->isBanner != kFeatured);
  }
  /// A featured hero is no likelier in a single summon, only at the thirtieth.
  float WeightOf(const HeroCollectionItem* hero) const {
    // A candidate that cannot be drawn weighs 0, so it may stay in the list without thinning the
    // odds of the others.
    return IsDrawn(*hero) ? Summons().GetHeroSummonData(hero->id)->rate : 0;
  }
  // Sections go by tier, but chances are shared within a rarity. A hero of weight 1 beside another
  // of weight 3, in a rarity with a rate of 20, gets 0.25 * 0.2 = 0.05.
  float RateOf(const HeroCollectionItem& hero) const {
    const float total = Sum(candidates, [&](const HeroCollectionItem* other) {
      return other->rarity == hero.rarity ? WeightOf(other) : 0;
    });
    // Both the table and the row may be absent. The factor is then 1 and the hero's share of its
    // rarity is the whole chance.
    const auto* row = rarities ? FindRow(rarities->raritys, &EquipmentRarityConfig::itemRarity, hero.rarity) : nullptr;
    return WeightOf(&hero) / total * (row ? row->rate / 100 : 1);
  }

  // Declared before isRateUp, whose initializer reads it; members are initialized in the order of
  // declaration.
  bool isBanner;
  bool isRateUp;
  const BoxEquipmentRarityConfig* rarities;
  std::vector<const HeroCollectionItem*> candidates;
};

std::shared_ptr<CurrencyRateDataTable> MakeCurrencies(std::string_view title, ItemRarity rarity) {
  auto table = std::make_shared<CurrencyRateDataTable>();
  table->Title = title;
  table->rarity = rarity;
  return table;
}

/// The drops of one of the summon's boxes.
std::shared_ptr<CurrencyRateDataTable> DropsOf(GachaBoxType box, size_t place, std::string_view title,
                                               ItemRarity rarity, ItemRarity itemRarity) {
  auto table = MakeCurrencies(title, rarity);
  // `place` is the position in the summon's menu, so reordering the boxes there would put other
  // drops under this title.
  const auto& drops = Summons().GetBoxMenu(static_cast<int>(box)).at(place)->gachaTypes;
  const float sum = Sum(drops, &GachaTypeConfig::rate);
  for (const GachaTypeConfig& drop : drops) {
    // The chance is relative to this box alone: rates of 1 and 4 show as 0.2 and 0.8. `itemRarity`
    // marks the drops and may differ from the section's rarity.
    table->datas.push_back(
        std::make_shared<CurrencyRateItem>(drop.reward.itemType, drop.reward.id, itemRarity, drop.rate / sum));
  }
  return table;
}

// The heroes come first, then the boxes at places 2 and 0. Place 1 holds the shards, which
// HeroOdds covers in more detail.
Tables HeroTables(GachaBoxType box) {
  Tables tables = HeroOdds(box).Build();
  tables.push_back(DropsOf(box, 2, "hero_elemental", ItemRarity::Rare, ItemRarity::Uncommon));
  tables.push_back(DropsOf(box, 0, "currency", ItemRarity::Uncommon, ItemRarity::Common));
  return tables;
}

Tables ArtifactTables() {
  const auto artifacts = GetDatabase<ArtifactScriptableObject>();
  // A drop whose artifact is not in the artifact table weighs 0, so the known ones share the
  // pool's chance among themselves.
  const auto weightOf = [&](const GachaTypeConfig& drop) {
    return artifacts->GetArtifact(static_cast<ArtifactType>(drop.reward.id)) ? drop.rate : 0;
  };
  Tables tables;
  const float total = Sum(Summons().artifactTypePool, &PoolRateGachaType::rate);
  for (const PoolRateGachaType& pool : Summons().artifactTypePool) {
    auto table = std::make_shared<ArtifactRateDataTable>();
    table->rarity = pool.rarity;
    table->rateRarity = pool.rate / total;
    const auto& drops = Summons().GetGachaBoxMenuConfig(pool.pool)->gachaTypes;
    const float sum = Sum(drops, weightOf);
    for (const GachaTypeConfig& drop : drops) {
      // A pool with 30 of a total of 100 has a share of 0.3; a drop with 2 of the pool's 5 then
      // shows 0.12.
      const float rate = weightOf(drop) * table->rateRarity / sum;
      if (rate <= 0) continue;
      table->datas.push_back(
          std::make_shared<ArtifactRateDataItem>(drop.reward.itemType, drop.reward.id, pool.rarity, rate));
    }
    tables.push_back(table);
  }
  return tables;
}

Tables Build(GachaBoxType box, int season) {
  switch (box) {
    case GachaBoxType::EquipmentNormal:
    case GachaBoxType::EquipmentSilver:
    case GachaBoxType::EquipmentBanner:
    case GachaBoxType::EquipmentEventBanner:
      // The lambda copies box and season, because `fill` is handed just the section and its share.
      return ByRarity<EquipmentRateDataTable>(
          box, [=](EquipmentRateDataTable& table, float share) { FillEquipment(table, share, box, season); });
    case GachaBoxType::HeroNormal:
    case GachaBoxType::HeroBanner:
      return HeroTables(box);
    case GachaBoxType::Rune:
      return ByRarity<RuneRateDataTable>(box, FillRunes);
    case GachaBoxType::Artifact:
      return ArtifactTables();
    default:
      return {};
  }
}

}  // namespace

ItemPtr EquipmentRateItem::GetItem() const {
  const ItemPtr item = ItemState::CreateItem(dbKey, rarity);
  // The rarity is stored in BranchType as well, as it is for artifacts below.
  item->BranchType = static_cast<int>(rarity);
  return item;
}

ItemPtr RuneRateItem::GetItem() const { return RuneState::CreateItem(dbKey, rarity, 0); }

ItemPtr ArtifactRateDataItem::GetItem() const {
  const ItemPtr item = CurrencyRateItem::GetItem();
  item->BranchType = static_cast<int>(rarity);
  return item;
}

float BaseRateDataTable::Total() const {
  return Sum(datas, [](const auto& item) { return item->rate; });
}

float BaseRateDataTable::GetSize(int) {
  constexpr int kHead = 120;
  constexpr int kLine = 190;
  // Rounds up to whole rows: 7 items at 3 to a row make (7 + 2) / 3 = 3 rows, so 120 + 3 * 190 =
  // 690. An empty section is as tall as its head.
  return static_cast<float>(kHead + kLine * ((Count() + numberPerRow - 1) / numberPerRow));
}

std::string BaseRateDataTable::Name() const { return LocalizeUtils::GetItemRarity(rarity); }

ItemRarity HeroRateDataTable::Look() const {
  // One tier up is one rarity up, starting from Rare for a tier of value 0. Reordering either enum
  // would change the looks.
  return static_cast<ItemRarity>(static_cast<int>(tier) + static_cast<int>(ItemRarity::Rare));
}

std::string CurrencyRateDataTable::Name() const { return LocalizeUtils::GetLocalizeItem(Title); }

std::string HeroElementalRateDataTable::Name() const {
  return LocalizeUtils::GetLocalizeItem(*MakeItem(ItemType::HeroElement, 1));
}

RewardTableData::RewardTableData(Texts datas, std::string title, RewardTableType type)
    : title(std::move(title)), datas(std::move(datas)) {
  rewardTableType = type;
}

float RewardTableData::GetSize(int index) {
  // The first entry has its own height, whatever its type.
  if (index == 0) return 170;
  return rewardTableType == RewardTableType::Info ? 114 : 300;
}

const Tables& PopupGachaRateData::GetData(GachaBoxType gachaBoxType, int season) {
  // One lookup both finds and inserts. The result is kept, so a hero banner that starts or ends,
  // or a change in the pools, shows only after the cache is emptied.
  const auto [found, isNew] = _cached.try_emplace({season, gachaBoxType});
  if (isNew) found->second = Build(gachaBoxType, season);
  return found->second;
}

// Gives weights as they stand in the pool, not chances. Rows are chosen by tier alone, and the
// rarity is just stamped on the items.
std::vector<EquipmentRateItem> PopupGachaRateData::GetEquipmentRateAllRaw(GachaBoxType box, ItemRarity rarity,
                                                                          ItemTier tier, int season) {
  std::vector<EquipmentRateItem> items;
  for (const EquipmentGachaRate& row : PoolOf(box, season)) {
    // Rows without a positive rate are left out, so a list that is not empty has a sum that can be
    // divided by.
    if (row.item->tier == tier && row.rate > 0) items.emplace_back(row.DbKey(), rarity, row.rate);
  }
  return items;
}

Tables PopupGachaRateData::GetDataMegaAds() const {
  const auto chest = GetDatabase<MegaAdsConfig>();
  std::vector<std::shared_ptr<BaseEquipment>> equipment = Utils::GetBaseEquipments();
  // Only equipment of the basic tier takes part in the chest.
  std::erase_if(equipment, [](const auto& item) { return item->tier != ItemTier::Basic; });
  // Indexed by equipment type below, so the chest's equipment rows must stand in the order of that
  // enum, with one for each type in use.
  std::vector<float> typeRates;
  for (const MegaChestRandomItem& row : chest->megaChestRandomItems) {
    if (row.itemCategory == ItemCategory::Equipment) typeRates.push_back(row.rate);
  }

  Tables tables;
  const float total = Sum(chest->megaChestRarityRates, &RarityRateConfig::rate);
  for (const RarityRateConfig& row : chest->megaChestRarityRates) {
    auto table = std::make_shared<EquipmentRateDataTable>();
    table->rarity = row.rarity;
    table->rateRarity = row.rate / total;
    for (const auto& item : equipment) {
      const auto alike = std::ranges::count(equipment, item->equipmentType, &BaseEquipment::equipmentType);
      // Three factors: the rarity's share, the rate of the type, and an even split among equipment
      // of that type. With 0.5, 0.1 and 5 alike, each gets 0.01.
      const float rate =
          table->rateRarity * typeRates.at(static_cast<size_t>(item->equipmentType)) / static_cast<float>(alike);
      table->datas.push_back(std::make_shared<EquipmentRateItem>(item->DbKey(), row.rarity, rate));
    }
    // Inserting at the front turns the config's order round, so the last rarity comes first. The
    // other categories are appended later and stay below.
    tables.insert(tables.begin(), table);
  }

  std::vector<ItemCategory> others;
  for (const MegaChestRandomItem& row : chest->megaChestRandomItems) {
    // The first row of a category builds the section for all its rows; the later ones are skipped
    // here.
    if (row.itemCategory == ItemCategory::Equipment || std::ranges::count(others, row.itemCategory) > 0) continue;
    others.push_back(row.itemCategory);
    auto table = MakeCurrencies("currency", ItemRarity::Uncommon);
    const auto weightOf = [&](const MegaChestRandomItem& other) {
      return other.itemCategory == row.itemCategory ? other.rate : 0;
    };
    // Each category is scaled on its own, so its section adds up to 1: rates of 2 and 6 show as
    // 0.25 and 0.75.
    const float sum = Sum(chest->megaChestRandomItems, weightOf);
    for (const MegaChestRandomItem& other : chest->megaChestRandomItems) {
      if (other.itemCategory != row.itemCategory) continue;
      table->datas.push_back(std::make_shared<CurrencyRateItem>(other.reward.itemType, other.reward.id,
                                                                ItemRarity::Uncommon, other.rate / sum));
    }
    tables.push_back(table);
  }
  return tables;
}

const Tables& PopupGachaRateData::GetDataMegaAdsTexts() {
  // Built once, so the texts stay in the language that was in use at the first call.
  if (megaAdsTexts) return *megaAdsTexts;
  using enum RewardTableType;
  Tables& tables = megaAdsTexts.emplace();
  const auto add = [&](RewardTableType type, std::string title, RewardTableData::Texts texts) {
    tables.push_back(std::make_shared<RewardTableData>(std::move(texts), std::move(title), type));
  };
  const auto text = LocalizeUtils::GetLocalizeShop;
  const auto chest = GetDatabase<MegaAdsConfig>();
  add(Description, text("popup_rate_desc_mega_ads"), {});
  add(Title, text("reward_table"), {text("item_name"), text("amount"), text("chance")});
  for (const MegaChestRandomItem& row : chest->megaChestRandomItems) {
    // A fixed amount shows as one number, a range as both ends, such as 5-10.
    const std::string amount = row.min == row.max ? ToText(row.min) : Format("{0}-{1}", row.min, row.max);
    add(Info, "", {Utils::GetName(*row.reward.GetBaseItem()), amount, LocalizeUtils::GetPercent(row.rate)});
  }
  // The empty middle text keeps the three columns in line with the table above, since a rarity has
  // no amount.
  add(Title, text("rarity_item_table"), {text("item_name"), "", text("chance")});
  for (const RarityRateConfig& row : chest->megaChestRarityRates) {
    add(Info, "", {LocalizeUtils::GetItemRarity(row.rarity), "", LocalizeUtils::GetPercent(row.rate)});
  }
  return tables;
}
