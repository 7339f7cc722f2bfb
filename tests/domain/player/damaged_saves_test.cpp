/*
 * Feeds randomly damaged save and preference files to the game and checks that it still starts and
 * reports what it could not read. `PlayAWhile` produces a full save, `Damage` spoils a copy of it,
 * and `Load` writes that copy, runs the boot and compares the file set aside with the text
 * written. The random generator is shared by the rounds of a test, so their order decides which
 * damage each one gets.
 */
#include <fstream>

#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/edit_controller_profile.h"
#include "domain/records/event_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/item_select_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/milestone_pass_records.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "platform/math/random.h"
#include "platform/storage/files.h"
#include "platform/storage/preferences.h"
#include "support/player_test.h"

namespace {

namespace fs = std::filesystem;

// Gathers pointers to the value itself and everything nested in it, parents first. The root is
// included, so a whole document can be replaced. The pointers hold only until the tree is changed.
void CollectValues(Json& json, std::vector<Json*>& values) {
  values.push_back(&json);
  if (json.IsArray()) {
    for (Json& item : json.Items()) CollectValues(item, values);
  } else if (json.IsObject()) {
    for (JsonMember& member : json.Members()) CollectValues(member.value, values);
  }
}

/// Cuts the text off, overwrites a byte of it, or puts something odd in the place of one of its values.
std::string Damage(std::string text, RandomGenerator& random) {
  static const Json kOddities =
      Json::Parse(R"([null, true, -1, 99, 2147483647, -9223372036854775807, 1e300, "", "x", [],
      [null], [[]], {}, {"__type": "Nothing"}, {"__type": "RuneState"}, [{}, {}], "9999-12-31T23:59:59Z"])");
  const int place = random.Range(0, static_cast<int>(text.size()));
  switch (random.Range(0, 8)) {
    case 0:
      // One cut in ten or so leaves nothing at all, so that the empty file is tried too.
      return text.substr(0, random.Chance(0.1f) ? 0 : place);
    case 1:
      text[place] = static_cast<char>(random.Range(0, 256));
      return text;
    default:
      // This branch needs text that still parses, so `Damage` must be given an intact original and
      // not its own output.
      Json json = Json::Parse(text);
      std::vector<Json*> values;
      CollectValues(json, values);
      *random.Pick(values) = random.Pick(kOddities.Items());
      return json.Dump();
  }
}

// Text can be valid JSON and still no save: a bare number or array gives false, just as broken
// syntax does.
bool IsJsonObject(const std::string& text) {
  try {
    return Json::Parse(text).IsObject();
  } catch (const JsonError&) {
    return false;
  }
}

