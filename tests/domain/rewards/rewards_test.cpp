#include "domain/rewards/rewards.h"

#include "config/artifacts/artifact_table.h"
#include "config/passes/battle_pass_table.h"
#include "config/rewards/item_select_table.h"
#include "config/summons/summon_table.h"
#include "config/tables/account_table.h"
#include "config/tables/random_item_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/reward_services.h"
#include "domain/time/time_manager.h"
#include "platform/services/analytics_client.h"
#include "support/player_test.h"

namespace {

using namespace PlayerDataCurrencyExtension;
using namespace PlayerDataInventoryExtension;
using enum ItemType;
using Lines = std::vector<std::string>;

// Turns items into text such as "Gem 0 x5" (type, id, amount), so that a failed comparison prints
// readable lists and order counts.
Lines Describe(const ItemList& items) {
  Lines lines;
  for (const ItemPtr& item : items)
    lines.push_back(fmt::format("{} {} x{}", item->ItemType, item->DbKey, item->Quantity));
  return lines;
}

/// Writes down every call that a grant makes on the features around it.
struct Features : Object, IRewardPopups, IRewardDraws, IRewardQuests, IRewardPass {
  // Joins the formatted parts with spaces, so Note("points", 25) is stored as "points 25".
  void Note(const auto&... parts) {
    calls.push_back(fmt::format("{}", fmt::join(Lines{fmt::format("{}", parts)...}, " ")));
  }

  void ShowPopupReward(const ItemList& items) override { Note("popup", items.size()); }
  // Returns the reward of the row it is given and draws nothing, which makes box results
  // predictable.
  ItemPtr GetRandomGacha(const GachaTypeConfig& drop, GachaBoxType, int) override { return drop.reward.GetBaseItem(); }
  // Pool 2 has a scripted result. For other pools null tells the opening code to go on with its
  // ordinary draw.
  ItemPtr GetScenarioItemGacha(int poolId) override { return poolId == 2 ? MakeItem(Gem, 99) : nullptr; }
  void ClearDrawableEquipment() override {}
  void ClearRateTables() override {}
  void ReachDailyQuestPoint(int total) override { Note("points", total); }
  void AddExp(int exp) override { Note("pass", exp); }

  Lines calls;
};

/// The gist of what analytics were told since the last call.
Lines TakeReports() {
  Lines lines;
  // Taking the log empties it, so a test calls this once beforehand to discard the reports of its
  // own setup. Events carry their values under "parameters", user properties at the top level.
  // Values are printed in the order of the list below, and absent ones are skipped.
  for (const Json& report : std::exchange(Global<LocalAnalyticsClient>().log.recent, {})) {
    std::string& line = lines.emplace_back(report[report.Has("event") ? "event" : "property"].AsString());
    const Json& values = report.Has("event") ? report["parameters"] : report;
    for (const char* name : {"type", "item_id", "item_star_up", "source", "value"}) {
      if (const Json* value = values.Find(name)) line += " " + (value->IsString() ? value->AsString() : value->Dump());
    }
  }
  return lines;
}

class RewardsTest : public PlayerTest {
 protected:
  // The same object serves all four roles, so the calls from every side end up in one list in the
  // order they were made.
  void BindFeatures() { Global<RewardServices>() = {features, features, features, features}; }
  Lines Grant(const ItemList& items) { return Describe(Utils::AddRewards(items, "test")); }
  int64_t Held(ItemType type, int id = 0) { return player.CurrencyRoammingData->GetQuantityCurrency(type, id); }
  /// Forgets whatever was changed but not saved.
  void ReloadFromCheckpoint() {
    // The cached file is written out before the player is read again. Afterwards tests go through
    // player once more, since records taken earlier belong to the state before the reload.
    PlayerData::StoreCachedFile();
    player.Initialize(true);
  }

