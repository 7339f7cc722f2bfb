/*
 * Exercises the asset store from file names to finished objects: which key a file gets, how JSON
 * becomes typed and shared data, when that data is released, and how texts and error messages are
 * found. The tests add small files to the store under made-up paths and then load them by key
 * through Assets. Tuning and KingTuning are the data types for this, one derived from the other,
 * so that inheritance between types and between files can be mixed. The last tests run CheckAssets
 * over such files and keep just the problems that concern them.
 */
#include "platform/assets/assets.h"

#include <gmock/gmock.h>

#include "platform/assets/asset_check.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/string_tables.h"
#include "platform/core/global.h"
#include "platform/storage/files.h"
#include "support/engine_test.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;
using testing::UnorderedElementsAre;

// The minion may be given in JSON as the key of another asset or as an object written in place.
// The type is polymorphic because a file can name a derived type although a Tuning was asked for.
struct Tuning {
  virtual ~Tuning() = default;
  int health = 0;
  int speed = 0;
  std::shared_ptr<const Tuning> minion;
  FIELDS(Tuning, health, speed, minion)
};

// The field list holds just the additions; health, speed and minion are still read through the
// base type.
struct KingTuning : Tuning {
  AssetRef crown;
  LocalizedString title;
  std::vector<float> taxes{1};
  FIELDS(KingTuning, crown, title, taxes)

  void AfterLoad() const {
    // The default of one tax lets files leave the field out, so this rejects just an explicit
    // empty list. The loader turns the exception into a JsonError that names the place, such as
    // minion.minion.
    if (taxes.empty()) throw std::out_of_range("a king needs an income");
  }
};
REGISTER_TYPE(KingTuning)

class AssetsTest : public EngineTest {
 protected:
  // Without the shipped assets a test can compare whole lists of keys or locales, and short names
  // such as King cannot clash.
  AssetsTest() { store.HideShipped(); }
  AssetStore& store = Global<AssetStore>();
};

TEST_F(AssetsTest, KeysComeFromPathsOrFromFileNames) {
  // Templates, data and tables are known by their file name alone, with %2F standing for a slash,
  // while rigs and art keep their folder. The picture keeps its extension too, and the .gen.json
  // recipe gets no key at all.
  for (const char* path : {"templates/ui/Text (Big).prefab.json", "data/a%2Fb.asset.json", "rigs/slime.json",
                           "art/slime.svg", "tables/x/Twice.json", "tables/y/Twice.json", "tables/Recipe.gen.json"}) {
    Files::WriteAtomically(dataFolder / "more" / path, "{} // empty");
  }
  store.AddRoot(dataFolder / "more");
  // The order follows the paths, not the keys: art, data, rigs, tables, templates. The two files
  // named Twice share one entry, and the clash shows when that key is loaded.
  EXPECT_THAT(Assets::KeysIn(""),
              ElementsAre("art/slime.svg", "a/b.asset", "rigs/slime", "Twice", "Text (Big).prefab"));
  EXPECT_EQ(Assets::LoadJson("a/b.asset"), Json::Object());
  EXPECT_THAT([] { Assets::LoadJson("Twice"); }, ThrowsMessage<AssetError>(HasSubstr("have the same key")));
  // Keys are case-sensitive, even where the file system is not.
  EXPECT_THROW(Assets::LoadJson("Rigs/slime"), AssetError);
}

TEST_F(AssetsTest, DataIsTypedSharedAndExtended) {
  store.Add("tables/Slime.json", R"({"health": 5, "speed": 2})");
  store.Add("tables/King.json", R"({"$base": "Slime", "type": "KingTuning", "health": 90, "minion": "Slime"})");
  const auto king = Assets::Load<Tuning>("King");
  // Health comes from King itself and speed from its base.
  EXPECT_EQ(std::pair(king->health, king->speed), std::pair(90, 2));
  EXPECT_EQ(Assets::Load<KingTuning>("King"), king);
  EXPECT_EQ(king->minion, Assets::Load<Tuning>("Slime"));
  Assets::Release("King");
  // The old object is still held by king, so the new one cannot happen to get the same address.
  EXPECT_NE(Assets::Load<Tuning>("King"), king);

  store.Add("tables/Loop.json", R"({"minion": "Loop"})");
  EXPECT_THAT([] { Assets::Load<Tuning>("Loop"); }, ThrowsMessage<JsonError>(HasSubstr("needs itself")));
}

