/*
 * Checks the database of game entities that is read from JSON files, along with the fixed ids,
 * asset keys and sheet layouts around it. The entity tests replace the shipped assets with a few
 * files in memory, and DataLab reads them when it is first used, so a test can add files before
 * that. Entities are found by key, type or title, and edits and groups work on the same shared
 * objects.
 */
#include "foundation/datalab/data_lab.h"

#include <gmock/gmock.h>

#include "foundation/datalab/authoring_markers.h"
#include "foundation/datalab/hero_skeleton_keys.h"
#include "foundation/datalab/preset_ids.h"
#include "foundation/datalab/sheets_profile.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "support/engine_test.h"

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct TestPotion : DataEntity {};
REGISTER_TYPE(TestPotion)

struct TestRecipe : DataEntity {
  EntityRef<TestPotion> makes;
  FIELDS(TestRecipe, makes)
};
REGISTER_TYPE(TestRecipe)

class DataLabTest : public EngineTest {
 protected:
  DataLabTest() {
    // The shipped files must be hidden first, or their entities would mix with these. The potions
    // are listed as 7 then 6 to make sorting visible, and share a title to make it ambiguous.
    store.HideShipped();
    store.Add("data/DataLabsDatabase.json", R"({"type": "LabsDatabase", "entityFolder": "data/entities"})");
    store.Add("data/entities/brew.json", R"({"type": "TestRecipe", "db_key": 5, "title": "Brew", "makes": 7})");
    store.Add("data/entities/potions.json", R"([{"type": "TestPotion", "db_key": 7, "title": "Red"},
                                                {"type": "TestPotion", "db_key": 6, "title": "Red"}])");
  }

  template <class T>
  static std::vector<int> KeysOfAll() {
    std::vector<int> keys;
    for (const auto& entity : DataLab::GetAll<T>()) keys.push_back(entity->DbKey());
    return keys;
  }

  AssetStore& store = Global<AssetStore>();
};

TEST_F(DataLabTest, FindsEntitiesByKeyTypeAndTitle) {
  // The reference is stored as the number 7 and resolves to the very object that a lookup by key
  // returns.
  EXPECT_EQ(DataLab::Get<TestRecipe>(5)->makes.Get(), DataLab::Get(7));
  EXPECT_EQ(DataLab::Get(5), Assets::Load<TestRecipe>("brew"));
  EXPECT_FALSE(DataLab::Get(8));
  // Key 5 exists but is a recipe. Get answers a wrong type with null, as it does an unknown key,
  // while Require throws.
  EXPECT_FALSE(DataLab::Get<TestPotion>(5));
  EXPECT_THROW(DataLab::Require<TestPotion>(5), std::out_of_range);
  EXPECT_THAT(KeysOfAll<TestPotion>(), ElementsAre(6, 7));

  EXPECT_EQ(DataLab::Db().Get("Brew")->DbKey(), 5);
  // A title must match exactly one entity; two matches throw just as none does.
  EXPECT_THROW(DataLab::Db().Get("Red"), std::logic_error);
  EXPECT_THROW(DataLab::Db().Get("Blue"), std::logic_error);
}

TEST_F(DataLabTest, AKeyUsedTwiceNamesBothFiles) {
  store.Add("data/entities/clash.json", R"({"type": "TestPotion", "db_key": 5})");
  EXPECT_THAT([] { DataLab::Db(); }, ThrowsMessage<JsonError>(AllOf(HasSubstr("brew.json"), HasSubstr("clash.json"))));
}

TEST_F(DataLabTest, TheAssetChecksFindWhatLoadingForgives) {
  store.Add("data/entities/lost.json", R"({"type": "TestRecipe", "db_key": 2, "makes": 404})");
  EXPECT_THAT(CheckAssets(), testing::Contains(HasSubstr(R"(lost.json: makes: unknown entity "404")")));

  store.Add("data/entities/odd.json", R"([{"type": "TestScroll", "db_key": 1}])");
  EXPECT_THAT(CheckAssets(), testing::Contains(AllOf(HasSubstr("odd.json"), HasSubstr("TestScroll"))));
  // Loading skips only the entry of unknown type. The recipe with the unresolved reference is
  // still there as 2.
  EXPECT_THAT(KeysOfAll<DataEntity>(), ElementsAre(2, 5, 6, 7));
}

TEST_F(DataLabTest, EditsSkipTakenKeysAndAreListedAfterASave) {
  LabsDatabase& database = DataLab::Db();
  const auto potion = std::make_shared<TestPotion>();
  // Keys 5, 6 and 7 are taken, so the request for 5 moves on to 8.
  potion->SetDbKeyManually(5);
  EXPECT_EQ(potion->DbKey(), 8);

  // SetDbKey does not look for a free key, so the potion now clashes with the recipe. Added with
  // false it keeps 5, and the recipe stays in place.
  potion->SetDbKey(5);
  database.Add(potion, false);
  EXPECT_NE(database.Get(5), potion);
  // Added with true it gets a new key. The search starts at 6, passes 6 and 7, and ends at 8.
  database.SetIdStartingValue(6);
  database.Add(potion, true);
  EXPECT_EQ(database.Get(8), potion);
  EXPECT_EQ(database.GenerateUniqueId(), 9);

  database.Remove(6);
  // Lookup by key sees an edit at once, but the list behind GetAll changes only in
  // OnBeforeSerialize. Until then it still shows the removed 6 and lacks the new 8.
  EXPECT_THAT(KeysOfAll<TestPotion>(), ElementsAre(6, 7));
  database.OnBeforeSerialize();
  EXPECT_THAT(KeysOfAll<TestPotion>(), ElementsAre(7, 8));
}

