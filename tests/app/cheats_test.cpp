/*
 * Works the cheat panel of a booted game and checks what its buttons do to the player's records,
 * the clock, the preferences and the back end. The fixture opens the panel once and keeps it; Type
 * and Choose fill in its fields, and Press runs the handler of a button that reads them. Input
 * stays in the fields between presses, so a test can change one value and press again.
 */
#include "app/cheats/ui_cheat.h"
#include "backend/schema.h"
#include "config/setup/game_setup.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/setting_record.h"
#include "domain/records/tower_record.h"
#include "domain/time/time_manager.h"
#include "platform/services/games_services_client.h"
#include "platform/storage/preferences.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/text_input.h"
#include "support/app_test.h"
#include "support/take_role.h"

namespace {

// Must be an id that the equipment configuration contains.
constexpr int kKatana = 40003;

class CheatsTest : public AppTest {
 protected:
  CheatsTest() {
    BootToMenu();
    // The panel is looked up after this script, once the tutorials are out of the way and the
    // cheats are open.
    Play("skip-tutorials \n wait 2 \n cheats \n wait 1");
    panel = GameSetup::Instance()->GetComponentInChildren<UICheat>();
  }

  // Calls the handler directly instead of tapping, so it does not matter whether the button could
  // be reached on the screen.
  void Press(std::string_view button) { panel->Find<BaseButton>(button)->onClick(); }
  void Type(std::string_view input, std::string text) { panel->Find<TextInput>(input)->SetText(std::move(text)); }
  void Choose(std::string_view dropdown, std::string_view option) {
    const auto list = panel->Find<Dropdown>(dropdown);
    // Turns the option's text into its index: the third entry gives 2. A text that is not in the
    // list gives the number of entries, one past the last index.
    list->SetValue(static_cast<int>(std::ranges::find(list->Options(), option) - list->Options().begin()));
  }

  Ref<UICheat> panel;
};

TEST_F(CheatsTest, GearIsGivenInTheChosenRarityAndOnlyIfItExists) {
  Choose("DropdownItemType", "Equipment");
  Choose("DropdownCurrencyRarity", "Epic");
  Type("InputFieldCurrencyQuantity", "1");
  Type("InputFieldCurrencyId", std::to_string(kKatana));
  Press("buttonAddItem");
  const auto& items = Player().InventoryRoammingData->Items;
  // New gear is appended, so the last item is the one just given. Asserted, because the rarity of
  // some other item would say nothing.
  ASSERT_EQ(items.back()->DbKey, kKatana);
  EXPECT_EQ(items.back()->rarity, ItemRarity::Epic);

  const size_t owned = items.size();
  // Type, rarity and quantity are still set from before; only the id changes, to one without a
  // configuration.
  Type("InputFieldCurrencyId", "1");
  AllowError("Not found config equipment id: 1");
  Press("buttonAddItem");
  EXPECT_EQ(items.size(), owned);
}

TEST_F(CheatsTest, UnlockAllOpensTheWholeGame) {
  Press("buttonUnlockAll");
  EXPECT_EQ(Player().CampaignRoammingData->runCount, 999);
  EXPECT_EQ(Player().CampaignRoammingData->WorldUnlock, GameSetup::Instance()->WorldUnlock);
  // A lower bound, which leaves room for coins held before.
  EXPECT_GE(Held(ItemType::Coin), 999'999'999);

  // Opening world 2 makes world 1 count as cleared, but not world 2 itself.
  UICheat::UnlockWorld(2);
  EXPECT_TRUE(Player().CampaignRoammingData->IsClearedWorld(1));
  EXPECT_FALSE(Player().CampaignRoammingData->IsClearedWorld(2));
  UICheat::CleanTimeEnergy();
  // Compared in whole seconds, with no script run in between that would move the game on.
  EXPECT_EQ(Player().CurrencyRoammingData->TimeCooldowEnergy, TimeManager::Instance().NowInSeconds());
}

TEST_F(CheatsTest, AShiftedClockStaysShifted) {
  const int today = TimeManager::Instance().NowInDays();
  Press("buttonNextDay");
  EXPECT_EQ(TimeManager::Instance().NowInDays(), today + 1);
  // The shift has to be stored, and must also hold after the new boot has had time to sync its
  // clock.
  Play("restart \n wait-for MainMenu \n wait 2");
  EXPECT_EQ(TimeManager::Instance().NowInDays(), today + 1);
}

TEST_F(CheatsTest, ATowerWorldIsPassedWithoutAFloorTooMany) {
  Type("InputFieldTower", "3");
  Press("buttonSetTower");
  EXPECT_EQ(Player().TowerRoammingData->TowerData.GetCurrentWorld().WorldId, 3);

  // A copy of the count, so it keeps the value from before the press.
  const auto worlds = Player().TowerRoammingData->TowerData.Worlds.size();
  Type("InputFieldTower", "99");  // There is no such world.
  Press("buttonCompleteTower");
  EXPECT_EQ(Player().TowerRoammingData->TowerData.Worlds.size(), worlds);
}

TEST_F(CheatsTest, AWipeKeepsTheWayIntoTheLinkedAccount) {
  // Two preferences go in, one that the wipe must spare and one that it must remove, so the test
  // fails if it clears too much or too little.
  Preferences::SetString(LocalGamesServicesClient::kAccountKey, "mine");
  Preferences::SetString("Other", "gone");
  Press("buttonTest");
  Press("buttonCleanDataSkipTut");
  EXPECT_EQ(Player().AccountRoamingData->Level(), 0);
  EXPECT_EQ(Preferences::GetString(LocalGamesServicesClient::kAccountKey), "mine");
  EXPECT_FALSE(Preferences::HasKey("Other"));
  Play("tap buttonCheat \n wait-for BattleButton");  // The new player can set out.
}

TEST_F(CheatsTest, NewBotsJoinTheRaidTogether) {
  Play("tap buttonCheat");
  // The Tester role is taken on before the bots are requested from the back end.
  TakeRole(*playtest, dataFolder, BackendRole::Tester);
  Type("TestAddBot.botStart", "3");
  // The end is not included: 3 to 5 creates bots 3 and 4.
  Type("TestAddBot.botEnd", "5");
  Press("TestAddBot");
  Play("wait 2");
  // Opens the back end's own file, so the check sees the stored profiles and not what the game
  // believes it sent.
  Database backend(dataFolder / LocalBackend::kFileName, kBackendSchema);
  EXPECT_EQ(backend.Texts("SELECT json_extract(json, '$.Username') AS name FROM profiles WHERE name LIKE 'Bot %'"),
            (std::vector<std::string>{"Bot 3", "Bot 4"}));
}

}  // namespace
