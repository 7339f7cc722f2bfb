/*
 * Checks how config tables are loaded, kept by type and tested against their rules, along with
 * list slicing and language choice. The registry tests put small JSON tables and a boot list into
 * the AssetStore, load them one by one with GetLoadTask or together with PreLoadFirst, and fetch
 * them by type with GetDatabase, which is empty for a type not loaded. PrizeTable is made to fail
 * on demand, in its Init or in its rules.
 */
#include "config/core/config_utils.h"

#include <gmock/gmock.h>

#include "config/core/base_item_config.h"
#include "config/core/config_constants.h"
#include "config/core/languages.h"
#include "config/core/table_check.h"
#include "config/core/table_rules.h"
#include "config/tables/game_config_table.h"
#include "config/tables/music_table.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/string_tables.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "support/config_test.h"

namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

struct PrizeTable : BaseDatabaseScriptableObject {
  void Init() override { byId.Build(prizes, &BaseItemRateConfig::id); }
  void CheckRules(TableRules& rules) const override {
    rules.Covers("prizes", prizes, 3);
    rules.Numbered("prizes", prizes, &BaseItemRateConfig::id);
    rules.Unique("prizes", prizes, &BaseItemRateConfig::itemType);
    rules.Drawable("prizes", prizes, &BaseItemRateConfig::rate);
  }

  std::vector<BaseItemRateConfig> prizes;
  // Rows written as {} share the default id, so two of them make Build throw inside Init, while a
  // single one loads.
  RowIndex<int, BaseItemRateConfig> byId{Duplicates::Reject};
  FIELDS(PrizeTable, prizes)
};
REGISTER_TYPE(PrizeTable)

class RegistryTest : public EngineTest {
 protected:
  // The rows become the inside of the JSON array, so an empty string gives a table without rows.
  // The doubled braces are fmt's way of writing single ones.
  static void AddPrizes(const std::string& key, std::string_view rows) {
    Global<AssetStore>().Add("tables/" + key + ".json",
                             fmt::format(R"({{"type": "PrizeTable", "prizes": [{}]}})", rows));
  }
  // Replaces the boot list, so it has to run before PreLoadFirst.
  static void BootWith(const std::vector<std::string>& keys) {
    Global<AssetStore>().Add("data/BootTables.json", Json::Object({{"keys", ToJson(keys)}}).Dump());
  }

  const std::string music = "Data-MusicScriptableObject-BackgroundMusic-BackgroundMusic.asset";
  const std::string general = "Data-GameConfigScriptableObject-GameConfig-Language.asset";
};

TEST_F(RegistryTest, TheBootLoadsTheGeneralTableFirstAndTheRestOverSeveralFrames) {
  EXPECT_THROW(ConfigUtils::GetDatabase<MusicScriptableObject>()->Init(), std::exception);
  Await(ConfigUtils::GetLoadTask<GameConfigScriptableObject>(general));
  const auto first = ConfigUtils::GetDatabase<GameConfigScriptableObject>();
  EXPECT_EQ(first->GetActiveLanguage().at(0).languageCode, "en");
  // Loading a table does not yet set the constants; they change to the table's values only after
  // the boot pass below.
  EXPECT_EQ(ConfigConstants::PriorityShowPopupBundle(), 0);

  const auto start = Clock::FrameCount();
  Await(ConfigUtils::PreLoadFirst());
  EXPECT_GE(Clock::FrameCount() - start, 3);
  // The boot keeps the table that was loaded by hand before it.
  EXPECT_EQ(ConfigUtils::GetDatabase<GameConfigScriptableObject>(), first);
  EXPECT_EQ(ConfigConstants::PriorityShowPopupBundle(), 10000);
  EXPECT_GT(ConfigConstants::TimeResetCombo(), 0);
  // The lookup goes by exact type, so the common base class finds nothing.
  EXPECT_FALSE(ConfigUtils::GetDatabase<BaseDatabaseScriptableObject>());

  ConfigUtils::Init();
  EXPECT_FALSE(ConfigUtils::IsDonePreload());
  EXPECT_FALSE(ConfigUtils::GetDatabase<GameConfigScriptableObject>());
}

