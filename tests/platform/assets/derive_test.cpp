/*
 * Runs the table generator as a separate process, the way a build would, and looks at the files
 * and error text it leaves. Write puts recipes into the folder "in" under the test's data folder,
 * Derive runs the script on them, and Output reads back a result, or the word missing if there is
 * none.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "platform/core/paths.h"
#include "platform/data/json.h"
#include "platform/storage/files.h"
#include "support/engine_test.h"

namespace {

using testing::HasSubstr;

/// Runs cmake/generate/tables.py on assets of the test's own.
class DeriveTest : public EngineTest {
 protected:
  void Write(const std::string& path, std::string_view text) { Files::WriteAtomically(dataFolder / "in" / path, text); }
  std::string Output(const std::string& path) { return Files::Read(dataFolder / path).value_or("missing"); }

  // True means an exit status of 0. The error file is started anew by each run, so it holds the
  // messages of the latest one. The quotes let paths contain spaces, as in "copied build", but not
  // a single quote.
  bool Derive(const std::string& output = ".") {
    const std::filesystem::path script = Paths::Assets() / "../cmake/generate/tables.py";
    return std::system(
               fmt::format("'{0}' '{1}/in' '{1}/{2}' 2>'{1}/errors'", script.string(), dataFolder.string(), output)
                   .c_str()) == 0;
  }
};

TEST_F(DeriveTest, RecipesBecomeTablesAndGoWithThem) {
  // Ranges include both ends, and the first loop variable is the outer one. The condition drops
  // a2. For n = 1 the cost of 150 snaps to 160; for n = 2 it is 225, which snaps to 220. The inner
  // loop up to n then gives b2 the costs 220 and 440.
  Write("tables/Levels.gen.json", R"json({"$let": {"growth": 1.5}, "rows": [
    {"id": "start"},
    {"$for": {"tier": ["a", "b"], "n": "1..2"}, "$let": {"cost": "=snap(100 * growth ** n, 20)"}, "$if": "=tier == 'b' or n < 2",
     "id": "=f'{tier}{n}'", "costs": [{"$for": {"k": "1..n"}, "$row": "=cost * k"}]}]})json");
  ASSERT_TRUE(Derive()) << Output("errors");
  EXPECT_EQ(
      Json::Parse(Output("assets/tables/Levels.json")).Dump(),
      R"({"rows":[{"id":"start"},{"id":"a1","costs":[160]},{"id":"b1","costs":[160]},{"id":"b2","costs":[220,440]}]})");

  namespace fs = std::filesystem;
  const fs::path copied = dataFolder / "copied build";
  fs::create_directory(copied);
  // The copy takes tables.txt along, so it passes for an earlier build of its own.
  for (const char* made : {"assets", "tables.txt"}) {
    fs::copy(dataFolder / made, copied / made, fs::copy_options::recursive);
  }
  fs::remove(dataFolder / "in/tables/Levels.gen.json");
  // Cleaning up must stay within the folder being derived: the table vanishes from the copy but
  // remains in the first build until that is derived as well.
  ASSERT_TRUE(Derive("copied build"));
  EXPECT_EQ(Output("copied build/assets/tables/Levels.json"), "missing");
  EXPECT_NE(Output("assets/tables/Levels.json"), "missing");
  ASSERT_TRUE(Derive());
  EXPECT_EQ(Output("assets/tables/Levels.json"), "missing");
}

TEST_F(DeriveTest, ABrokenRecipeIsNamed) {
  // An empty text asks for no more than the name of the file. The last two cases give a result
  // that is infinite, which JSON cannot express, and a byte that is not valid UTF-8.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"rows": [{"cost": "=level"}]})", "rows[0].cost"},
      {R"({"rows": [{"$for": {"n": 5}}]})", "rows[0].$for.n: expected a list"},
      {R"({"rows": [{"$for": ["n"]}]})", "rows[0].$for: expected an object"},
      {R"({"cost": 1, "cost": 2})", R"("cost" is given twice)"},
      {R"({"cost": "=1e308 * 10"})", ""},
      {"{\"name\": \"\xff\"}", ""},
  };
  for (const auto& [text, error] : cases) {
    Write("tables/Bad.gen.json", text);
    EXPECT_FALSE(Derive()) << text;
    EXPECT_THAT(Output("errors"), HasSubstr(std::string("Bad.gen.json: ") + error));
  }
}

}  // namespace