  PlayerData& player = Player();
  Features features;
};

TEST_F(RewardsTest, AGrantReportsWhatWasReceivedAndAPaymentWhatWasSpent) {
  BindFeatures();
  const auto swords = std::make_shared<BaseItem>(40000, 2, Equipment, static_cast<int>(ItemRarity::Epic), "", 1);
  // Five points are held before the measured grant, so the expected "points 25" shows that the
  // quest feature is told the new total, not the 20 just received.
  Grant({MakeItem(DailyQuestPoint, 5)});
  features.calls.clear();
  TakeReports();
  const ItemList received = Utils::AddRewards({MakeItem(Gem, 10), swords, MakeItem(DailyQuestPoint, 20)}, "quest");
  // Three lines come out as four items: two swords are split into single pieces, each with its own
  // reports. The popup opens once for the whole list.
  EXPECT_EQ(features.calls, (Lines{"points 25", "popup 4"}));
  EXPECT_EQ(received.at(1)->Promote, 1) << "the arena and the ladders would show no star";
  EXPECT_EQ(TakeReports(),
            (Lines{"earn_currency quest 10", "achieve_gem 10", "earn_currency quest 1", "equipment 1 31 quest",
                   "equipment_all equipment 1 quest", "earn_currency quest 1", "equipment 2 31 quest",
                   "equipment_all equipment 2 quest", "earn_currency quest 20"}));

  EXPECT_TRUE(Utils::SpentRewards({MakeItem(Gem, 4), MakeItem(Energy, 5), received.at(1)}, "shop"));
  EXPECT_EQ(TakeReports(), (Lines{"spend_currency shop 4", "spent_gem 4", "spend_currency shop 5", "stamina 25",
                                  "spend_currency shop 1"}));
  EXPECT_EQ(Held(Gem), 6);
  // Shared pointers compare by address, so the inventory must hold the very object that the grant
  // returned, and it must be the sword that was not paid.
  EXPECT_EQ(player.InventoryRoammingData->Items, std::vector{std::static_pointer_cast<ItemState>(received.at(2))});
}

TEST_F(RewardsTest, APriceIsPaidWholeOrNotAtAllAndWhatIsSettledLeavesNoDebt) {
  const ItemList pieces = Utils::AddRewards({MakeItem(Gem, 10), MakeItem(Equipment, 1, 40000)}, "quest");
  const int64_t energy = Held(Energy);
  TakeReports();
  // Each of the three prices fails for another reason: one balance is short, a piece of equipment
  // goes along with too many gems, or two lines of 6 gems fit singly but not together against 10.
  // All must be checked before anything is taken, or the first line would be lost.
  EXPECT_FALSE(Utils::SpentRewards({MakeItem(Gem, 4), MakeItem(Energy, energy + 1)}, "shop"));
  EXPECT_FALSE(Utils::SpentRewards({pieces.at(1), MakeItem(Gem, 11)}, "shop"));
  EXPECT_FALSE(Utils::SpentRewards({MakeItem(Gem, 6), MakeItem(Gem, 6)}, "shop"));
  EXPECT_EQ(std::tuple(Held(Gem), Held(Energy), player.InventoryRoammingData->CountItems()), std::tuple(10, energy, 1));
  EXPECT_EQ(TakeReports(), Lines{});

  // Gems drop to 1 and the piece leaves the inventory, so offering the same piece again fails.
  EXPECT_TRUE(Utils::SpentRewards({pieces.at(1), MakeItem(Gem, 9)}, "shop"));
  EXPECT_FALSE(Utils::SpentRewards({pieces.at(1)}, "shop"));
  // Settling takes what is there: 4 gems against the 1 held, and one more energy than the player
  // has, both end at 0 and not below.
  Utils::SettlePrice({MakeItem(Gem, 4), MakeItem(Energy, energy + 1)}, "shop");
  EXPECT_EQ(std::tuple(Held(Gem), Held(Energy)), std::tuple(0, 0));
}

TEST_F(RewardsTest, DuplicatesBecomeShardsAndEnoughShardsAnArtifact) {
  EXPECT_EQ(Grant({MakeItem(Hero, 3, 1)}), Lines{"HeroShard 1 x20"});
  EXPECT_TRUE(player.HeroRoammingData->GetHeroUserData(1).IsUnlock);

  UseTable<ArtifactScriptableObject>(R"({"ArtifactData": [{"Type": 1}, {"Type": 2}],
                                         "ArtifactBaseStat": [["Common", [{"fragmentUnlock": 50}]]]})");
  // Shards add up over grants: 30 are too few for the 50 needed, 55 unlock the artifact and leave
  // 5. Both results are read after a reload, so the unlocking itself has to be in the checkpoint.
  Grant({MakeItem(ArtifactShard, 30, 1)});
  EXPECT_FALSE(player.MasteryRoamingData->GetArtifact(ArtifactType{1}));
  EXPECT_EQ(Grant({MakeItem(ArtifactShard, 25, 1)}), Lines{"ArtifactShard 1 x25"});
  ReloadFromCheckpoint();
  EXPECT_TRUE(player.MasteryRoamingData->GetArtifact(ArtifactType{1}));
  EXPECT_EQ(Held(ArtifactShard, 1), 5);

