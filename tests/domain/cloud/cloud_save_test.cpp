/*
 * Runs uploads and restores of a player's save against a fake back end held in memory. The fixture
 * ties three states together: the live records in player, the file zq.brask and the signed-in
 * player's entries in cloud, which tests replace directly to act as another device or a damaged
 * copy. Callbacks store an Outcome, and Answer steps the engine before collecting it. Many tests
 * begin with UploadAPlayedSave, whose 7777 coins, hero 2 and Orb level 5 show later which save is
 * in force.
 */
#include "domain/cloud/cloud_save.h"

#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/claims_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/setting_record.h"
#include "domain/records/shop_record.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/math/random.h"
#include "platform/storage/compression.h"
#include "platform/storage/files.h"
#include "support/fake_player_data_client.h"
#include "support/player_test.h"

namespace {

enum class Outcome { None, Success, Error, NotFound };

class CloudSaveTest : public PlayerTest {
 protected:
  CloudSaveTest() {
    // The second service calls its first callback at once, so no request waits for it.
    Global<CloudSaveServices>() = {backend, [](auto byPass, auto) { byPass(); }};
  }

  int64_t& Coins() { return player.CurrencyRoammingData->GetCurrency(ItemType::Coin).value; }
  std::string OnDisk(const std::string& name = "zq.brask") { return Files::Read(dataFolder / name).value_or(""); }
  auto Note(Outcome result) {
    // The lambda accepts any arguments, so it can stand in for callbacks of different signatures.
    return [this, result](const auto&...) { outcome = result; };
  }
  Outcome Answer() {
    Step(2);
    // The stored outcome is reset as it is read, so one request's answer cannot pass for the next
    // one's. None means that no callback has run.
    return std::exchange(outcome, Outcome::None);
  }
  /// Whether it reached the back end.
  bool Upload(bool force) {
    // Counting the back end's updates shows whether something was sent, which the save call itself
    // does not return.
    const int before = backend.updates;
    Utils::SaveAllPlayerData(force);
    Step(2);
    return backend.updates > before;
  }
  Outcome Restore() {
    CloudSave::LoadAllPlayerData(Note(Outcome::Success), Note(Outcome::Error), Note(Outcome::NotFound));
    return Answer();
  }
  void UploadAPlayedSave() {
    Coins() = 7777;
    player.HeroRoammingData->HeroSelected = 2;
    player.InventoryRoammingData->UpgradeSlot(EquipmentType::Orb, 5);
    player.SaveAll();
    Json withMore = SaveFiles::LoadContent(SaveFiles::DefaultSettings());
    withMore["fontSize"] = 14;  // Some other program's, which must not spoil the copy.
    SaveFiles::SaveRaw(withMore.Dump());
    player.Initialize(true);  // Leaves a restore's migrations nothing to do.
    player.SaveAll();
    Upload(true);
  }

