/*
 * Checks the shared popups, toasts, loading overlays and feature buttons in a running engine. Many
 * tests open a window through PopupUtility or the navigator, let Settle carry virtual time past
 * the transitions, and compare Open or Toasts with what the player should see. The fixture
 * supplies a feature table whose three entries behave differently, and Unlock both records a
 * feature and publishes the message about it.
 */
#include <gmock/gmock.h>

#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "config/remote/remote_config_service.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/feature_unlock_record.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/device/desktop.h"
#include "platform/net/network.h"
#include "platform/ui/image.h"
#include "support/window_test.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/ui_button_feature.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_loading_process.h"

namespace {

using LocalizeUtils::GetLocalizeCommon;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

class CommonWindowsTest : public WindowTest {
 protected:
  CommonWindowsTest() {
    // Shop opens at account level 5. Mastery asks for 2 and shows its button even while locked.
    // Pet is not marked active, so it stays closed even after Unlock.
    UseTable<FeatureUnlockScriptableObject>(R"({"FeatureUnlocks": [{"features": [
      {"feature": "Shop", "is_active": true, "unlockFunction": {"Params": ["5"]}},
      {"feature": "Mastery", "is_active": true, "is_show_menu_not_unlock": true, "unlockFunction": {"Params": ["2"]}},
      {"feature": "Pet"}]}]})");
  }

  static void Unlock(EFeature feature) {
    Player().FeatureUnlockRoamingData->UnlockFeature(feature);
    Bus::Publish(OnNofityFeatureOnly{feature});
  }
};

TEST_F(CommonWindowsTest, ANewMessageReplacesTheOldAndLeavesEvenInAPause) {
  // Game time stands still from here, so the toasts can only come and go on unscaled time.
  Clock::SetTimeScale(0);
  PopupUtility::ShowToastMessage("first").Forget();
  PopupUtility::ShowToastMessage("second").Forget();
  Settle();
  EXPECT_EQ(Toasts(), "second");
  Run(2);
  EXPECT_EQ(Toasts(), "");
}

TEST_F(CommonWindowsTest, ANewBoonsToastTakesThePlaceOfTheLast) {
  for (const char* boon : {"first", "second"}) {
    ScreenNavigator::ContainerManager()->LoadToastGetBoon("toast_message", std::string(boon)).Forget();
    Settle();
  }
  EXPECT_EQ(Toasts(), "second");
}

TEST_F(CommonWindowsTest, TheNumbersOfNewGearTakeThePlaceOfTheLast) {
  // A bare template is enough, as the test counts the toasts and does not read them.
  AddTemplate("ToastPowerChange", R"({"style": "window", "ToastWindow": {}})");
  for (const float attack : {20.f, 30.f}) {
    PopupUtility::ShowToastChangeAttribute({{{AttributeType::Attack, 10, attack}}});
    Settle();
  }
  EXPECT_EQ(windows->Find<ToastContainer>()->Toasts().size(), 1u);
}

TEST_F(CommonWindowsTest, TheSmallOverlayCanBeDismissedAfterFiveSeconds) {
  Await(PopupUtility::SetActiveMiniLoading(true));
  // The first click comes after 4 seconds and has no effect. Click itself lets 0.6 seconds pass,
  // so the second one comes after about 5.6.
  Run(4);
  Click("ScreenMiniLoading", "Close");
  EXPECT_EQ(Open(), "ScreenMiniLoading");
  Run(1);
  Click("ScreenMiniLoading", "Close");
  EXPECT_EQ(Open(), "");
}

TEST_F(CommonWindowsTest, AnAnswerThatIsNoLongerAwaitedLeavesTheOverlayOfTheNextRequest) {
  const TaskSource<> late, next;
  WhileLoading(late.GetTask()).Forget();
  // The overlay cannot be closed by hand any earlier. Closing it gives up the wait for the first
  // request, whose late answer must then not close the overlay of the second.
  Run(5);
  Click("ScreenMiniLoading", "Close");
  WhileLoading(next.GetTask()).Forget();
  Settle();
  late.SetResult();
  Settle();
  EXPECT_EQ(Open(), "ScreenMiniLoading");
  next.SetResult();
  Settle();
  EXPECT_EQ(Open(), "");
}