  // Artifact 1 is owned by now, so both copies become shards, 10 each. Of artifact 2 the first
  // copy is kept and the second gives 10.
  EXPECT_EQ(Grant({MakeItem(Artifact, 2, 1), MakeItem(Artifact, 2, 2)}),
            (Lines{"ArtifactShard 1 x20", "Artifact 2 x1", "ArtifactShard 2 x10"}));
}

TEST_F(RewardsTest, EveryKindOfRewardIsInTheNextCheckpoint) {
  // The reader runs before the grant and again after the reload, and so must fetch its record
  // through player each time. A reward that changes memory without being stored shows up as a
  // missing 1.
  const auto survives = [&](ItemPtr item, auto read) {
    const int64_t before = read();
    Grant({item});
    ReloadFromCheckpoint();
    EXPECT_EQ(read(), before + 1) << item->ToString();
  };
  survives(MakeItem(Hero, 1, 2), [&] { return int{player.HeroRoammingData->GetHeroUserData(2).IsUnlock}; });
  survives(MakeItem(Energy, 1), [&] { return Held(Energy); });
  survives(MakeItem(BattlePassExp, 1), [&] { return Held(BattlePassExp); });
  // The dice currency also counts towards the chest of its event, which lies in a different
  // record, so this line checks that the second record is stored too.
  survives(MakeItem(EventDiceCurrencyReward, 1), [&] { return player.EventDiceRoammingData->chestPoint; });
  survives(MakeItem(Kit, 1), [&] { return std::ssize(player.InventoryRoammingData->EquipmentKit); });
  survives(MakeItem(GachaBox, 1, 7), [&] { return player.RuneInventoryRoammingData->CountItems(); });
}

TEST_F(RewardsTest, AnUnknownIdIsSkippedAndTheRestGranted) {
  ExpectError("no table knows");
  ItemList items;
  // None of these kinds knows the id 987654. Every one must log its own error and be left out,
  // eight in all, without stopping the coins at the end of the list.
  for (const ItemType type : {Hero, HeroShard, Equipment, Rune, Artifact, ArtifactShard, GachaBox, ItemType::Random}) {
    items.push_back(MakeItem(type, 1, 987654));
  }
  items.push_back(MakeItem(Coin, 5));
  EXPECT_EQ(Grant(items), Lines{"Coin 0 x5"});
  EXPECT_EQ(CountLogged(LogLevel::Error, "no table knows"), 8);
}