TEST_F(AssetsTest, OnlyWhatNobodyHoldsIsReleasedAsUnused) {
  store.Add("tables/Ant.json", "{}");
  store.Add("tables/King.json", R"({"minion": "Ant"})");
  auto king = Assets::Load<Tuning>("King");
  // A weak pointer, so that the test itself does not keep Ant in use.
  const std::weak_ptr<const Tuning> ant = king->minion;
  Assets::ReleaseUnused();
  EXPECT_EQ(Assets::Load<Tuning>("King"), king);
  // Ant has no holder of its own but King, which is enough to keep it.
  EXPECT_EQ(Assets::Load<Tuning>("Ant"), king->minion);

  // Drops the last outside reference and keeps the bare address for comparison.
  const void* const address = std::exchange(king, nullptr).get();
  // The first call may release one asset, which is King, and reports true. Only that leaves Ant
  // unheld; the second call may release two, finds just Ant, and reports false.
  EXPECT_TRUE(store.ReleaseUnused(1));
  EXPECT_FALSE(ant.expired());
  EXPECT_FALSE(store.ReleaseUnused(2));
  EXPECT_TRUE(ant.expired());
  EXPECT_FALSE(store.IsLoadedObject(address));  // or a clone would share whatever comes to lie there
  EXPECT_TRUE(Assets::LoadAsync<Tuning>("King").IsDone());
}

TEST_F(AssetsTest, LoadsCanBeSlowOrFail) {
  store.Add("data/Slime.json", R"({"health": 5})");
  EXPECT_EQ(Await(Assets::LoadAsync<Tuning>("Slime"))->health, 5);
  EXPECT_TRUE(Assets::LoadAsync<Tuning>("Slime").IsDone());

  // The delay applies although Slime has been loaded before, and a failure set while the load is
  // under way still decides its outcome.
  store.SetDelay("Slime", 2);
  const auto slow = Assets::LoadAsync<Tuning>("Slime");
  Run(1.5);
  EXPECT_FALSE(slow.IsDone());
  store.SetFailing("Slime");
  EXPECT_THROW(Await(slow), AssetError);
}

TEST_F(AssetsTest, TextsFallBackToEnglish) {
  // Both files in the folder make up the one table named common, just as the single German file
  // does.
  store.Add("strings/en/common/menu.json", R"({"play": "Play"})");
  store.Add("strings/en/common/shop.json", R"({"buy": "Buy"})");
  store.Add("strings/de/common.json", R"({"play": "Spielen"})");
  StringTables& tables = Global<StringTables>();
  EXPECT_THAT(tables.Locales(), ElementsAre("en", "de"));

  Object listener;
  std::vector<std::string> shown;
  tables.localeChanged.Subscribe(&listener, [&] { shown.push_back(*tables.Find("common", "play")); });
  // Setting the locale that is already current raises nothing, so three calls give one entry. The
  // handler already reads the new language.
  for (const char* code : {"en", "de", "de"}) tables.SetLocale(code);
  EXPECT_THAT(shown, ElementsAre("Spielen"));
  EXPECT_EQ(*tables.Find("common/buy"), "Buy");
  EXPECT_EQ(tables.Find("common", "sell"), nullptr);
  EXPECT_FALSE(tables.HasTable("comm"));
}

TEST_F(AssetsTest, AnErrorNamesTheFileAndTheFieldToBlame) {
  // Each mistake is in Broken, but Heir is what gets loaded. Its own minion is merged with the
  // broken one, and the message must still lead to the file with the mistake.
  store.Add("data/Heir.json", R"({"$base": "Broken", "minion": {"speed": 1}})");
  // The limits differ by field: 1e10 is too large for an int, 1e999 for any double, and 1e39 is a
  // valid double but too large for a float. The lone byte C3 starts a UTF-8 character that the
  // quote in column 13 fails to complete.
  const std::pair<std::string, const char*> cases[] = {
      {R"({"minion": {"helth": 1}})", "minion.helth: unknown field of Tuning"},
      {R"({"health": 1e10})", "health: expected a number from -2147483648 to 2147483647"},
      {R"({"minion": {"health": 1e999}})", "minion.health: number overflow"},
      {R"({"type": "KingTuning", "taxes": [0, 1e39]})", "taxes[1]: expected a number of ordinary size"},
      {R"({"minion": {"minion": {"type": "KingTuning", "taxes": []}}})", "minion.minion: a king needs an income"},
      {R"({"$base": "Heir"})", R"($base: expected the key of another asset, found "Heir")"},
      {R"({"$base": "Nobody"})", R"($base: expected the key of another asset, found "Nobody")"},
      {"{\"title\": \"\xC3\"}", "parse error at line 1, column 13"},
      {std::string(1000, '['), "nested too deeply"},
  };
  for (const auto& [text, error] : cases) {
    // The same key is filled again for each case, so a failed load must not be remembered.
    store.Add("data/Broken.json", text);
    EXPECT_THAT([] { Assets::Load<Tuning>("Heir"); },
                ThrowsMessage<JsonError>(testing::StartsWith(std::string("assets/data/Broken.json: ") + error)));
  }
}