TEST_F(CommonWindowsTest, SystemPopupsReplaceTheirEqualsAndYieldToTheBan) {
  int yes = 0;
  const auto ask = [&](const char* title) {
    PopupUtility::ShowActivityConfirmYesNo(title, "", [&] { ++yes; }, [] {}, "", "", false, false);
    Settle();
  };
  ask("first");
  ask("second");
  EXPECT_TRUE(windows->IsShowingActivity);
  Click("PopupActivityYesNo", "Yes");
  // The callback has run but the popup is still open, which is why its title can be read and No
  // has to close it.
  EXPECT_EQ(yes, 1);
  EXPECT_EQ(UiInspect::TextOf(*Part("PopupActivityYesNo", "Title")), "second");
  Click("PopupActivityYesNo", "No");
  EXPECT_EQ(Open(), "");

  // This is the id that the notice's Copy button puts on the clipboard below.
  Player().AccountRoamingData->userId = "wanderer-7";
  windows->ShowSystemPopup("PopupNoticeBanUser", 100, {"device", 100});
  Settle();
  ask("third");
  // The question asked while the notice is open does not appear.
  EXPECT_EQ(Open(), "PopupNoticeBanUser");
  Click("PopupNoticeBanUser", "Copy");
  EXPECT_EQ(Desktop::Current().Clipboard(), "wanderer-7");
}

TEST_F(CommonWindowsTest, TheWaitForAReplyEndsAlsoWhenTheRequestFails) {
  ExpectError("no answer");
  for (const bool fails : {false, true}) {
    const TaskSource<ResponsePtr> request;
    ResponsePtr heard;
    const PopupLoadingProcessData data{request.GetTask(), [&](ResponsePtr reply) { heard = reply; }};
    Await(windows->LoadModalAsync("PopupLoadingProcess", {data}));
    // The popup cannot be dismissed with Back while the reply is pending.
    Back();
    EXPECT_EQ(Open(), "PopupLoadingProcess");
    Await(windows->LoadModalAsync("PopupInAppReview"));  // It closes itself, and not what lies over it.
    fails ? request.SetException(std::make_exception_ptr(std::runtime_error("no answer")))
          : request.SetResult(SimpleResponse::GoodResponse());
    Settle();
    EXPECT_EQ(Open(), "PopupInAppReview");
    // Closes the review popup, so the second pass starts without windows.
    Await(windows->RunPopTopmostModalAsync(false, true));
    // A failed request reaches the callback as BadResponse, so the caller hears of it too.
    EXPECT_EQ(heard, fails ? SimpleResponse::BadResponse() : SimpleResponse::GoodResponse());
  }
}

TEST_F(CommonWindowsTest, ARatingIsKeptPerWorldAndLeadsToTheStoreOrTheCommunity) {
  Scope scope;
  Global<RemoteServices>().isReady = true;
  scope.RegisterInstance<IRemoteConfigService>(Make<RemoteConfigService>());
  windows->Inject(scope);
  const auto rate = [&](std::vector<const char*> taps) {
    Await(windows->LoadModalAsync("PopupInAppReview"));
    // Back does not close this popup: the buttons tapped next are still there.
    Back();
    for (const char* button : taps) Click("PopupInAppReview", button);
    EXPECT_EQ(Open(), "");
    // Stays at 1 over all three calls, as a new rating for the same world replaces the old one.
    EXPECT_EQ(Player().AccountRoamingData->lastRatingWorlds.size(), 1);
    return Player().AccountRoamingData->lastRatingWorlds.at(0).rating;
  };
  // Later is kept as -1 and opens no page. Two stars lead to the community page. With no star
  // tapped the rating is 5, which leads to the download page.
  EXPECT_EQ(rate({"Later"}), -1);
  EXPECT_EQ(rate({"Star2", "Rate"}), 2);
  EXPECT_EQ(rate({"Rate"}), 5);
  EXPECT_THAT(Desktop::Current().openedUrls, ElementsAre(EndsWith("community"), EndsWith("download")));
}

TEST_F(CommonWindowsTest, AClickBesideAPopupClosesOnlyOneWithACloseButton) {
  const auto clickBeside = [&](const std::string& popup, const char* frame) {
    // The two popups differ only in the style of their frame: "popup" brings a close button and
    // "panel" does not.
    AddTemplate(
        popup,
        fmt::format(R"({{"style": "window", "BasePopup": {{}}, "children": {{"Frame": {{"style": "{}"}}}}}})", frame));
    Await(windows->LoadModalAsync(popup));
    Settle();
    InputFeed::PointerDown(0, {5, 5});
    // Lets frames see the press before the release follows.
    Step(2);
    InputFeed::PointerUp(0, {5, 5});
    Settle();
    return Open();
  };
  EXPECT_EQ(clickBeside("PopupWithButton", "popup"), "");
  EXPECT_EQ(clickBeside("PopupWithout", "panel"), "PopupWithout");
}