TEST_F(RewardsTest, BoxesAndRandomItemsAreOpenedAndAScriptedOpeningWins) {
  BindFeatures();
  UseTable<RandomItemScriptableObject>(R"({"randomItem": [{"randomId": 1, "itemRates": [[0, 3, "Coin", 0, 0, 1]]}]})");
  UseTable<GachaScriptableObject>(R"({"gachaMenu": [[0, [1, 2]]], "boxsMenu": [
      [1, [{"rate": 1, "reward": [0, 7, "Energy"]}]], [2, [{"rate": 1, "reward": [0, 8, "Energy"]}]]]})");
  // Four draws of 3 coins are merged into 12. The box menu leads to boxes 1 and 2: the first pays
  // its 7 energy, the second would pay 8 but gets the scripted 99 gems. Two openings stay as
  // separate items.
  EXPECT_EQ(Grant({MakeItem(ItemType::Random, 4, 1), MakeItem(GachaBox, 2, 0)}),
            (Lines{"Coin 0 x12", "Energy 0 x7", "Gem 0 x99", "Energy 0 x7", "Gem 0 x99"}));
  EXPECT_EQ(Grant({MakeItem(ItemType::Random, 1, 1)}), Lines{"Coin 0 x3"});
}

TEST_F(RewardsTest, WhateverAShippedListOrChoiceHoldsCanBeGranted) {
  BindFeatures();
  ItemList items;
  // No table is replaced here, so the lists are the configured ones and a new row with an unknown
  // or incomplete item fails this test.
  for (const auto& list : Table<RandomItemScriptableObject>().randomItem) {
    BaseItemExtensions::CombineItems(items, Utils::ConvertBaseItem(list.itemRates));
  }
  for (const auto& choice : Table<ItemSelectScriptableObject>().itemSelects) {
    BaseItemExtensions::CombineItems(items, Utils::ConvertBaseItem(choice.selectItem));
  }
  EXPECT_FALSE(Utils::AddRewards(items, "test", {.saveNow = false}).empty());

  // An item can be granted and still have no base value in its own table, which this check
  // catches.
  for (const auto& item : player.InventoryRoammingData->Items) EXPECT_GT(item->GetBaseStatLevel(0), 0) << item->DbKey;
  for (const auto& rune : player.RuneInventoryRoammingData->Items)
    EXPECT_GT(rune->GetBaseStatLevel(), 0) << rune->DbKey;
}

TEST_F(RewardsTest, TheAccountLevelsOnMoreThanItsRequirementAndStopsAtTheLastRow) {
  UseTable<AccountScriptableObject>(R"({"accountConfigDatas": [[0, 100], [1, 200], [2, 300]]})");
  // Reaching 100 exactly is not enough; the next point makes 101, gives level 1 and leaves 1. With
  // 5000 more, 5001 pass the 200 of level 1 and leave 4801. That is above 300 too, but level 2 is
  // the last row, so the rest is kept.
  Grant({MakeItem(ExpAccount, 100)});
  EXPECT_EQ(player.AccountRoamingData->Level(), 0);
  Grant({MakeItem(ExpAccount, 1)});
  EXPECT_EQ(player.AccountRoamingData->Level(), 1);
  Grant({MakeItem(ExpAccount, 5000)});
  EXPECT_EQ(player.AccountRoamingData->Level(), 2);
  EXPECT_EQ(Held(ExpAccount), 4801);
}

TEST_F(RewardsTest, PassExperienceGoesToTheSeasonalPassUntilTheNormalOneStarts) {
  BindFeatures();
  auto& rows = UseTable<BattlePassScriptableObject>("{}").battlePassLevelConfig0;
  rows.resize(40);
  for (auto& row : rows) row.exp = 400;
  player.BattlePassRoammingData->Level = 30;
  // From level 30 a single level is taken although 1000 would pay for two rows of 400, so 600
  // remain.
  Grant({MakeItem(BattlePassExp, 1000)});
  EXPECT_EQ(player.BattlePassRoammingData->Level, 31);
  EXPECT_EQ(Held(BattlePassExp), 600);

  // Once the normal pass has a start time, experience goes to the pass feature and the seasonal
  // balance stays at 600.
  player.GamePassRoamingData->timeStartBattlePassNormal = 1;
  features.calls.clear();
  Grant({MakeItem(BattlePassExp, 70)});
  EXPECT_EQ(features.calls.front(), "pass 70");
  EXPECT_EQ(Held(BattlePassExp), 600);
}