  FakePlayerDataClient backend;
  // This has to be declared after backend, because members are initialised in that order and it
  // refers to an entry inside it. Assigning to it changes what the server holds.
  std::map<std::string, std::string>& cloud = backend.players[FakePlayerDataClient::kSignedIn];
  PlayerData& player = Player();
  Outcome outcome = Outcome::None;
};

TEST_F(CloudSaveTest, ADamagedSaveDoesNotReplaceTheCloudsCopy) {
  UploadAPlayedSave();
  const auto copy = cloud;
  // Cutting the file at 1000 bytes imitates a write that did not finish.
  Files::WriteAtomically(dataFolder / "zq.brask", OnDisk().substr(0, 1000));
  ExpectError("unreadable");
  player.UnloadAll();
  player.Initialize(true);
  EXPECT_EQ(Coins(), 500);
  // After the failed load the records hold starting values such as 500 coins. Even a forced upload
  // must be refused, or these would replace the good copy.
  EXPECT_FALSE(Upload(true));
  EXPECT_EQ(cloud, copy);

  EXPECT_EQ(Restore(), Outcome::Success);
  EXPECT_EQ(Coins(), 7777);
  // The restore has put a sound save in place, which lifts the refusal.
  EXPECT_TRUE(Upload(true));
}

TEST_F(CloudSaveTest, AutomaticUploadsNeedProgressOrAPurchaseAndFiveMinutes) {
  player.CampaignRoammingData->WorldUnlock = 1;
  EXPECT_FALSE(Upload(false));
  EXPECT_TRUE(Upload(true));

  player.CampaignRoammingData->WorldUnlock = 2;
  // 299 seconds are one short of the five minutes; the next shift of 1 completes them.
  Clock::ShiftDate(299);
  EXPECT_FALSE(Upload(false));
  Clock::ShiftDate(1);
  EXPECT_TRUE(Upload(false));
  ASSERT_EQ(cloud.size(), 4u);
  for (const auto& [key, text] : cloud) EXPECT_TRUE(text.starts_with(R"({"compressed":")")) << key;

  // The world goes back, so progress cannot be the reason for this upload and the purchase must
  // be.
  player.CampaignRoammingData->WorldUnlock = 0;
  player.AnalyticsRoamingData->iapCount = 1;
  Clock::ShiftDate(300);
  EXPECT_TRUE(Upload(false));

  player.EnableAdminApi = true;
  EXPECT_FALSE(Upload(true));
  EXPECT_EQ(Restore(), Outcome::Error) << "or an operator's save would take the place of another player's";
}

TEST_F(CloudSaveTest, ACopyThatABackupOfTheBackEndBringsBackIsNoRival) {
  Upload(true);
  const auto backup = cloud;
  for (int day = 0; day < 3; ++day) EXPECT_TRUE(Upload(true));
  // The server returns to a state that is three uploads old. This device made that copy itself, so
  // it must not be treated as another device's.
  cloud = backup;
  EXPECT_TRUE(Upload(true));
  EXPECT_NE(cloud, backup);
}

TEST_F(CloudSaveTest, TheChoiceOfASaveCountsForNoCopyThatHasComeSince) {
  std::optional<RivalCopy> rival;
  const auto find = [&] {
    CloudSave::FindRival([&](const auto& found) { rival = found; }, {});
    Step(2);
    return rival.has_value();
  };
  UploadAPlayedSave();
  // This copy is the state in which the present device stays behind while the other one plays on.
  const auto behind = cloud;
  for (const int coins : {8000, 9000}) {
    // Another device plays on.
    EXPECT_EQ(Restore(), Outcome::Success);
    Coins() = coins;
    player.SaveAll();
    EXPECT_TRUE(Upload(true));
    // The newer copy is set aside and the older one restored, so that the local save knows nothing
    // of the other device's progress.
    const auto ahead = std::exchange(cloud, behind);
    EXPECT_EQ(Restore(), Outcome::Success);
    // There is no rival yet in the first round. In the second, the copy with 8000 coins is chosen,
    // and the one with 9000 must still be reported.
    if (rival) CloudSave::PreferTo(*rival);
    cloud = ahead;
    EXPECT_TRUE(find());
    EXPECT_EQ(rival->progress.coins, coins);
  }
  CloudSave::PreferTo(*rival);
  EXPECT_FALSE(find());
}

TEST_F(CloudSaveTest, WhoeverUploadsTheSameAgainMakesNoRival) {
  UploadAPlayedSave();
  const std::string otherDevice = OnDisk();
  for (const std::string_view since : {"loaded", "earned", "bought", "renamed"}) {
    if (since == "loaded") player.AccountRoamingData->lastLoadUserData = DateTime::FromUnixSeconds(1);
    if (since == "earned") ++Coins();
    if (since == "bought") ++player.AnalyticsRoamingData->iapCount;
    if (since == "renamed") player.AccountRoamingData->userName = "Anna";
    player.SaveAll();
    // The time moves on, so the two uploads cannot match merely because they were made at the same
    // moment.
    Clock::ShiftDate(600);
    EXPECT_TRUE(Upload(true));
    player.UnloadAll();
    // The file is swapped between unloading and initialising: the records in memory are gone by
    // then, and Initialize reads what is on disk.
    Files::WriteAtomically(dataFolder / "zq.brask", otherDevice);
    player.Initialize(true);
    // A changed load time is no progress, so the other device may upload over it. Coins, a
    // purchase or a new name would be lost, so in those cases the upload is held back.
    EXPECT_EQ(Upload(true), since == "loaded") << since;
    // The choice and the cloud's entries are cleared so that neither decides the next round.
    CloudSave::SetChoice(CloudChoice::None);
    cloud.clear();
  }
}

TEST_F(CloudSaveTest, ASaveOfAnEarlierVersionReplacesOnlyItsOwnLastUpload) {
  UploadAPlayedSave();
  Json common = *CloudSave::TryDecompress(cloud["__CommonData"]);
  // Without this key the copy looks as if an earlier version had uploaded it. The forget lambda
  // removes the same key from the local save.
  common.Remove("__cloud_uploads");
  cloud["__CommonData"] = common.Dump();
  const auto forget = [&] {
    SaveFiles::DeleteKey("__cloud_uploads");
    CloudSave::SetChoice(CloudChoice::None);
  };
  forget();
  // The time of the last automatic save is now what links the save to its upload. One step off, it
  // counts as a different save; set back, it matches again.
  ++player.SettingRoammingData->obscuredLastTimeAutoSave;
  EXPECT_FALSE(Upload(true)) << "another device's";
  forget();
  --player.SettingRoammingData->obscuredLastTimeAutoSave;
  EXPECT_TRUE(Upload(true));
}

TEST_F(CloudSaveTest, ARestoreAfterAWipeBringsEveryRecordBack) {
  EXPECT_EQ(Restore(), Outcome::NotFound);
  UploadAPlayedSave();
  const Json before = Json::Parse(OnDisk());

  player.UnloadAll();
  PlayerData::DeleteFile();
  player.Initialize(true);
  ASSERT_EQ(Coins(), 500);

  EXPECT_EQ(Restore(), Outcome::Success);
  EXPECT_EQ(Coins(), 7777);
  const Json after = Json::Parse(OnDisk());
  // Each member of the earlier file must come back with the same JSON. A member that exists only
  // in the new file would not be noticed here.
  for (const JsonMember& record : before.Members()) EXPECT_EQ(after[record.name].Dump(), record.value.Dump());
}

TEST_F(CloudSaveTest, ACopyThatAPaymentHasOvertakenReplacesNothing) {
  UploadAPlayedSave();
  CloudSave::LoadAllPlayerData(Note(Outcome::Success), Note(Outcome::Error));
  // The request is already on its way, and its answer arrives during the steps in Answer. The
  // payment thus falls between the two, and the answer must be dropped.
  ++player.AnalyticsRoamingData->iapCount;
  Coins() = 42;
  EXPECT_EQ(Answer(), Outcome::Error);
  EXPECT_EQ(Coins(), 42);
}

TEST_F(CloudSaveTest, APaymentThatIsInNoCopyOutlastsAVisitToAnotherAccount) {
  player.AccountRoamingData->userId = "mine";
  UploadAPlayedSave();
  const auto own = cloud;
  // This payment comes after the upload, so the cloud's copy does not contain it and a restore has
  // to carry it over.
  player.ShopRoammingData->CountPayment({.transactionId = "1", .productId = "gems_500", .userId = "mine"});
  player.ShopRoammingData->GetPayment("1").isGiven = true;

  player.AccountRoamingData->userId = "another";
  // The cloud still holds the same entries, which now stand for the other account's save.
  EXPECT_EQ(Restore(), Outcome::Success);
  EXPECT_FALSE(player.ShopRoammingData->HasBoughtProduct("gems_500"));
  EXPECT_TRUE(player.ShopRoammingData->GetPayment("1").isGiven) << "or this account would get the goods";

  player.AccountRoamingData->userId = "mine";
  cloud = own;
  EXPECT_EQ(Restore(), Outcome::Success);
  EXPECT_TRUE(player.ShopRoammingData->HasBoughtProduct("gems_500"));
  EXPECT_FALSE(player.ShopRoammingData->GetPayment("1").isGiven) << "it is still to be given";
}

TEST_F(CloudSaveTest, WhatTheCloudsCopyHasPaidForOutlastsIt) {
  player.AccountRoamingData->userId = "mine";
  for (int payment = 0; payment < 150; ++payment) {
    const std::string id = std::to_string(payment);
    player.ShopRoammingData->CountPayment({.transactionId = id, .productId = id, .userId = "mine"});
    player.ShopRoammingData->GetPayment(id).isGiven = true;
  }
  player.ClaimsRoamingData->NoteSettled({.id = "gift"}, true);
  UploadAPlayedSave();
  *player.ClaimsRoamingData = {};
  // Removing payment 149 and the claims leaves a local save that lacks things the cloud's copy has
  // recorded.
  player.ShopRoammingData->payments.RemoveIf([](const auto& payment) { return payment.transactionId == "149"; });

  EXPECT_TRUE(Upload(true));
  // The upload first takes back what the copy has and the save lacks. The payment returns as not
  // yet given, so that its goods are handed out again, while the other 149 stay given.
  EXPECT_EQ(std::ranges::count(player.ShopRoammingData->payments, false, &PaymentUserData::isGiven), 1);
  EXPECT_EQ(player.ClaimsRoamingData->Claims.size(), 1u);
}

TEST_F(CloudSaveTest, OnlyAwayFromItsOwnAccountIsACopyAnotherGames) {
  CloudSave::NoteSwitch("mine", "another");
  EXPECT_EQ(CloudSave::DueChoice(), CloudChoice::OtherAccount);
  CloudSave::SetChoice(CloudChoice::OtherLater);
  CloudSave::NoteSwitch("another", "a third");
  // The answer "later" was meant for the account visited before, so a third account raises the
  // question anew.
  EXPECT_EQ(CloudSave::DueChoice(), CloudChoice::OtherAccount);
  CloudSave::NoteSwitch("a third", "mine");
  // Back on its own account the copy is no longer another game's, and the postponed choice becomes
  // the ordinary one.
  EXPECT_EQ(CloudSave::DueChoice(), CloudChoice::Later);
}

TEST_F(CloudSaveTest, ARestoreThatTheGamesEndCutsOffOwesWhatItShould) {
  player.AccountRoamingData->userId = "mine";
  UploadAPlayedSave();
  player.ShopRoammingData->CountPayment({.transactionId = "1", .productId = "gems_500", .userId = "mine"});
  player.ClaimsRoamingData->Claims = {{.id = "new"}};
  std::string cutOff;
  {
    // The first thing after the copy has been written.
    const LogCapture log([&](LogLevel, std::string_view) {
      // Only the first message counts, because later ones could find a file in which the restore
      // has already been completed.
      if (cutOff.empty()) cutOff = OnDisk();
    });
    EXPECT_EQ(Restore(), Outcome::Success);
  }
  player.UnloadAll();
  // Starting from the captured file is what a player would meet if the game had ended at that
  // moment.
  Files::WriteAtomically(dataFolder / "zq.brask", cutOff);
  player.Initialize(true);
  EXPECT_FALSE(player.ShopRoammingData->HasBoughtProduct("gems_500"));
  // The saved file must contain enough to finish the work: the payment and the claim are absent
  // until this call and present after it.
  CloudSave::FinishRestore();
  EXPECT_TRUE(player.ShopRoammingData->HasBoughtProduct("gems_500"));
  EXPECT_EQ(player.ClaimsRoamingData->Claims.size(), 1u);
}

TEST_F(CloudSaveTest, AClaimThatWasSettledLongAgoIsNotMadeAgain) {
  const PendingClaim old{.id = "old", .kind = "gift"};
  player.ClaimsRoamingData->NoteSettled(old, true);
  // A hundred later claims follow, and the first one must still be known as settled after them.
  for (int later = 0; later < 100; ++later) player.ClaimsRoamingData->NoteSettled({.id = std::to_string(later)}, true);
  UploadAPlayedSave();
  player.ClaimsRoamingData->Claims = {old, {.id = "new"}};  // as in the save of an account that was visited before
  EXPECT_EQ(Restore(), Outcome::Success);
  ASSERT_EQ(player.ClaimsRoamingData->Claims.size(), 1u);
  EXPECT_EQ(player.ClaimsRoamingData->Claims.front().id, "new");
}

TEST_F(CloudSaveTest, EntriesMayLackTheEnvelopeAndAnEmptyOneIsAMissingRecord) {
  UploadAPlayedSave();
  // These entries become plain JSON without the "compressed" wrapper, which a restore has to
  // accept as well.
  for (const char* key : {"__CommonData", "__inventory"}) cloud[key] = CloudSave::TryDecompress(cloud[key])->Dump();
  cloud["__hero"] = R"({"compressed":""})";
  Coins() = 1;

  EXPECT_EQ(Restore(), Outcome::Success);
  EXPECT_EQ(Coins(), 7777);
  EXPECT_EQ(player.InventoryRoammingData->GetSlotUserData(EquipmentType::Orb).value, 5);
  // The empty hero entry counts as a record that was never saved, so the hero returns to its
  // default 0 and does not stay at 2.
  EXPECT_EQ(player.HeroRoammingData->HeroSelected, 0);
}

TEST_F(CloudSaveTest, ADamagedEntryIsAnErrorAndLeavesTheSaveAlone) {
  UploadAPlayedSave();
  const auto sound = cloud;
  Coins() = 42;
  player.SaveAll();
  std::string local = OnDisk();
  const auto expectRefused = [&](const std::string& key, const std::string& text) {
    // Each case starts again from the sound copy, so exactly one entry is bad. A failed ASSERT
    // leaves only this lambda, and the remaining cases still run.
    cloud = sound;
    cloud[key] = text;
    ASSERT_EQ(Restore(), Outcome::Error) << key << ": " << text;
    ASSERT_EQ(Coins(), 42);
    ASSERT_EQ(OnDisk(), local);
  };
  const auto packed = [](const char* json) {
    // The wrapper made here is valid, so a refusal must come from the JSON inside it.
    return Json::Object({{"compressed", Compression::CompressString(json)}}).Dump();
  };

  for (const auto& [key, text] : sound) {
    for (const char* bad : {"", "[]", "null", "not json", R"({"compressed":7})", R"({"compresed":"x"})"})
      expectRefused(key, bad);
    expectRefused(key, packed("[1]"));
  }
  // An empty entry is accepted for the hero record but not here, because the common data cannot be
  // missing.
  expectRefused("__CommonData", R"({"compressed":""})");
  // The wrapper and the JSON are both correct, but a field has the wrong type: text for a number
  // here, and a number for a list below.
  expectRefused("__CommonData", packed(R"({"__currency": {"value": {"energy": "full"}}})"));
  expectRefused("__inventory", packed(R"({"value": {"Items": 3}})"));

  // A few bytes of a gzip header mean nothing, so a mutation may be harmless; then the restore must be whole.
  RandomGenerator random(5);
  for (int round = 0; round < 1000; ++round) {
    cloud = sound;
    std::string& text = random.Pick(cloud).second;
    const size_t at = random.Range(size_t{0}, text.size());
    // About three in ten rounds cut the text, possibly to nothing; the others change one byte. The
    // xor value is at least 1, so that byte does not keep its old value.
    if (random.Chance(0.3f)) {
      text.resize(at);
    } else {
      text[at] = static_cast<char>(text[at] ^ random.Range(1, 256));
    }
    if (Restore() == Outcome::Error) {
      // A refused restore must leave the file as it was to the last byte.
      ASSERT_EQ(OnDisk(), local) << text;
      continue;
    }
    ASSERT_EQ(Coins(), 7777) << text;
    ASSERT_EQ(player.HeroRoammingData->HeroSelected, 2) << text;
    ASSERT_EQ(player.InventoryRoammingData->GetMaxLevelSlot(), 5) << text;
    // A successful restore has replaced the local save. It is set to 42 again and read anew, so
    // that the next round compares with the right file.
    Coins() = 42;
    player.SaveAll();
    local = OnDisk();
  }
}

TEST_F(CloudSaveTest, ASingleKeyAlwaysGetsAnAnswer) {
  std::string value;
  const auto load = [&] {
    // Success stores the text and sets no outcome, so it is seen in value and not in what load
    // returns.
    CloudSave::LoadPlayerKey(
        "Limit", [&](const std::string& text) { value = text; }, Note(Outcome::Error), Note(Outcome::NotFound));
    return Answer();
  };
  EXPECT_EQ(load(), Outcome::NotFound);
  CloudSave::SavePlayerKey("Limit", R"({ "count": 2 })", {}, {});
  load();
  // The spaces are gone because the text passes through the JSON parser on its way.
  EXPECT_EQ(value, R"({"count":2})");
  cloud["Limit"] = "{";
  EXPECT_EQ(load(), Outcome::Error);
}

TEST_F(CloudSaveTest, AnOperatorWorksOnAnotherPlayersFileAndNeverOutsideTheDataFolder) {
  UploadAPlayedSave();
  // As a file name, the second id would lead out of the data folder.
  backend.players["AB12"] = backend.players["../x"] = cloud;
  Coins() = 42;
  player.SaveAll();
  const std::string own = OnDisk();

  // The preview is a separate set of records, and the operator's own 42 coins stay in force.
  const auto preview = Await(CloudSave::LoadAllPlayerDataAdminAsync("AB12"));
  EXPECT_EQ(preview->CurrencyRoammingData->GetQuantityCurrency(ItemType::Coin), 7777);
  EXPECT_EQ(preview->HeroRoammingData->HeroSelected, 2);
  EXPECT_EQ(Coins(), 42);
  // An unknown player gives null, while an id that is unfit as a path throws here and calls the
  // error callback in the other form.
  EXPECT_EQ(Await(CloudSave::LoadAllPlayerDataAdminAsync("nobody")), nullptr);
  EXPECT_THROW(Await(CloudSave::LoadAllPlayerDataAdminAsync("../x")), std::invalid_argument);
  CloudSave::LoadAllPlayerDataAdmin("../x", Note(Outcome::Success), Note(Outcome::Error));
  EXPECT_EQ(Answer(), Outcome::Error);

  // Unlike the preview, this puts the other player's save into the live records. The next lines
  // change and save it, and the operator's own file must stay the same.
  CloudSave::LoadAllPlayerDataAdmin("AB12", Note(Outcome::Success), Note(Outcome::Error));
  EXPECT_EQ(Answer(), Outcome::Success);
  Coins() += 1;
  player.SaveAll();
  CloudSave::SaveAllPlayerDataAdmin("AB12", {}, {});
  Step(2);
  EXPECT_NE(CloudSave::TryDecompress(backend.players["AB12"]["__CommonData"])->Dump().find("7778"), std::string::npos);
  EXPECT_EQ(OnDisk(), own);

  // Default settings lead back to the operator's own file. The visited records are then unloaded,
  // and Initialize reads the 42 coins from disk.
  SaveFiles::DefaultSettings() = {};
  CloudSave::UnloadCheckUserData();
  player.Initialize(true);
  EXPECT_EQ(Coins(), 42);

  // A back end that cannot be reached must throw, since null would mean that the player does not
  // exist.
  backend.failing = true;
  ExpectError("unreachable");
  EXPECT_THROW(Await(CloudSave::LoadAllPlayerDataAdminAsync("AB12")), std::runtime_error);
}

}  // namespace