TEST_F(CommonWindowsTest, EachShortfallHasItsOwnReaction) {
  for (const char* key : {"PopupBuyEnergy", "PopupNotEnoughCoin", "PopupYesNo"})
    AddTemplate(key, R"({"BasePopup": {}})");
  const auto react = [&](ItemType type, bool show = true) {
    // A million is more than a new player owns, so the check fails for each type; show only
    // decides whether the player is told.
    EXPECT_FALSE(PopupUtility::CanSpentCurrency(MakeItem(type, 1'000'000), show));
    Settle();
    const std::string shown = Open();
    // Closes what was opened, so the next call reports only its own popup.
    Back();
    return shown;
  };
  EXPECT_EQ(react(ItemType::Coin, false), "");
  EXPECT_EQ(react(ItemType::Coin), "PopupNotEnoughCoin");
  EXPECT_EQ(react(ItemType::Energy), "PopupBuyEnergy");
  // While the shop is closed, a lack of gems gives only a toast that names them. Once Shop is
  // unlocked, a popup asks the player instead.
  EXPECT_EQ(react(ItemType::Gem), "");
  EXPECT_THAT(Toasts(), HasSubstr(LocalizeUtils::GetTitle(*MakeItem(ItemType::Gem, 1))));
  Unlock(EFeature::Shop);
  EXPECT_EQ(react(ItemType::Gem), "PopupYesNo");
}

TEST_F(CommonWindowsTest, TheClockIsSyncedOnlyOnlineAndNotForTheBanned) {
  int syncs = 0;
  Global<PopupServices>().checkTime = [&](bool) { ++syncs; };
  EXPECT_FALSE(PopupUtility::IsInitTimeServer());
  Settle();
  EXPECT_EQ(Toasts(), GetLocalizeCommon("something_went_wrong"));
  EXPECT_TRUE(PopupUtility::ConnectInternet(true, false));
  Network::SetOffline(true);
  EXPECT_FALSE(PopupUtility::ConnectInternet());
  Settle();
  EXPECT_EQ(Toasts(), GetLocalizeCommon("connect_internet"));
  Network::SetOffline(false);
  Player().AccountRoamingData->isBanned = true;
  EXPECT_TRUE(PopupUtility::ConnectInternet());
  // One sync in the whole test: the offline check adds none, and neither does the check for the
  // banned player, although it returns true.
  EXPECT_EQ(syncs, 1);
}

TEST_F(CommonWindowsTest, AClosedFeatureSaysWhy) {
  Unlock(EFeature::Pet);
  // None comes first, while no earlier toast could still be showing. Pet has been unlocked but is
  // not active, and Tower has no entry in the table; both get the same text. For Shop the required
  // level, 5, is filled into the message.
  for (const auto& [feature, reason] : std::vector<std::pair<EFeature, std::string>>{
           {EFeature::None, ""},
           {EFeature::Pet, LocalizeUtils::CommingSoon()},
           {EFeature::Shop, GetLocalizeCommon("feature_unlock_requirement_level_account", {5})},
           {EFeature::Tower, LocalizeUtils::CommingSoon()}}) {
    EXPECT_FALSE(Utils::IsUnlockFeature(feature, true));
    Settle();
    EXPECT_EQ(Toasts(), reason);
  }
}

TEST_F(CommonWindowsTest, FeatureButtonsComeAliveWhenTheirFeatureOpens) {
  // Refuses each requirement, so a button can come alive only through Unlock.
  struct NeverMet : Object, IFeatureRequirementCheck {
    bool Validate(const FeatureRequirementUnlock&) override { return false; }
  } service;
  const auto make = [&](EFeature feature) {
    AddTemplate(EnumName(feature) + "Entry", R"({"Image": {}, "UIButtonFeature": {"feature": ")" + EnumName(feature) +
                                                 R"(", "icon": ".", "parentGO": "."}})");
    const auto button = Instantiate<UIButtonFeature>(EnumName(feature) + "Entry");
    button->Init(service).Forget();
    button->Validate();
    // The returned function looks at the button anew on each call, so the same three serve before
    // and after the unlocking.
    return [=] {
      return !button->Owner().IsActive() ? "hidden" : button->GetComponent<Image>()->material.grey ? "grey" : "live";
    };
  };
  const auto shop = make(EFeature::Shop), mastery = make(EFeature::Mastery), pet = make(EFeature::Pet);
  // A locked feature hides its button, except for Mastery, whose entry asks for it to be shown, in
  // grey. Pet stays hidden to the end because it is not active.
  EXPECT_EQ(Format("{0} {1} {2}", shop(), mastery(), pet()), "hidden grey hidden");
  for (const EFeature feature : {EFeature::Shop, EFeature::Mastery, EFeature::Pet}) Unlock(feature);
  EXPECT_EQ(Format("{0} {1} {2}", shop(), mastery(), pet()), "live live hidden");
}

}  // namespace
