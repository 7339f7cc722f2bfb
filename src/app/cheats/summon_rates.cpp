// Measures what the summons really give, by drawing very often. The pity of the player's own summons moves on.

#include "app/cheats/cheat_pages.h"
#include "app/cheats/ui_cheat.h"
#include "config/enums/artifact_type.h"
#include "config/equipment/base_equipment.h"
#include "config/runes/rune_table.h"
#include "domain/items/rune_state.h"
#include "foundation/datalab/data_lab.h"
#include "meta/gacha/gacha_handler_factory.h"
#include "meta/gacha/relic_summons.h"
#include "meta/game_data/game_data.h"
#include "meta/summons/hero_openings.h"
#include "platform/core/log.h"
#include "platform/text/format.h"

namespace {

// Also what most rates are divided by, so one draw is worth 0.01 percent.
constexpr int kDraws = 10'000;
// One draw is worth 0.1 percent here, so the hero rates are coarser than the others.
constexpr int kHeroDraws = 1000;

/// Counts by key, in the order in which the keys were first met.
template <class Key, class Value = int>
class Tally : public std::vector<std::pair<Key, Value>> {
 public:
  // Looks up by key, not by position as the vector's own operator would, and adds a zero or empty
  // value for a new key. The search is linear, which suits few keys. A new key may move the
  // elements, so don't keep the returned reference across another lookup that can add one.
  Value& operator[](const Key& key) {
    const auto found = std::ranges::find(*this, key, &std::pair<Key, Value>::first);
    return found != this->end() ? found->second : this->emplace_back(key, Value()).second;
  }
  // Goes down through nested tallies to the plain counts: {A: {1: 3, 2: 4}, B: {5: 2}} gives 9.
  int Sum() const {
    int sum = 0;
    for (const auto& [key, value] : *this) {
      if constexpr (std::is_arithmetic_v<Value>) {
        sum += value;
      } else {
        sum += value.Sum();
      }
    }
    return sum;
  }
  // Sorts a copy by key and leaves the original in the order of first meeting. Nested tallies keep
  // their own order, so each level has to be sorted where it is listed.
  Tally Sorted() const {
    Tally sorted = *this;
    std::ranges::stable_sort(sorted, {}, &std::pair<Key, Value>::first);
    return sorted;
  }
};

// In percent: 250 of 10,000 gives 2.5.
float Rate(int64_t count, int64_t of) { return static_cast<float>(count) * 100 / static_cast<float>(of); }

/// The report that a run ends with, line by line.
class Report {
 public:
  // Writes the whole text as one log entry when the report goes out of scope. The functions below
  // create it after their draws, so an exception while drawing logs no report.
  ~Report() { Log::Info("{}", text); }
  template <class... Args>
  void Line(std::string_view format, const Args&... args) {
    text += Format(format, args...) + "\n";
  }