TEST_F(DataLabTest, GroupsFileEntities) {
  LabsDatabase& database = DataLab::Db();
  // The typed call returns null for a missing group, whereas the one taking a typeid throws.
  EXPECT_FALSE(database.GetStaticGroup<TestPotion>());
  EXPECT_THROW(database.GetStaticGroup(typeid(TestPotion)), std::logic_error);
  for (const auto* type : {&typeid(TestPotion), &typeid(TestRecipe), &typeid(TestPotion)}) {
    database.SetStaticGroup(std::make_shared<DataLabsStaticDataGroup>(*type));
  }
  // Three groups were set for two types: a later group replaces the earlier one of its type and
  // stands last.
  ASSERT_EQ(database.GetAllStaticGroups().size(), 2);
  const auto potions = database.GetStaticGroup(typeid(TestPotion));
  EXPECT_EQ(database.GetAllStaticGroups().back(), potions);
  potions->SetTitle("Drinks");
  // A static group keeps its type's name as title, whatever is set.
  EXPECT_EQ(potions->Title(), "TestPotion");

  DataLabsCustomDataGroup custom;
  // The list holds a duplicate, and 404 gives a null entity. The static group takes all four
  // entries, the custom group only three.
  for (const int key : {6, 6, 7, 404}) {
    potions->AddEntity(DataLab::Get(key));
    custom.AddEntity(DataLab::Get(key));
  }
  EXPECT_EQ(potions->Content.size(), 4);
  EXPECT_EQ(custom.Content.size(), 3);
  potions->RemoveEntity(6);
  // Together with the removal, this clears both copies of 6 and the null, leaving 7.
  potions->Sanitize();
  EXPECT_THAT(potions->Content, ElementsAre(DataLab::Get(7)));
}

TEST(PresetIds, AreDenseAndReadByNameOrNumber) {
  ASSERT_EQ(GameWorldIds::SerializableIds().size(), 19);
  EXPECT_EQ(GameWorldIds::Ids().at(16), GameWorldIds::PauseGame);
  // The last of the 19 ids is 18, since they count from 0 without gaps.
  EXPECT_EQ(FromJson<SerializableId>("IsAttacking", JsonStyle::Asset), 18u);
  EXPECT_THROW(FromJson<SerializableId>("IsSleeping", JsonStyle::Asset), JsonError);
  // A number outside the presets is accepted. Ids compare as unsigned, so the highest value is not
  // taken for -1.
  EXPECT_GT(FromJson<SerializableId>(4294967295u).CompareTo(GameWorldIds::Player), 0);
}

TEST(HeroSkeletonKeys, FollowTheIdAndTheExactWeaponName) {
  using namespace HeroSkeletonDataAssetKey;
  // The id is padded to three digits, so 10 becomes 010 in both the folder and the file name.
  EXPECT_EQ(GetSlashArtHeroDataAssetKey(10), "HeroSpine/SplashArt/hero010/Hero_010S_SkeletonData.asset");
  EXPECT_THAT(GetSplashArtHeroSkeletonChibi("Cannon").value(), HasSubstr("Canon_Hero"));
  EXPECT_FALSE(GetSplashArtHeroSkeletonChibi("katana"));
}

using SheetImportTest = EngineTest;

TEST_F(SheetImportTest, ProfileNamesAreNeverReused) {
  DataLabsSheetsProfile profiles;
  profiles.AddNewProfile();
  profiles.AddNewProfile();
  profiles.RemoveProfile(0);
  profiles.AddNewProfile();
  // Only one profile was left when this one was added, so its number does not come from the size
  // of the list.
  EXPECT_EQ(profiles[1].ProfileName, "Profile2");
  EXPECT_THROW(profiles[2], std::out_of_range);
  EXPECT_THROW(profiles.RemoveProfile(-1), std::out_of_range);
}

TEST_F(SheetImportTest, TheLayoutNamesWorksheetsAndColumns) {
  const auto& classes = Assets::Load<DataLabsSheetLayout>("DataLabsSheetLayout")->classes;
  const SheetClassLayout& account = classes.at("AccountScriptableObject");
  EXPECT_EQ(account.asset->ImportType, ImportType::Manual);
  EXPECT_EQ(account.ListOf("accountConfigDatas")->WorksheetName, "AccountConfig");
  // A list can be in the layout without naming a worksheet, which differs from a field that has no
  // entry at all, such as isParsed below.
  EXPECT_FALSE(account.ListOf("accountRewardCfDatas").value().WorksheetName);
  EXPECT_EQ(classes.at("Hero06Skill").ContentOf("speed")->WorksheetName, "Hero6");
  EXPECT_EQ(classes.at("ArenaBotConfig").ColumnOf("Name")->ColumnName, "bot_name");
  EXPECT_FALSE(classes.at("MapColorConfig").ContentOf("isParsed"));
}

}  // namespace
