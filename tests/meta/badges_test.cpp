/*
 * Badges are checked here by what their dot shows and by how often their rules are worked out.
 * Make builds a badge with a dot and steps once; a test then changes the player's records, wallet
 * or features and looks at the dot, or asks CanShowBadge directly. A badge that is already there
 * follows a change at the next Step, so tests either step between change and check or build a new
 * badge for each state.
 */
#include "config/core/config_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/setup/game_setup.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/event_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "support/app_test.h"
#include "support/own_gear.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/items/item_checks.h"

namespace {

/// Counts how often each of its kinds is worked out.
struct CountingBadge : UINoti {
  // The verdict passed in is left untouched, so counting neither lights nor clears the dot.
  void AddMoreConditionNoti(NotiType type, bool&) override { ++counts[type]; }
  std::map<NotiType, int> counts;
};

REGISTER_COMPONENT(CountingBadge)

class BadgesTest : public AppTest {
 protected:
  BadgesTest() {
    BootToMenu();
    Play("open-features");
  }

  // The dot is a child object, so switching it off leaves the badge itself active. Scope, kinds
  // and id are set before the step that first works the badge out, and that first round is wiped
  // from the counts.
  Ref<CountingBadge> Make(std::vector<NotiType> kinds, int id = 0) {
    const Ref<SceneObject> owner = SceneObject::Create("Badge");
    SceneObject::Create("Dot", owner->GetTransform());
    const Ref<CountingBadge> badge = owner->AddComponent<CountingBadge>();
    badge->goNoti = owner->GetTransform().Child(0).Owner();
    badge->Inject(*Global<AppScope>().scope);
    badge->notiTypes = std::move(kinds);
    badge->SetData(id);
    Step();
    badge->counts.clear();
    return badge;
  }
  static bool IsLit(const Ref<CountingBadge>& badge) { return badge->goNoti->IsActive(); }
  static CurrencyRoammingData& Wallet() { return *Player().CurrencyRoammingData; }
};

TEST_F(BadgesTest, AGainedKeyLightsItsBadgeAtOnceAndSpendingItClearsTheDot) {
  const auto badge = Make({NotiType::GachaHeroNormalKey10, NotiType::GachaHeroNormalKey1});
  EXPECT_FALSE(IsLit(badge));
  SetHeld(ItemType::GachaKey, 1, 3);
  Step();
  EXPECT_TRUE(IsLit(badge));
  // While the ban is set, spending the key leaves the dot as it was. Once it is lifted, a
  // RefreshNoti brings the dot up to date.
  Player().AccountRoamingData->isBanned = true;
  SetHeld(ItemType::GachaKey, 0, 3);
  Step();
  EXPECT_TRUE(IsLit(badge));
  Player().AccountRoamingData->isBanned = false;
  Bus::Publish(RefreshNoti{});
  Step();
  EXPECT_FALSE(IsLit(badge));
}

TEST_F(BadgesTest, ADungeonThatHasJustBegunLightsItsBadgeAtTheFirstLook) {
  const auto badge = Make({NotiType::DungeonEvent_NewEvent}, -1);
  Player().EventRoammingData->WeeklyEvent = {};
  EXPECT_TRUE(badge->CanShowBadge(NotiType::DungeonEvent_NewEvent));
}

TEST_F(BadgesTest, ABadgeIsWorkedOutOnceAFrameAndOnlyUpToTheFirstKindThatHolds) {
  // JoinCommunity is the first of these kinds that holds, so Mastery behind it is not asked. Six
  // messages, five for coins and one refresh, still cost a single round.
  const auto badge = Make({NotiType::GachaHeroNormalKey1, NotiType::JoinCommunity, NotiType::Mastery});
  for (int message = 0; message < 5; ++message) Bus::Publish(ChangeCurrency{ItemType::Coin, 1});
  Bus::Publish(RefreshNoti{});
  Step();
  EXPECT_EQ(badge->counts, (std::map<NotiType, int>{{NotiType::GachaHeroNormalKey1, 1}, {NotiType::JoinCommunity, 1}}));
  Step(3);
  EXPECT_EQ(badge->counts.size(), 2);
}

// A rule that saves what it looks at would be asked again in every frame.
TEST_F(BadgesTest, AMenuAtRestAsksForItsBadgesNoMore) {
  // The waits let the riches and the way home settle before the counting starts.
  Play("riches \n wait 3 \n go-home \n wait 3");
  int asked = 0;
  Subscriptions counting;
  counting += Bus::Subscribe<RefreshNoti>([&](const RefreshNoti&) { ++asked; });
  Play("wait 5");
  EXPECT_LE(asked, 10);
}

TEST_F(BadgesTest, WildcardShardsCountForTheHeroesButNotForTheStarItself) {
  constexpr int kHero = 0;
  HeroUserData& hero = Player().HeroRoammingData->GetHeroUserData(kHero);
  hero.Star = 1;
  // The cost is met exactly: 10 shards of the hero and 5 wildcards, held under id -2, make 15.
  // HeroStarUpgrade sees only the 10 and stays dark.
  ConfigUtils::GetDatabase<HeroUpgradeConfig>()->costStarUp[1] = 15;
  SetHeld(ItemType::HeroShard, 10, kHero);
  SetHeld(ItemType::HeroShard, 5, -2);
  EXPECT_TRUE(IsLit(Make({NotiType::HeroCanStarUp})));
  EXPECT_TRUE(IsLit(Make({NotiType::HeroCanStarUpForHero}, kHero)));
  EXPECT_FALSE(IsLit(Make({NotiType::HeroStarUpgrade}, kHero)));
  hero.Star = 5;
  EXPECT_FALSE(IsLit(Make({NotiType::HeroCanStarUp})));
}

TEST_F(BadgesTest, GearAsksToBeFusedAsSoonAsUpgradesAreOpen) {
  std::shared_ptr<ItemState> blade;
  for (int copy = 0; copy < 3; ++copy) blade = Own(40001, ItemRarity::Common);
  // With Fuse locked and Upgrade still open the dot must show, so Upgrade alone decides.
  std::erase(Player().FeatureUnlockRoamingData->Features, EFeature::Fuse);
  EXPECT_TRUE(IsLit(Make({NotiType::FuseEquipment})) && Global<ItemChecks>().HasFuseItem(*blade));
  std::erase(Player().FeatureUnlockRoamingData->Features, EFeature::Upgrade);
  EXPECT_FALSE(IsLit(Make({NotiType::FuseEquipment})));
}

TEST_F(BadgesTest, TheAdLadderBeckonsAgainTheNextDay) {
  const DateTime now = TimeManager::Instance().Now();
  Player().ShopRoammingData->megaAdsUserData = {.megaAdsMilestone = 6, .lastRefreshTime = now};
  EXPECT_FALSE(IsLit(Make({NotiType::MegaAds})));
  // Going back 24 hours lands on the day before, whatever the time of day.
  Player().ShopRoammingData->megaAdsUserData.lastRefreshTime = now.AddHours(-24);
  EXPECT_TRUE(IsLit(Make({NotiType::MegaAds})));
}

TEST_F(BadgesTest, ARuleThatFailsIsLoggedByItsKindAndShowsNoDot) {
  constexpr int kNoHero = 99;
  // The error is announced first, because Make's own step already runs the failing rule.
  ExpectError("Error at Noti Checking: HeroCanUnlockForHero (");
  EXPECT_FALSE(IsLit(Make({NotiType::HeroCanUnlockForHero}, kNoHero)));
}

// A rule that throws logs an error, which fails the test.
TEST_F(BadgesTest, EveryRuleHasAnAnswerForANewPlayerAndForAWealthyOne) {
  for (const int held : {0, 100'000}) {
    for (const ItemType type : EnumValues<ItemType>()) {
      if (type != ItemType::None && type != ItemType::Energy) Wallet().GetCurrency(type).value = held;
    }
    // The answer is thrown away; what counts is that asking logs no error.
    for (const NotiType type : EnumValues<NotiType>()) Make({type})->CanShowBadge(type);
  }
}

}  // namespace
