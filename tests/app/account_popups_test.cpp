/*
 * Plays through the account windows of the booted app by script: changing the nickname, joining a
 * community and the level-up notice. Scripts tap and wait, and the checks then read toasts, the
 * stored name and the gems held. The "line" commands change the state of the connection, so a
 * rename can be caught while its answer is outstanding. The profanity filter is tested by itself,
 * without the app.
 */
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/rewards/rewards.h"
#include "meta/account/popup_account_level_up_data.h"
#include "meta/account/profanity_filter.h"
#include "platform/core/bus.h"
#include "platform/device/desktop.h"
#include "platform/input/input.h"
#include "support/app_test.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

class AccountPopupsTest : public AppTest {
 protected:
  AccountPopupsTest() {
    BootToMenu();
    Play("wait 2");
  }

  // Needs PopupAccountInfo to be open, where ChangeName is. A refused name leaves
  // PopupChangeNickname open, and the caller has to close it.
  void Rename(const std::string& name) {
    Play("tap ChangeName \n wait-for PopupChangeNickname \n tap Nickname");
    playtest->Type(name);
    Play("tap Confirm \n wait 1");
  }
};

TEST_F(AccountPopupsTest, TwoNamesAreFreeAndTheThirdIsPaidOnceAccepted) {
  // Enough for one paid rename. The reward window is suppressed so that it does not cover the
  // menu.
  Utils::AddRewards(MakeItem(ItemType::Gem, 100), "test", {.showPopup = false});
  const int64_t gems = Held(ItemType::Gem);
  Play("tap Player \n wait-for PopupAccountInfo");
  // Length is judged after trimming: three spaces are empty and " ab " has 2 letters. 26 letters
  // are too many, while 25 are accepted further down.
  const std::pair<std::string, const char*> kRefused[] = {{"   ", "settings/change_nickname_empty_error"},
                                                          {" ab ", "settings/nickname_limit_message"},
                                                          {std::string(26, 'x'), "settings/nickname_limit_message"},
                                                          {"sh1t", "settings/inapprotiate_nickname"}};
  for (const auto& [name, toast] : kRefused) {
    Rename(name);
    playtest->Expect("toast_message", toast);
    Play("tap \"PopupChangeNickname/Button (Close)\" \n wait-gone PopupChangeNickname");
  }
  Rename(" Ash ");
  EXPECT_EQ(Player().AccountRoamingData->userName, "Ash");
  Rename(std::string(25, 'x'));
  EXPECT_EQ(Held(ItemType::Gem), gems);
  Play("tap ChangeName \n wait-for PopupChangeNickname");
  playtest->Type("Cinder");
  // Submitting the text field must not count as confirming the price.
  InputFeed::Edit({TextEdit::Kind::Submit});
  Play("wait 1");
  EXPECT_EQ(Held(ItemType::Gem), gems) << "Enter pays for nothing";
  // The keys lead on from there: one shows where, and the next confirms.
  Play("hold enter 0 \n wait 1");
  EXPECT_EQ(Held(ItemType::Gem), gems);
  Play("hold enter 0 \n wait 1");
  EXPECT_EQ(Held(ItemType::Gem), gems - 100);
  Play("expect PopupAccountInfo/Name Cinder");
  SetHeld(ItemType::Gem, 100);
  Play("line 3");
  Rename("Ember");
  // The gems drop to 40 while the rename is still under way, so the charge of 100 stops at 0
  // instead of reaching -60.
  SetHeld(ItemType::Gem, 40);
  Play("wait 4 \n line good \n expect PopupAccountInfo/Name Ember");
  EXPECT_EQ(Player().CurrencyRoammingData->GetCurrency(ItemType::Gem).value, 0) << "no debt";
}

TEST_F(AccountPopupsTest, ANameWhoseReplyWasLostIsPaidOnceAfterARestart) {
  // Both free renames are used up, so the next one costs 100.
  Player().AccountRoamingData->changeNickNameCount = 2;
  SetHeld(ItemType::Gem, 1000);
  Play("tap Player \n wait-for PopupAccountInfo \n line lost");
  Rename("Ember");
  Play("wait-gone PopupChangeNickname 60");
  EXPECT_EQ(Held(ItemType::Gem), 1000);
  // A second name is turned away as long as the first has no answer.
  Rename("Cinder");
  playtest->Expect("toast_message", "settings/nickname_on_its_way");

  Play("line good \n restart 60 \n wait-for MainMenu \n wait 20");
  // The name, the count and the price are settled together: 2 + 1 = 3 changes and 1000 - 100 = 900
  // gems.
  EXPECT_EQ(Player().AccountRoamingData->userName, "Ember");
  EXPECT_EQ(Player().AccountRoamingData->changeNickNameCount, 3);
  EXPECT_EQ(Held(ItemType::Gem), 900);
}

TEST_F(AccountPopupsTest, ACommunityPaysOnceAndShowsItsGiftOnReturn) {
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Gift);
  Bus::Publish(OnRefreshMainMenu{});
  const int64_t gems = Held(ItemType::Gem);
  Play(
      "wait 1 \n tap CommunityButton \n wait-for PopupCommunity \n tap Chat/Join \n wait 1 \n tap Chat/Join \n wait 1");
  // The link opens on both taps, but the 50 gems are given once.
  EXPECT_EQ(Desktop::Current().openedUrls.size(), 2u);
  EXPECT_EQ(Held(ItemType::Gem), gems + 50);
  // Losing and regaining focus stands for the return from the opened link, which is when the gift
  // is shown.
  engine->SetFocused(false);
  engine->SetFocused(true);
  Play("wait-for PopupRewardItem 2");
}

TEST_F(AccountPopupsTest, TheLevelUpNoticeStaysForHalfASecond) {
  int closings = 0;
  ScreenNavigator::Instance()
      ->LoadModalAsync("PopupAccountLevelUp", {PopupAccountLevelUpData{{3, 4}, [&] { ++closings; }}})
      .Forget();
  Play("wait 0.3");
  // Comes 0.3 after the request and must be dropped, not kept for later, which the wait of 1 would
  // reveal.
  playtest->TapAt({100, 100});
  Play("wait 1");
  EXPECT_EQ(closings, 0);
  playtest->TapAt({100, 100});
  Play("wait 1");
  EXPECT_EQ(closings, 1);
}

TEST_F(EngineTest, ProfanityIsFoundInDisguiseButNotInHarmlessWords) {
  const ProfanityFilter filter = ProfanityFilter::Load();
  // Digits standing in for letters, mixed case and dots between letters do not hide a word.
  for (const char* name : {"xXFuCkXx", "big a55", "s.h.i.t", "ass99"}) EXPECT_TRUE(filter.Finds(name)) << name;
  // Here the letters merely occur inside longer words or across a space, and an empty name has
  // nothing to find.
  for (const char* name : {"Assassin", "Grass Hitter", "Scunthorpe", ""}) EXPECT_FALSE(filter.Finds(name)) << name;
}

}  // namespace