TEST_F(RewardsTest, AdFreeTimeAddsUpAndTheLastingPassIsCredited) {
  Grant({MakeItem(SkipAds, 1)});
  EXPECT_EQ(Held(SkipAds), 1);
  // Item 1 carries its 86400 seconds as the fourth argument, unlike the lasting pass above, which
  // is held as an amount.
  const auto day = std::make_shared<BaseItem>(1, 1, SkipAds, 86400);
  const int64_t start = TimeManager::Instance().NowInSeconds();
  Grant({day});
  Run(5);
  Grant({day});
  int64_t& end = player.CurrencyRoammingData->GetCurrency(SkipAds, 1).timeEnd;
  // The second day is added to the running end, not to the present: counted from now, the 5
  // seconds passed in between would show.
  EXPECT_EQ(end, start + 2 * 86400);
  // An end that lies 3 days back must not be extended, or the new day would be over before it
  // began. It counts from now instead, hence at least start + 86400.
  end = start - 3 * 86400;
  Grant({day});
  EXPECT_GE(end, start + 86400);
}

TEST_F(RewardsTest, ElementsDrawOnThePoolAndLargeBalancesSurviveADebit) {
  Grant({MakeItem(HeroElement, 5, 2), MakeItem(HeroElement, 10, kPoolId), MakeItem(Coin, 5'000'000'000)});
  // Element 2 may draw on the shared pool, so its 5 and the pool's 10 cover 15. The pool cannot
  // draw on an element and stops at 10.
  EXPECT_TRUE(CanSpentCurrency(*MakeItem(HeroElement, 15, 2)));
  EXPECT_FALSE(CanSpentCurrency(*MakeItem(HeroElement, 11, kPoolId)));
  TakeReports();
  // The element's own 5 go first and the pool adds 2, which leaves it with 8. Each source is
  // reported separately.
  EXPECT_TRUE(Utils::SpentRewards(MakeItem(HeroElement, 7, 2), "hero"));
  EXPECT_EQ(TakeReports(), (Lines{"spend_currency hero 5", "spend_currency hero 2"})) << "by what has paid";
  // Neither debit is covered, with 0 + 8 against 9 and 8 against 9, so both leave the balances
  // untouched.
  SpentCurrency(HeroElement, 9, 2);
  SpentCurrency(HeroElement, 9, kPoolId);
  EXPECT_EQ(Held(HeroElement, 2), 0);
  EXPECT_EQ(Held(HeroElement, kPoolId), 8);

  std::vector<int64_t> published;
  Bus::Subscribe<ChangeCurrency>([&](const ChangeCurrency& change) { published.push_back(change.quantity); });
  EXPECT_TRUE(Utils::SpentRewards(MakeItem(Coin, 100), "test"));
  // The new balance is published first and the change after it. The balance exceeds 32 bits, so
  // any narrower type on the way would show here.
  EXPECT_EQ(published, (std::vector<int64_t>{5'000'000'400, -100}));
  EXPECT_EQ(Held(Coin), 5'000'000'400);
}

TEST_F(RewardsTest, TheStarterWeaponComesOnceAndAnotherTakesItsSlot) {
  InventoryRoammingData& inventory = *player.InventoryRoammingData;
  // The second call finds the weapon and adds nothing. The starter arrives already worn and not
  // marked as new.
  Utils::CheckAndAddEquipment();
  Utils::CheckAndAddEquipment();
  ASSERT_EQ(inventory.CountItems(), 1);
  const auto starter = inventory.GetItem(EquipmentType::Weapon);
  EXPECT_EQ(std::tuple(starter->DbKey, starter->uniqueKey, starter->slotIndex, starter->isNew),
            std::tuple(40000, 1, 0, false));

  Grant({MakeItem(Equipment, 1, 40003)});
  // The second weapon has key 2. Wearing it takes the starter off, and taking it off in turn
  // leaves the slot empty without putting the starter back.
  DoEquip(*inventory.GetItem(2));
  EXPECT_FALSE(starter->IsEquiped());
  EXPECT_EQ(inventory.GetItemEquiped(0).value, 2);
  DoUnequip(*inventory.GetItem(2));
  EXPECT_FALSE(inventory.IsEquipedSlot(EquipmentType::Weapon));
}

TEST_F(RewardsTest, ARuneReplacesItsTwinAndInFullSocketsTheFirst) {
  UseTable<RunesScriptableObject>(R"({"RuneData": [[1], [2], [3], [4], [5]]})");
  RuneInventoryRoammingData& runes = *player.RuneInventoryRoammingData;
  // Runes 1 to 4 fill sockets 0 to 3. The second rune 3 takes socket 2 from its twin, and rune 5
  // finds no free socket and displaces rune 1 from socket 0. Displaced runes keep their place in
  // the list with slot -1, which gives -1, 1, -1, 3, 2, 0.
  for (const int id : {1, 2, 3, 4, 3, 5}) DoEquipRune(*runes.AddItem(id));
  std::vector<int> slots;
  for (const auto& rune : runes.Items) slots.push_back(rune->slotIndex);
  EXPECT_EQ(slots, (std::vector{-1, 1, -1, 3, 2, 0}));
  EXPECT_EQ(runes.GetItemEquiped(ERune::Hexagon, 0)->value, 6);
}

TEST_F(RewardsTest, ListsMergeIntoCopiesAndAChoiceWithoutOptionsCannotBeBought) {
  const ItemList items{MakeItem(Gem, 0), MakeItem(Coin, 10), MakeItem(Gem, 5), MakeItem(Coin, 20)};
  // Merging keeps the order of first appearance, so the empty gem line still puts Gem in front.
  // The clone made next shows the original amounts, so merging has not written into the list; it
  // drops the zero line but joins nothing.
  EXPECT_EQ(Describe(Utils::MergeRewards(items)), (Lines{"Gem 0 x5", "Coin 0 x30"}));
  EXPECT_EQ(Describe(Utils::Clone(items)), (Lines{"Coin 0 x10", "Gem 0 x5", "Coin 0 x20"}));

  // Choice 1 is empty and choice 2 leads only to it, so a bundle with choice 2 cannot be bought
  // even though its coins are fine. Choice 3 has real gems beside the empty option.
  UseTable<ItemSelectScriptableObject>(R"({"itemSelects": [[1, []], [2, [[1, 1, "ItemSelect"]]],
      [3, [[0, 1, "Gem"], [1, 1, "ItemSelect"], [0, 2, "Gem"], [0, 3, "Gem"]]]]})");
  EXPECT_FALSE(Utils::CanBuyBundle({MakeItem(Coin, 1), MakeItem(ItemSelect, 1, 2)}));
  EXPECT_TRUE(Utils::CanBuyBundle({MakeItem(ItemSelect, 1, 3)}));
  std::set<int64_t> picks;
  // Fifty draws make it all but certain that both amounts appear if their odds are even. The
  // nested empty choice and the last option, 3 gems, must not be picked.
  for (int draw = 0; draw < 50; ++draw) picks.insert(Utils::GetDataAutoSelect(*MakeItem(ItemSelect, 1, 3))->Quantity);
  EXPECT_EQ(picks, (std::set<int64_t>{1, 2}));
}

}  // namespace
