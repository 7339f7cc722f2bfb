/*
 * Opens summon boxes through the handler factory and checks what comes out: scripted openings,
 * guarantees after a number of openings, the pools drawn from, and the schedule of banner slots.
 * The tests share two kinds of state, the counters in the player's gacha record and the rates in
 * the config table. They set these first, open a box, then read the item and the counters. Where
 * saving matters, the record is saved before a relaunch and read again after it.
 */
#include <set>

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/runes/rune_table.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/items/rune_state.h"
#include "domain/records/currency_record.h"
#include "domain/records/gacha_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "foundation/datalab/data_lab.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/gacha/equipment_can_gacha.h"
#include "meta/gacha/gacha_draws.h"
#include "meta/gacha/gacha_handler_factory.h"
#include "meta/gacha/relic_summons.h"
#include "support/player_test.h"

namespace {

using enum GachaBoxType;
// The BranchType of equipment holds its rarity as an int, so these constants can be compared with
// it directly.
constexpr int kRare = static_cast<int>(ItemRarity::Rare);
constexpr int kEpic = static_cast<int>(ItemRarity::Epic);

class SummonsTest : public PlayerTest {
 protected:
  SummonsTest() {
    Global<RewardServices>().draws = Global<GachaDraws>();
    GameSetup::Instance()->ListHeroActive = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    factory.Init();
  }

  static GachaScriptableObject& Table() { return *ConfigUtils::GetDatabase<GachaScriptableObject>(); }
  // Returns a reference into the player's record, so a test can set the counter as well as read
  // it. Level 0 counts towards the ten-opening guarantee and level 1 towards the longer one.
  static int& Count(GachaBoxType box, int level) {
    return Player().GachaRoammingData->GetPityGacha(box, level).QuantityPity;
  }
  // The event banner counts per season, apart from the counters that Count reaches.
  static int& SeasonCount(int season, int level) {
    return Player().GachaRoammingData->GetPitySeason(season, EquipmentEventBanner, level).QuantityPity;
  }
  static bool IsTierS(const BaseItem& item) { return DataLab::Require<BaseEquipment>(item.DbKey)->tier == ItemTier::S; }
  static void RollOnly(ItemRarity rarity) {
    // With a single entry in the table, the roll can give no other rarity, so any different result
    // must come from a script or a guarantee.
    for (auto& box : Table().boxEquipmentRaritys) box.raritys = {{rarity, ItemTier::Basic, 1}};
  }
  static void RollOnlySmallPacks() {
    for (auto& box : Table().boxsMenu) {
      for (auto& drop : box.gachaTypes) {
        // Packs below five shards outweigh each larger one by a billion to one, so a big pack in
        // practice means a guarantee. The larger packs keep a small weight and can still be picked
        // when one is due.
        if (drop.gachaType == GachaType::HeroShard) drop.rate = drop.maxAmount < 5 ? 1e6f : 1e-3f;
      }
    }
  }

  ItemList Open(GachaBoxType box, int id = 0, bool usePity = true) {
    return factory.GetGacha(box, id)->GetItems(GachaContext().Set(GachaContextKey::UsePity, usePity));
  }

