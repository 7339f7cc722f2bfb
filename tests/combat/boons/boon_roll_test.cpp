/*
 * Checks how a BoonRoll chooses the boons of an offer, shows them in a popup and weighs them
 * against each other. Tests set the run count with StartRun, then either call the random pickers
 * directly or first open the battle screen, so that Roll can put up a popup. OfferPopup keeps the
 * argument it was opened with, and the tests read the offer and the closing callback from there.
 * The roll and the boon manager share one hero, so a pick changes later offers and weights.
 */
#include "combat/boons/boon_roll.h"

#include "boon_test.h"
#include "config/setup/game_setup.h"
#include "platform/assets/instantiate.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/windows/base_popup.h"

namespace {

using namespace BoonIds;

struct OfferPopup : BasePopup {
  Task<> Initialize(Args args) override {
    data = args[0].As<PopupBoonData>();
    return BasePopup::Initialize(args);
  }
  PopupBoonData data;
};
REGISTER_COMPONENT(OfferPopup)

class BoonRollTest : public BoonTest {
 protected:
  static BoonList Boons(const std::vector<int>& ids) {
    BoonList list;
    for (const int id : ids) list.push_back(FindBoon(id));
    return list;
  }

  /// A battle screen and popups that only take their argument.
  void OpenBattleScreen() {
    AddTemplate("UIBattle", R"({"style": "window", "ScreenWindow": {}})");
    AddTemplate("PopupBoon", R"({"style": "window", "OfferPopup": {}})");
    AddTemplate("PopupBoon_Duo_Timeline", R"({"style": "window", "OfferPopup": {}})");
    Instantiate("Navigator");
    Step();
    Await(ScreenNavigator::Instance()->LoadScreenAsync({"UIBattle"}));
  }
  Ref<OfferPopup> Popup() {
    // The popup needs time to load, and it is looked up afresh on each call because a reroll can
    // bring another one.
    Run(1);
    return ScreenNavigator::GetPopupLast().As<OfferPopup>();
  }