TEST_F(RegistryTest, TheFirstTableOfATypeStays) {
  AddPrizes("first", "{}");
  AddPrizes("second", "");
  int callbacks = 0;
  const auto load = [&](const char* key) {
    return ConfigUtils::GetLoadTask<PrizeTable>(key, [&](PrizeTable&) { ++callbacks; });
  };
  load("first").Forget();
  Await(load("second"));
  EXPECT_TRUE(load("second").IsDone());
  EXPECT_EQ(callbacks, 2);
  // The second table has no rows, so a size of 1 shows that the first one was kept.
  EXPECT_THAT(ConfigUtils::GetDatabase<PrizeTable>()->prizes, SizeIs(1));
}

TEST_F(RegistryTest, AnUnreadableTableIsLeftOut) {
  AddPrizes("prizes", R"({"colour": "red"})");
  BootWith({"prizes", music});
  // Announced before the load that logs it. The unknown field costs only its own table; the music
  // table after it still loads and is initialised.
  ExpectError("colour");
  Await(ConfigUtils::PreLoadFirst());
  EXPECT_FALSE(ConfigUtils::GetDatabase<PrizeTable>());
  EXPECT_EQ(ConfigUtils::GetDatabase<MusicScriptableObject>()->GetMusicConfig("ScreenEventTower").music,
            MusicType::BGM_Tower);
}

TEST_F(RegistryTest, AFailingInitStopsThePass) {
  AddPrizes("prizes", "{}, {}");
  BootWith({"prizes", music});
  EXPECT_THROW(Await(ConfigUtils::PreLoadFirst()), std::invalid_argument);
  // The exception reaches the caller, yet the preload counts as done. The music table is loaded
  // but its Init was not reached, so the lookup gives the main menu music instead of the tower's.
  EXPECT_TRUE(ConfigUtils::IsDonePreload());
  EXPECT_EQ(ConfigUtils::GetDatabase<MusicScriptableObject>()->GetMusicConfig("ScreenEventTower").music,
            MusicType::BGM_MainMenu);
}

TEST_F(RegistryTest, TheShippedTablesObeyTheirRules) {
  EXPECT_THAT(CheckTables(UnknownTableTypes::Skip), ElementsAre());
}

TEST_F(RegistryTest, TheCheckNamesEveryBrokenRuleAndItemWithoutATitle) {
  AddPrizes("prizes", R"({"itemType": "Ticket", "id": 0}, {"itemType": "Ticket", "id": 3})");
  const std::vector<std::string> problems = CheckTables(UnknownTableTypes::Skip);
  // Two rows break each rule once: there are fewer than 3, the second has id 3 where 1 belongs,
  // both are Tickets, neither has a rate, and ticket 3 has no title.
  for (const char* problem : {"needs 3", "row 3 where 1", "Ticket twice", "nothing to draw", "item/ticket_3"}) {
    EXPECT_THAT(problems, Contains(AllOf(HasSubstr("prizes.json"), HasSubstr(problem))));
  }
}

TEST(ConfigUtils, ChunkByLeavesTheRestInTheLastSlice) {
  std::vector<int> numbers;
  // The chunks are made while the list is still empty and see the 41 numbers added later, so
  // slicing happens only during the loop and the list has to outlive it.
  auto chunks = ConfigUtils::ChunkBy(numbers, 20);
  numbers.resize(41);
  std::vector<size_t> sizes;
  for (const auto& chunk : chunks) sizes.push_back(chunk.size());
  EXPECT_THAT(sizes, ElementsAre(20, 20, 1));
}

TEST_F(ConfigTest, ASaveKeepsItsLanguageWhenAnotherIsAdded) {
  for (const auto& [id, code] : {std::pair{1, "fr"}, {0, "en"}}) {
    EXPECT_TRUE(SelectLanguage(id));
    EXPECT_EQ(Global<StringTables>().Locale(), code);
  }
  UseTable<GameConfigScriptableObject>(R"({"languages": [
      {"id": 0, "languageCode": "en", "active": 1}, {"id": 1, "languageCode": "fr", "active": 1},
      {"id": 2, "languageCode": "de-DE", "active": 1}, {"id": 3, "languageCode": "it"}]})");
  EXPECT_TRUE(SelectLanguage(1));
  // Italian has no active flag, so it is refused and French stays selected.
  EXPECT_FALSE(SelectLanguage(3));
  EXPECT_EQ(Global<StringTables>().Locale(), "fr");
}

}  // namespace