class DamagedSavesTest : public PlayerTest {
 protected:
  /// A save with something in every kind of list.
  std::string PlayAWhile() {
    PlayerData& player = Player();
    player.CurrencyRoammingData->SetCurrency(ItemType::Gem, 77);
    player.HeroRoammingData->GetHeroUserData(0);
    for (int level = 0; level < 3; ++level) player.InventoryRoammingData->AddItem(40000)->level = level;
    // Unique keys start at 1, so this puts the first of the three items above into slot 0.
    player.InventoryRoammingData->GetItemEquiped(0).value = 1;
    player.InventoryRoammingData->AddEquipmentKit(MakeItem(ItemType::Kit, 3));
    player.RuneInventoryRoammingData->AddItem(1);
    player.MasteryRoamingData->Artifact.AddItem(0);
    player.ItemSelectRoamingData->SetItem("pick", MakeItem(ItemType::Gem, 5));
    player.IdleChestRoamingData->unclaimedRewards = {MakeItem(ItemType::Coin, 5), ItemState::CreateItem(40000, {})};
    player.EventRoammingData->GetWeeklyEvent(1).GetDifficulty(WorldDifficultyType::Hard);
    player.ShopRoammingData->GetMonthlyBundleData("monthly");
    player.StarterPackRoammingData->BuyBundle(3, 100'000);
    player.AllPassRoamingData->GetBasePassUserData(BasePassType::Tower).GetOrCreateGroup(0).GetOrCreateLevel(5);
    // The gacha record is not among those SaveAll writes by itself, so it goes through Update to
    // get into the file.
    player.GachaRoammingData.Update([](auto& gacha) { gacha.GetLastSeason(GachaBoxType::Rune, 0); });
    player.CampaignRoammingData->FixData();
    player.SaveAll();
    return *Files::Read(dataFolder / "zq.brask");
  }

  /// Puts the text in the file, runs `load`, and checks that nothing was given up without a report and a copy.
  /// Tells whether there was one.
  bool Load(const std::string& name, const std::string& text, const std::function<void()>& load) {
    // The copy carries the number 1 because `Load` removes it at the end. One left behind from an
    // earlier round would be mistaken for this round's.
    const fs::path aside = dataFolder / (name + ".unreadable-1");
    // The stream is a temporary, so it is closed and flushed before `load` reads the file.
    std::ofstream(dataFolder / name, std::ios::binary) << text;
    load();
    const std::optional<std::string> kept = Files::Read(aside);
    // A copy is compulsory when the text is no JSON object. For an object it is optional, since
    // only part of it may be unreadable, but a copy that exists must match byte for byte.
    if (kept || !IsJsonObject(text)) EXPECT_EQ(kept, text);
    return fs::remove(aside);
  }

  // A fixed seed repeats the same damage on each run, so a failing round can be reproduced.
  RandomGenerator random{2026};
};

TEST_F(DamagedSavesTest, TheGameStartsAndLosesNothingUnseen) {
  const std::string whole = PlayAWhile();
  const Json wallet = Json::Parse(whole).At("__currency");
  ExpectError("unreadable");

  int setAside = 0;
  // Stopping at the first failure leaves the trace of just the text that caused it.
  for (int round = 0; round < 2000 && !HasFailure(); ++round) {
    const std::string text = Damage(whole, random);
    SCOPED_TRACE(text);
    setAside += Load("zq.brask", text, [] {
      Player().UnloadAll();
      Player().Initialize(true);
    });
    // If the wallet's entry came through unchanged, damage elsewhere in the file must not cost the
    // player the 77 gems.
    if (IsJsonObject(text) && Json::Parse(text)["__currency"] == wallet) {
      EXPECT_EQ(Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Gem), 77);
    }

    // What the boot and the main menu go on to do.
    InventoryRoammingData& inventory = *Player().InventoryRoammingData;
    inventory.Convert();
    inventory.FixData();
    inventory.GetEquipmentEquiped();
    inventory.HasEquippableItem();
    Player().RuneInventoryRoammingData->HasEquippableItem();
    Player().CampaignRoammingData->FixData();
    Player().CampaignRoammingData->GetNewestMapUnlock();
    if (round % 10 == 0) EXPECT_TRUE(Player().SaveAll());
  }
  // Guards the test itself: if hardly any of the rounds were set aside, the damage would be too
  // mild to prove much.
  EXPECT_GT(setAside, 500);
  // Each copy must have its own logged error, and no error may claim a copy that was not made.
  EXPECT_EQ(CountLogged(LogLevel::Error, "set aside"), setAside);
}

TEST_F(DamagedSavesTest, DamagedPreferencesStillGiveALayout) {
  EditControllerProfile::Load().CreateOneTime({{.id = 0, .originPosition = {120, 80}}, {.id = 1}});
  Preferences::SetInt("launches", 3);
  Preferences::Save();
  const std::string whole = *Files::Read(dataFolder / "preferences.json");
  // The layout is JSON kept as a string inside the preferences JSON, so it can be damaged while
  // the file around it stays readable.
  const std::string layout = Preferences::GetString(EditControllerProfile::key);
  ExpectError("unreadable");

  for (int round = 0; round < 600 && !HasFailure(); ++round) {
    Restart();
    // Odd rounds damage the file itself. Even rounds keep it whole and damage only the layout
    // string inside it.
    const std::string text = round % 2 ? Damage(whole, random) : whole;
    SCOPED_TRACE(text);
    Load("preferences.json", text, [&] {
      if (text == whole) Preferences::SetString(EditControllerProfile::key, Damage(layout, random));
      EditControllerProfile::Load();
    });
    // Reads back what is stored after loading, not what Load returned, so a damaged layout must
    // have been replaced by one that parses.
    EXPECT_NO_THROW(FromJson<EditControllerProfile>(Json::Parse(Preferences::GetString(EditControllerProfile::key))));
  }
}

}  // namespace