  GachaHandlerFactory factory;
};

TEST_F(SummonsTest, EveryShippedSummonGivesWhatCanBeGranted) {
  // The constructor has already called Init, so this second call shows that the handlers are
  // replaced and not added twice.
  factory.Init();
  ASSERT_EQ(factory.handlers.size(), 11);
  EXPECT_FALSE(factory.GetGacha(EquipmentEventBanner, 4));
  EXPECT_FALSE(factory.CanShowNotiWishlist());
  // The highest wishlist milestone sets the number of openings, so each handler runs far enough to
  // reach the last one.
  const int openings = std::ranges::max(Table().gachaWishlistPool, {}, &GachaWishlistConfig::milestone).milestone;
  for (const auto& handler : factory.handlers) {
    for (int opening = 0; opening < openings; ++opening) {
      const ItemList items = Open(handler->GachaBoxType(), handler->GachaId());
      ASSERT_FALSE(items.empty());
      for (const ItemPtr& item : items) ASSERT_GT(item->Quantity, 0);
      // Openings 10, 20 and so on are really granted, without popups or saving. The others are
      // only checked for content, yet they count towards TotalGacha all the same.
      if (opening % 10 == 9) Utils::AddRewards(items, "test", {.showPopup = false, .saveNow = false});
    }
    EXPECT_EQ(handler->RollUser().TotalGacha, openings);
  }
  EXPECT_TRUE(factory.CanShowNotiWishlist());
}

TEST(GachaContextTest, KeepsTheFirstValueAndItsType) {
  const GachaContext context = GachaContext().Set("UsePity", true).Set("UsePity", false).Set("Source", "shop");
  EXPECT_TRUE(context.Get<bool>("UsePity"));
  // A value is returned only for the type it was stored with. The stored true does not turn into
  // 1, and a missing key likewise gives the default of the type.
  EXPECT_EQ(context.Get<int>("UsePity"), 0);
  EXPECT_EQ(context.Get<std::string>("Source"), "shop");
  EXPECT_FALSE(context.Get<bool>("SaveNow"));
}

TEST_F(SummonsTest, TheNormalChestFollowsItsScriptAndThenGuaranteesTheTenth) {
  RollOnly(ItemRarity::Rare);
  // This is a copy, so that a change made to the table's own item by the opening can be noticed
  // below.
  const BaseItem script = *Table().GetItemScenarioGacha(1001, 1);
  // Nine openings are already counted, so the first one here is both scripted and the tenth. The
  // script decides the key, and the guarantee lifts the rarity to Epic.
  Count(EquipmentNormal, 0) = 9;
  const ItemPtr first = Open(EquipmentNormal).at(0);
  EXPECT_EQ(first->DbKey, script.DbKey);
  EXPECT_EQ(first->BranchType, kEpic);
  EXPECT_EQ(Table().GetItemScenarioGacha(1001, 1)->BranchType, script.BranchType) << "the table was changed";

  // The guarantee has set the counter back to zero, so these eight and the next are openings one
  // to nine, and the one after that is the tenth. At most Rare leaves room for scripted items of a
  // lower rarity.
  for (int i = 0; i < 8; ++i) EXPECT_LE(Open(EquipmentNormal).at(0)->BranchType, kRare);
  EXPECT_EQ(Open(EquipmentNormal).at(0)->BranchType, kRare);
  EXPECT_EQ(Open(EquipmentNormal).at(0)->BranchType, kEpic);
  EXPECT_EQ(Count(EquipmentNormal, 0), 0);
}

TEST_F(SummonsTest, AGrantedBoxUsesUpItsScriptedOpeningForGood) {
  // The box is opened through AddRewards, then saved and reloaded, so the count read at the end
  // comes from storage.
  Utils::AddRewards(MakeItem(ItemType::GachaBox, 1, 0), "test");
  Player().SaveAll();
  Relaunch();
  EXPECT_EQ(Player().GachaRoammingData->GetScenario(1001).openTime, 1);
}

TEST_F(SummonsTest, BannersGiveAnEpicAtEveryTenthAndTierSAtTheFiftieth) {
  RollOnly(ItemRarity::Uncommon);
  for (const auto& [box, id] : {std::pair(EquipmentBanner, 0), {EquipmentEventBanner, 2}}) {
    // Openings without pity must not advance the counters. If these twenty did, the first
    // guarantee below would come before the tenth opening.
    for (int i = 0; i < 20; ++i) EXPECT_LT(Open(box, id, false).at(0)->BranchType, kEpic);
    for (int opening = 1; opening <= 100; ++opening) {
      const ItemPtr item = Open(box, id).at(0);
      // The fiftieth opening is also a tenth, so at 50 and 100 a single item has to be both Epic
      // and tier S.
      EXPECT_EQ(item->BranchType == kEpic, opening % 10 == 0) << opening;
      EXPECT_EQ(IsTierS(*item), opening % 50 == 0) << opening;
    }
    // The ordinary banner goes first in the loop, so nothing seasonal is saved at that point; only
    // the event banner writes a seasonal count.
    EXPECT_EQ(Saved(Player().GachaRoammingData)["PityGachasSeason"].Dump().find("quantityPity") != std::string::npos,
              box == EquipmentEventBanner);
  }
  // One hundred is a multiple of both ten and fifty, so all four counters end at zero.
  EXPECT_EQ(Count(EquipmentBanner, 0) + Count(EquipmentBanner, 1) + SeasonCount(2, 0) + SeasonCount(2, 1), 0);
}

TEST_F(SummonsTest, PoolsLeaveOutRetiredEquipmentAndChestsTierS) {
  EquipmentCanGacha& pools = Utils::equipmentGachaCache();
  pools.Init();
  const size_t ordinary = pools.GetAllEquipmentSilver().size();
  // Every pool gets the same list, which lets one pool's size be compared with another's.
  for (auto& pool : Table().poolEquipmentGacha) pool.equipments = Table().GetGachaPoolEquipmentConfig(1030)->equipments;
  pools.GetAllEquipmentNormal().at(0).item->isActive = 0;
  // Cleaning comes after both edits, so the pools read below are built from the changed table.
  pools.Clean();
  // The total rate equals the number of items, so each item in this pool weighs one.
  EXPECT_EQ(pools.GetTotalRateSilver(), ordinary - 1);
  EXPECT_EQ(pools.GetAllEquipmentNormal().size(), ordinary - 1);
  // The list is the same, but this pool keeps the tier S items that the chests leave out.
  EXPECT_GT(pools.GetAllEquipmentBannerS().size(), ordinary);
}

TEST_F(SummonsTest, TheNormalHeroSummonGuaranteesABigPackAndNoTierS) {
  RollOnlySmallPacks();
  for (int opening = 1; opening <= 100; ++opening) {
    const ItemPtr shards = Open(HeroNormal).at(1);
    EXPECT_EQ(shards->Quantity >= 5, opening % 10 == 0) << opening;
    EXPECT_LT(ConfigUtils::GetDatabase<HeroCollection>()->GetHero(shards->DbKey)->tier, ItemTier::S);
  }
}

TEST_F(SummonsTest, TheHeroBannerGuaranteesBigPacksAndRareHeroes) {
  RollOnlySmallPacks();
  std::set<int> pools;
  for (int i = 0; i < 40; ++i) {
    // This makes every pass the thirtieth opening on the longer counter, and the guarantee then
    // clears both counters.
    Count(HeroBanner, 1) = 29;
    const ItemPtr shards = Open(HeroBanner).at(1);
    EXPECT_TRUE(shards->Quantity == 5 || shards->Quantity == 10);
    EXPECT_EQ(Count(HeroBanner, 0) + Count(HeroBanner, 1), 0);
    pools.insert(Table().GetHeroSummonData(shards->DbKey)->isBanner);
  }
  // Forty draws give both featured pools a chance to turn up; none may come from the ordinary pool
  // 0.
  EXPECT_EQ(pools, (std::set{1, 2})) << "while no banner is up";

  // Both counters start from zero here, so nine openings draw from the ordinary pool and the tenth
  // must give a pack of five or more.
  for (int i = 0; i < 9; ++i) EXPECT_EQ(Table().GetHeroSummonData(Open(HeroBanner).at(1)->DbKey)->isBanner, 0);
  EXPECT_GE(Open(HeroBanner).at(1)->Quantity, 5);
}

TEST_F(SummonsTest, ArtifactGuaranteesChooseThePool) {
  ArtifactBoxGacha box;
  const GachaContext withPity = GachaContext().Set(GachaContextKey::UsePity, true);
  // Only the shorter counter is due: its tenth opening picks pool 2003 and resets it, while the
  // longer one moves on from 20 to 21.
  Count(Artifact, 0) = 9;
  Count(Artifact, 1) = 20;
  box.GetItems(withPity);
  EXPECT_EQ(box.randomPoolId, 2003);
  EXPECT_EQ(std::pair(Count(Artifact, 0), Count(Artifact, 1)), std::pair(0, 21));

  Count(Artifact, 0) = 9;
  // Both guarantees fall due together. The longer one chooses the pool, and both counters are
  // cleared.
  Count(Artifact, 1) = 49;
  box.GetItems(withPity);
  EXPECT_TRUE(box.randomPoolId == 2001 || box.randomPoolId == 2002);
  EXPECT_EQ(Count(Artifact, 0) + Count(Artifact, 1), 0);
}

TEST_F(SummonsTest, RunesComeSometimesInTwosAndLesserOnesAreNeverRound) {
  int twos = 0;
  for (int i = 0; i < 500; ++i) {
    const ItemList runes = Open(Rune);
    twos += runes.size() == 2;
    // The cast to a reference throws if the item is not a rune, so a wrong type fails the test.
    const auto& rune = dynamic_cast<const RuneState&>(*runes.back());
    EXPECT_TRUE(rune.rarity > ItemRarity::Uncommon || rune.Definition().RuneType != ERune::Circle);
  }
  // One opening in five is expected to give two runes, 100 out of 500. The standard deviation is
  // about 9, so a margin of 35 rarely fails by chance.
  EXPECT_NEAR(twos, 100, 35);
}

TEST_F(SummonsTest, EnoughShardsOfALockedHeroNameItOnce) {
  const int needed = ConfigUtils::GetDatabase<HeroCollection>()->GetHero(5)->shardUnlock;
  const ItemPtr shard = MakeItem(ItemType::HeroShard, 1, 5);
  // The answer depends on the shards held, not on the quantity in the list: the same single shard
  // gives nothing at one below the requirement and names the hero once it is met.
  Player().CurrencyRoammingData->SetCurrency(ItemType::HeroShard, needed - 1, 5);
  EXPECT_TRUE(Utils::GetHeroUnlock({shard}).empty());
  Player().CurrencyRoammingData->SetCurrency(ItemType::HeroShard, needed, 5);
  // The coin is ignored, and the repeated shard does not name the hero twice.
  EXPECT_EQ(Utils::GetHeroUnlock({shard, MakeItem(ItemType::Coin, 1), shard}), std::vector{5});
}

TEST_F(SummonsTest, ABannerSlotMovesOnAndLosesThePityOfTheSetItLeaves) {
  // The slot began a day less 60 seconds ago and lasts a day, so one minute is left.
  const DateTime start = DateTime::FromUnixSeconds(TimeManager::Instance().NowInSeconds() - 86400 + 60);
  // Each call builds a new entity, so what it knows of earlier sets must come from the saved
  // record.
  const auto slot = [&] {
    const auto entity =
        std::make_shared<EquipmentBannerSetEntity>(0, EquipmentEventSetData{0, 3, start, 86400, true, 1});
    entity->Init();
    return entity;
  };
  EXPECT_EQ(slot()->SetCurrentId, 3);
  EXPECT_EQ(slot()->GetTimeRemain(), 60);
  SeasonCount(3, 1) = 17;
  Player().GachaRoammingData.Save();
  Player().SaveAll();

  // Ten seconds use up only part of the last minute, so the set and its count stay. The second
  // relaunch passes the end: set 3 is followed by set 0, and the count of set 3 is dropped.
  Relaunch(10);
  EXPECT_EQ(slot()->SetCurrentId, 3);
  EXPECT_EQ(SeasonCount(3, 1), 17);
  Relaunch(60);
  EXPECT_EQ(slot()->SetCurrentId, 0);
  EXPECT_EQ(SeasonCount(3, 1), 0);
  EXPECT_EQ(slot()->currentLoop, 2);
}

TEST_F(SummonsTest, ASlotWithAnUnusableScheduleIsUnavailable) {
  const DateTime now = TimeManager::Instance().Now();
  const auto isAvailable = [](EquipmentEventSetData schedule) {
    EquipmentBannerSetEntity slot(0, schedule);
    slot.Init();
    // The remaining time is kNever exactly when the slot is unavailable, so the two answers cannot
    // disagree.
    EXPECT_EQ(slot.GetTimeRemain() != EquipmentBannerSetEntity::kNever, slot.IsAvailable());
    return slot.IsAvailable();
  };
  EXPECT_TRUE(isAvailable({0, 0, now, 60, true, 1}));
  EXPECT_FALSE(isAvailable({0, 0, now, 0, true, 1}));
  EXPECT_FALSE(isAvailable({0, -1, now, 60, true, 1}));
  EXPECT_FALSE(isAvailable({0, 0, now.AddDays(1), 60, true, 1}));
  // With six rows in the table, set 4 is refused although 4 is below 6, so the row count itself is
  // not the limit.
  Table().seasonEquipmentBanner.resize(6);
  EXPECT_FALSE(isAvailable({0, 4, now, 60, true, 1}));
  Table().seasonEquipmentBanner.clear();
  EXPECT_FALSE(isAvailable({0, 0, now, 60, true, 1}));
}

}  // namespace