TEST_F(AssetsTest, CheckFindsEachProblemOnceAndUnreadableFilesFirst) {
  const auto problems = [] {
    // Other systems' checks miss their own files, which are hidden here.
    std::vector<std::string> all = CheckAssets();
    std::erase_if(all, [](const std::string& problem) {
      return !problem.starts_with("assets/data/") && !problem.starts_with("assets/misc/");
    });
    return all;
  };
  store.Add("strings/en/actor.json", R"({"king": "King"})");
  store.Add("data/Good.json", R"({"type": "KingTuning", "crown": "Bad", "title": "actor/king"})");
  store.Add("data/Bad.json", R"({"type": "KingTuning", "crown": "Hat", "title": "actor/queen"})");
  // Inherits both mistakes of Bad, which must still be reported once, under Bad.
  store.Add("data/BadsHeir.json", R"({"$base": "Bad"})");
  store.Add("data/Untyped.json", "{}");
  EXPECT_THAT(problems(), UnorderedElementsAre(R"(assets/data/Bad.json: crown: unknown asset "Hat")",
                                               R"(assets/data/Bad.json: title: unknown string "actor/queen")",
                                               HasSubstr("Untyped.json: no asset check loads")));

  store.Add("data/Typo.json", R"({"type": "KingTuning", "helth": 1})");
  store.Add("data/TyposHeir.json", R"({"$base": "Typo"})");
  store.Add("data/UsesTypo.json", R"({"type": "KingTuning", "minion": "Typo"})");
  store.Add("misc/Broken.json", "{\n,}");
  // While some files cannot be read, just those are reported: the unknown asset and string in Bad
  // are held back, and neither the heir nor the user of Typo repeats its mistake.
  EXPECT_THAT(problems(), UnorderedElementsAre("assets/data/Typo.json: helth: unknown field of KingTuning",
                                               HasSubstr("Broken.json: parse error at line 2")));
}

TEST_F(AssetsTest, CheckFindsSoundsThatDoNotExist) {
  store.Add("sounds/bells.json", R"({"ding": "sine"})");
  // The wrong sound sits in a child, so the check has to go down the tree.
  store.Add("templates/Bell.json",
            R"({"Button": {"sound": "ding"}, "children": {"Old": {"Button": {"sound": "dong"}}}})");
  std::vector<std::string> problems = CheckAssets();
  std::erase_if(problems, [](const std::string& problem) { return !problem.starts_with("assets/templates/Bell"); });
  EXPECT_THAT(problems, testing::ElementsAre(R"(assets/templates/Bell.json: unknown sound "dong")"));
}

TEST_F(AssetsTest, CheckComparesTranslationsWithTheEnglishTexts) {
  // Placeholders and tags must match, but not their order, so won passes. A number format may be
  // added, so day passes too.
  store.Add("strings/en/trial.json",
            R"({"won": "{0} won <b>{1}</b>", "lost": "{0} lost", "bold": "<b>Go</b>", "no": "No", "day": "{0}"})");
  store.Add("strings/de/trial.json",
            R"({"won": "<b>{1}</b> für {0}", "lost": "Verloren", "bold": "Los", "yes": "Ja", "day": "{0:00}"})");
  std::vector<std::string> problems = CheckAssets();
  std::erase_if(problems, [](const std::string& problem) { return !problem.starts_with("assets/strings/de/trial: "); });
  EXPECT_THAT(problems,
              UnorderedElementsAre(HasSubstr(R"(lost: has "" where English has "{0}")"), HasSubstr("bold: has"),
                                   HasSubstr("no: not translated"), HasSubstr("yes: unknown in English")));
}

}  // namespace
