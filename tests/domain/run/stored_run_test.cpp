/*
 * Checks what the player gets back at a start after a run was left open. Each case writes a
 * snapshot to Preferences and notes about payment and purchases to the save, restarts the game and
 * calls LoadGame. Either the run goes on and keeps what was bought for it, or the costs return to
 * the player's balance. The start is repeated to show that a cost returns only once.
 */
#include "domain/run/stored_run.h"

#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "domain/records/currency_record.h"
#include "domain/run/game_progress.h"
#include "platform/device/device.h"
#include "platform/storage/preferences.h"
#include "support/player_test.h"

namespace {

class StoredRunTest : public PlayerTest {
 protected:
  static int64_t Held(ItemType type) { return Player().CurrencyRoammingData->GetQuantityCurrency(type); }

  void CloseAndStart() {
    PlayerData::StoreCachedFile();
    Relaunch();
    Player();  // The boot has loaded the save before it looks for a run.
  }

  // Writes an entry from raw JSON, so the test fixes the stored format itself and a change to it
  // shows up here.
  static void Note(std::string_view key, std::string_view typeName, std::string_view value) {
    SaveFiles::SaveEntry(key, typeName, Json::Parse(value), SaveFiles::DefaultSettings());
  }
};

// The notes as players have them in their files.
TEST_F(StoredRunTest, WhateverIsLeftOfARunItGoesOnOrItsCostsComeBackOnce) {
  const int64_t entryCost =
      ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::Campaign)->Quantity;
  // With a free entry the energy checks below would pass even without a refund.
  ASSERT_GT(entryCost, 0);
  enum Snapshot { None, Whole, OfAnotherVersion, OfAnEndedRun, OfAnotherRun };
  for (const Snapshot snapshot : {None, Whole, OfAnotherVersion, OfAnEndedRun, OfAnotherRun}) {
    for (const bool isUnbegun : {false, true}) {
      for (const bool hasBought : {false, true}) {
        SCOPED_TRACE(fmt::format("snapshot {}, unbegun {}, bought {}", int(snapshot), isUnbegun, hasBought));
        if (snapshot != None) {
          const Json stored =
              Json::Object({{"AppVersion", snapshot == OfAnotherVersion ? "0.0.1" : Device::AppVersion()},
                            {"RoomId", 3},
                            {"RunId", snapshot == OfAnotherRun ? "other" : "run"}});
          Preferences::SetString("GameProgression", stored.Dump());
        }
        // When the paid run has the same id as the snapshot, that snapshot belongs to a run
        // already ended and must not be resumed.
        Note("__paid_run", "string", snapshot == OfAnEndedRun ? R"("run")" : R"("earlier")");
        if (isUnbegun) Note("__unbegun_run", "PaidRun", R"({"mode": 0, "eventId": 0})");
        if (hasBought) {
          Note("__run_purchases", "Purchases",
               R"({"runId": "run", "all": [{"what": 0, "price": {"DbKey": 0, "quantity": 30, "ItemType": 0},
                   "id": 0, "lastExit": 3, "isHeld": false}]})");
        }
        const bool canGoOn = snapshot == Whole || snapshot == OfAnotherRun;
        // Balances are taken before the first start, so both starts are measured from the same
        // point and a second refund would show as 60 gems.
        const int64_t energy = Held(ItemType::Energy), gems = Held(ItemType::Gem);
        for (const char* start : {"the first start", "the next"}) {
          SCOPED_TRACE(start);
          CloseAndStart();
          const auto progress = StoredRun::LoadGame();
          ASSERT_EQ(progress != nullptr, canGoOn);
          EXPECT_EQ(Held(ItemType::Energy) - energy, isUnbegun ? entryCost : 0);
          // The purchase belongs to the run with id "run". With OfAnotherRun a game goes on, but
          // under the id "other", so the 30 gems still come back.
          EXPECT_EQ(Held(ItemType::Gem) - gems, hasBought && snapshot != Whole ? 30 : 0);
          if (progress) StoredRun::Resume(*progress);
          EXPECT_EQ(StoredRun::IsHeld(RunPurchase::Revive), hasBought && snapshot == Whole);
        }
        // Giving up a run returns nothing for a purchase that it held, so after Whole the gem
        // balance stays unchanged.
        StoredRun::End(snapshot == OfAnotherRun ? "other" : "run");
        CloseAndStart();
        EXPECT_FALSE(StoredRun::LoadGame());
        EXPECT_EQ(Held(ItemType::Gem) - gems, hasBought && snapshot != Whole ? 30 : 0) << "given up";
      }
    }
  }
}

}  // namespace