  // The base class has spawned the hero by the time this member is built.
  BoonRoll roll{hero, GameMode::Campaign};
};

TEST_F(BoonRollTest, ANewPlayersFirstOfferIsChainLightningAloneEvenAfterAReroll) {
  OpenBattleScreen();
  StartRun(0);
  int closed = 0;
  roll.Roll(battle, [&] { ++closed; });
  EXPECT_EQ(Popup()->Key(), "PopupBoon");
  EXPECT_FALSE(Popup()->data.canReroll) << "it would be paid for nothing";
  EXPECT_EQ(Ids(roll.GetBoonsRolled()), std::vector{_26_Lightning_Strike});

  Await(roll.Reroll(battle, Popup()));
  EXPECT_FALSE(Popup()->data.canReroll);
  EXPECT_EQ(Ids(Popup()->data.rollHandler->GetBoonsRolled()), std::vector{_26_Lightning_Strike});
  // The callback given to Roll has to outlast the reroll and run once.
  Popup()->data.callback();
  EXPECT_EQ(closed, 1);
}

TEST_F(BoonRollTest, ADuoShowsThirdInItsOwnPopupAndARerollBringsOtherBoons) {
  OpenBattleScreen();
  StartRun(3);
  battle->RunFromSaved = true;  // The same seed twice.
  GameSetup::Instance()->BoonIdTest = _63FireColdDuo;
  roll.Roll(battle, {});
  EXPECT_EQ(Popup()->Key(), "PopupBoon_Duo_Timeline");
  const std::vector<int> first = Ids(roll.GetBoonsRolled());
  EXPECT_EQ(first.at(2), _63FireColdDuo);

  Await(roll.Reroll(battle, Popup()));
  EXPECT_EQ(Popup()->Key(), "PopupBoon");
  // With the seed unchanged, a reroll that did not leave out the first offer would bring it back.
  for (const int id : Ids(roll.GetBoonsRolled())) EXPECT_EQ(std::ranges::count(first, id), 0);

  // An offer of one has no third place.
  StartRun(0);
  // The old popup has to go, or Popup() might find it instead of the new one.
  Await(Popup()->ForceClose());
  roll.Roll(battle, {});
  EXPECT_EQ(Ids(Popup()->data.rollHandler->GetBoonsRolled()), std::vector{_63FireColdDuo});
}

TEST_F(BoonRollTest, TheSecondRunOpensWithTwoStrikesButOnlyInTheCampaign) {
  StartRun(1);
  BoonRoll tower(hero, GameMode::Tower);
  const auto strikes = [](const BoonList& offer) {
    return std::ranges::count(offer, BoonTypeTag::Strike, &Boon::boonTypeTag);
  };
  int towerStrikes = 0;
  for (int i = 0; i < 50; ++i) {
    const BoonList offer = roll.GetRandomBoons({}, 3);
    EXPECT_EQ(offer.size(), 3u);
    EXPECT_GE(strikes(offer), 2);
    towerStrikes += strikes(tower.GetRandomBoons({}, 3));
  }
  // Fifty offers under the campaign's rule would hold at least 100 strikes; fewer than 75 shows
  // that the rule does not reach the tower.
  EXPECT_LT(towerStrikes, 75);
}

TEST_F(BoonRollTest, TheThirdCardDiffersInElementAndMightFillsTheGaps) {
  StartRun(3);
  const auto offer = Ids(roll.RandomBoons({}, Boons({_20__FireDash, _29_FireSpirit, _36BurningUp}), 3));
  EXPECT_NE(offer.at(0), offer.at(1));
  EXPECT_EQ(offer.at(2), _1_DamageIncrement);
  // An empty pool fills all three places with the same boon, so the filler may repeat within an
  // offer.
  EXPECT_EQ(Ids(roll.RandomBoons({}, {}, 3)), std::vector(3, _1_DamageIncrement));

  using enum BoonTypeTag;
  EXPECT_EQ(roll.GetRandomBoonsExceptTypes({}, 1, {Early, Strike, Spirit}).at(0)->boonTypeTag, Dash);
}

TEST_F(BoonRollTest, AResumedRunRepeatsItsLastOffer) {
  StartRun(3);
  const auto last = Ids(roll.GetRandomBoons(battle, 3));
  battle->RunFromSaved = true;
  for (int i = 0; i < 3; ++i) {
    // Time moves on between the draws, so a seed taken from the clock would change the offer.
    Run(0.1);
    EXPECT_EQ(Ids(roll.GetRandomBoons(battle, 3)), last);
  }
}

TEST_F(BoonRollTest, AResumedRunGoesOnToNewOffers) {
  StartRun(3);
  battle->RunFromSaved = true;
  std::set<std::vector<int>> offers;
  for (int pick = 0; pick < 6; ++pick) {
    const std::vector<int> offer = Ids(roll.GetRandomBoons(battle, 3));
    offers.insert(offer);
    Pick({offer.at(0)});
    roll.BoonSelect({offer.at(0)});
  }
  // The set drops repeats, so a size of six means that no offer came twice.
  EXPECT_EQ(offers.size(), 6);
}

TEST_F(BoonRollTest, GuidedRunsWeighElementsSupersAndDuosHigher) {
  const auto extra = [&](int id) { return roll.GetWeight(*FindBoon(id)) - FindBoon(id)->rate; };
  // A bonus of 50 adds half the rate to a duo: a rate of 200 would weigh 300.
  SetStat(hero, AttributeType::BonusBoonDuoSuper, 50);
  StartRun(3);
  EXPECT_EQ(extra(_20__FireDash), 0);
  EXPECT_EQ(extra(_63FireColdDuo), FindBoon(_63FireColdDuo)->rate / 2);

  StartRun(2);
  hero->attributes->AddLevel(8);
  EXPECT_EQ(extra(_20__FireDash), 500);
  EXPECT_EQ(extra(_1_DamageIncrement), 0);
  EXPECT_EQ(roll.GetWeight(*FindBoon(_39FireTechnique)), 3000);

  Pick({_27_Fire_Strike_Boon});
  roll.BoonSelect({_27_Fire_Strike_Boon});
  roll.BoonSelect({_24_Ice_Strike_Boon});  // Not held.
  EXPECT_EQ(roll.PickCount, 2);
  EXPECT_EQ(roll.GetWeight(*FindBoon(_20__FireDash)), 0);
  EXPECT_EQ(extra(_22_ColdDash), 500);
  // Nothing but the level changes here, so it is the level that ends the bonus of 500.
  hero->attributes->AddLevel(1);
  EXPECT_EQ(extra(_22_ColdDash), 0);
}

}  // namespace