 private:
  std::string text;
};

std::shared_ptr<IGachaHandler> Summon(GachaBoxType type) { return GameData::Instance()->gachaFactory->GetGacha(type); }

/// Without what a live event pays on top.
ItemList Draw(IGachaHandler& summon, bool usePity = false) {
  return summon.Undecorated().GetItems(GachaContext().Set(GachaContextKey::UsePity, usePity));
}

void LogArtifacts() {
  using Item = std::pair<ItemType, ArtifactType>;
  const auto summon = Summon(GachaBoxType::Artifact);
  // A reference, not a copy: each draw may choose another pool, and the loop reads the field again
  // after every Draw. It stays valid because summon keeps the handler alive. The cast throws if
  // the undecorated handler is of another type.
  const auto& drawnFrom = dynamic_cast<const ArtifactBoxGacha&>(summon->Undecorated()).randomPoolId;
  Tally<int> pools;
  Tally<int, Tally<Item>> items;
  for (int i = 0; i < kDraws; ++i) {
    const ItemList drawn = Draw(*summon, /*usePity=*/true);
    ++pools[drawnFrom];
    for (const ItemPtr& item : drawn) {
      ++items[drawnFrom][{item->ItemType, static_cast<ArtifactType>(item->DbKey)}];
    }
  }

  Report report;
  // Serves both lists with the same counts but another divisor. If a pool came up 2500 times and
  // an item 50 times in it, the first list shows 2 percent, the chance within the pool, and the
  // second 0.5 percent, the chance over all draws.
  const auto list = [&](int pool, int of) {
    for (const auto& [item, count] : items[pool]) {
      report.Line("Type: {0} - Id: {1} - Count: {2} - Rate: {3}", item.first, item.second, count, Rate(count, of));
    }
  };
  report.Line("===Artifact Log Gacha: {0}====", kDraws);
  for (const auto& [pool, count] : pools) {
    report.Line("Gacha Pool: {0} - Count: {1} - Rate: {2}", pool, count, Rate(count, kDraws));
  }
  for (const auto& [pool, count] : pools) {
    report.Line("Rate info pool: {0}", pool);
    list(pool, count);
  }
  report.Line("===Details in total==");
  for (const auto& [pool, count] : pools) {
    report.Line("Rate total info pool: {0}", pool);
    list(pool, kDraws);
  }
  report.Line("===END==");
}

void LogRunes() {
  const auto summon = Summon(GachaBoxType::Rune);
  // Both tallies count the same runes, grouped once by type and once by rarity.
  Tally<ERune, Tally<int>> byType;
  Tally<ItemRarity, Tally<int>> byRarity;
  int total = 0;
  int pairs = 0;
  for (int i = 0; i < kDraws; ++i) {
    const ItemList drawn = Draw(*summon);
    // Counts runes, not draws, because a draw can give two. With 1500 pairs and 8500 singles it
    // ends at 11,500, and the rarity rates are shares of that.
    total += static_cast<int>(drawn.size());
    pairs += drawn.size() == 2;
    for (const ItemPtr& item : drawn) {
      const auto& rune = dynamic_cast<const RuneState&>(*item);
      ++byType[rune.Definition().RuneType][rune.DbKey];
      ++byRarity[rune.rarity][rune.DbKey];
    }
  }

  Report report;
  const auto list = [&](const Tally<int>& runes, int of) {
    for (const auto& [rune, count] : runes.Sorted()) {
      report.Line("Rune id: {0} Count: {1} Rate: {2}", rune, count, Rate(count, of));
    }
  };
  report.Line("Use Pity: {0}", false);
  // Every draw that is not a pair is taken as a single: 1500 pairs print as 15 - 85.
  report.Line("Rate 2 - 1: {0} - {1}", Rate(pairs, kDraws), 100 - Rate(pairs, kDraws));
  for (const auto& [type, runes] : byType) {
    report.Line("Rune Type: {0} Count: {1}", type, runes.Sum());
    // Divided by the runes of this type, so the rates within each type add up to 100. In the
    // rarity list below the divisor is the total, so there it takes all groups together to reach
    // 100.
    list(runes, runes.Sum());
  }
  report.Line("\nRarity Rate");
  for (const auto& [rarity, runes] : byRarity) {
    report.Line("Rune Rarity: {0} Rate: {1}", rarity, Rate(runes.Sum(), total));
  }
  report.Line("\nRarity Each Rune");
  for (const auto& [rarity, runes] : byRarity) {
    report.Line("Rune Rarity: {0} Count: {1}", rarity, runes.Sum());
    list(runes, total);
  }
}

void LogEquipment() {
  const auto summon = Summon(GachaBoxType::EquipmentBanner);
  Tally<ItemTier, Tally<ItemRarity, Tally<int>>> byTier;
  for (int i = 0; i < kDraws; ++i) {
    // Only the first item of a draw is counted, and an empty draw throws. One item per draw is
    // what lets the rates below use kDraws as their divisor.
    const ItemPtr item = Draw(*summon).at(0);
    // The tier comes from the equipment's definition, while the rarity is carried by the drawn
    // item in its BranchType.
    const ItemTier tier = DataLab::Require<BaseEquipment>(item->DbKey)->tier;
    ++byTier[tier][static_cast<ItemRarity>(item->BranchType)][item->DbKey];
  }

  Report report;
  report.Line("Use Pity: {0}", false);
  report.Line("\n---Rarity Rate For Each Equipment----");
  for (const auto& [tier, rarities] : byTier) {
    report.Line("Item Tier - {0} - Count: {1}", tier, rarities.Sum());
    for (const auto& [rarity, items] : rarities.Sorted()) {
      report.Line("Rarity - {0} - Quantity: {1}", rarity, items.Sum());
      for (const auto& [item, count] : items.Sorted()) {
        report.Line("id: {0} rarity: {1} quantity:{2} rate: {3}", item, rarity, count, Rate(count, kDraws));
      }
    }
  }
}

void LogHeroes() {
  const auto summon = Summon(GachaBoxType::HeroNormal);
  Tally<int64_t, Tally<int>> byShards;
  for (int i = 0; i < kHeroDraws; ++i) {
    // The second item of the draw is the one measured. A draw with fewer than two items throws and
    // ends the run.
    const ItemPtr shards = Draw(*summon).at(1);
    ++byShards[shards->Quantity][shards->DbKey];
  }

  Report report;
  report.Line("Use Pity: {0}", false);
  for (const auto& [number, heroes] : byShards) {
    const int sum = heroes.Sum();
    // The share of this quantity among all draws, while the heroes under it are shares of the
    // quantity. If 200 of 1000 draws gave it, it shows 20 percent, and a hero met in 50 of those
    // shows 25.
    report.Line("Quantity Shard - {0} - Quantity: {1} -rate: {2}", number, sum, Rate(sum, kHeroDraws));
    for (const auto& [hero, count] : heroes.Sorted()) {
      report.Line("HeroID: {0} Quantity: {1} rate: {2}", hero, count, Rate(count, sum));
    }
  }
}

}  // namespace

// The log functions defined above draw without a pause inside the button press, so the game stands
// still until their report is written.
void AddSummonRates(UICheat& panel) {
  panel.OnPress("CheatLogBannerArtifact", LogArtifacts);
  panel.OnPress("CheatLogBannerRune", LogRunes);
  panel.OnPress("CheatLogBannerEquipment", LogEquipment);
  panel.OnPress("CheatLogBannerHeroNoPity", LogHeroes);
  panel.OnPress("CheatLogBannerHero", LogHeroOpenings);
}
