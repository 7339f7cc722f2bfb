#include "combat/boons/boon_manager.h"
#include "combat/boons/boon_roll.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/valkyrie/base_valkyrie.h"
#include "config/core/config_utils.h"
#include "domain/records/campaign_record.h"
#include "map/events/bounty_hunt_stage.h"
#include "map/events/devil_stage.h"
#include "map/events/event_stage_service.h"
#include "map/events/valkyrie_stage.h"
#include "platform/navigation/window.h"
#include "room_test.h"
#include "ui/framework/navigation/screen_navigator.h"

/// Stands in for a figure's popup, and keeps what it was opened with.
class OfferPopup : public ModalWindow {
 public:
  Task<> Initialize(Args args) override {
    offer = std::move(args);
    return {};
  }
  Args offer;
};
REGISTER_COMPONENT(OfferPopup)

namespace {

// Records rewards and experience instead of applying them to a run.
struct Host : Object, IEventStageHost {
  Ref<BoonRoll> BoonRoller() const override { return roller; }
  void AddReward(const ItemPtr& item) override { rewards.push_back(item); }
  void LearnExp(int exp) override { experience += exp; }

  std::shared_ptr<BoonRoll> roller;
  ItemList rewards;
  int experience = 0;
};

class StageEventTest : public RoomTest {
 protected:
  StageEventTest() {
    for (const char* key : {"PopupDevilEventStage", "PopupValkyrieEventStage", "PopupLuckyWheel"}) {
      AddTemplate(key, R"({"style": "window", "OfferPopup": {}})");
    }
    scope->RegisterInstance<IEventStageHost>(host);
    scope->RegisterInstance<IEventStageService>(events);
    scope->RegisterInstance<IValkyrieService>(valkyries);
    // Comes after all registrations, because the services take the host and each other from the
    // scope.
    events->Inject(*scope);
    valkyries->Inject(*scope);
    hero = SpawnHero(-30);
    host.roller = std::make_shared<BoonRoll>(hero, GameMode::Campaign);
    // High enough for figures to appear. With a count of 1 none comes, as a test below shows.
    Player().CampaignRoammingData->runCount = 9;
  }

  /// Clears a room, at `x`, in which only this event can happen.
  void ClearRoomFor(EEventInGame type, float x = 0, const std::string& traps = "[]") {
    for (GameEventStageConfig& event : table.EventConfigs) {
      // The chance is 1 for the wanted event and 0 for the others, in exactly the kind of room
      // that is entered here.
      event.roomTypes = {{RoomType::A, RoomDifficulty::Easy, event.eventType == type ? 1.0f : 0.0f}};
    }
    // The text closes the array of waves early, which makes `traps` a key of the room next to it.
    Enter(RoomWith(fmt::format(R"([[[$, {}]]], "traps": {})", x, traps)));
    Run(1);
    KillLiving();
    Run(1.5);
  }

  // Needs a figure to be present, so it must follow a clear that brought one.
  float FigureX() const { return events->GetCurrentEventStage().As<Component>()->GetTransform().Position().x; }

  template <class Offer>
  Offer Touch() {
    MoveTo(hero, FigureX());
    Run(1);
    // The popup must be open by now. Its first argument is the data source with the callbacks.
    return windows->GetModal<OfferPopup>()->offer.template Get<Offer>(0);
  }

  GameEventStageScriptableObject& table = *ConfigUtils::GetDatabase<GameEventStageScriptableObject>();
  const Ref<ScreenNavigator> windows = Instantiate<ScreenNavigator>("Navigator");
  const Ref<EventStageService> events = Make<EventStageService>();
  const Ref<ValkyrieService> valkyries = Make<ValkyrieService>();
  Host host;
  Ref<Hero> hero;
};

TEST_F(StageEventTest, TheDevilHoldsTheClearAndTakesHisShareOfTheHerosHealth) {
  SetStat(hero, AttributeType::HealthMax, 1234);
  table.DevilEventConfig.at(0).hpLose = 0.2f;
  ClearRoomFor(EEventInGame::Devil, -10);
  // The last enemy fell at -10, and the figure stands 25 to the right of him.
  EXPECT_NEAR(FigureX(), 15, 0.1);
  EXPECT_FALSE(IsExitOpen());
  const Ref<IEventStage> figure = events->GetCurrentEventStage();
  const auto offer = Touch<PopupDevilEventDataSource>();
  EXPECT_EQ(Clock::TimeScale(), 0);
  // A fifth of 1234 is 246.8, shown without its fraction. The maximum itself then drops to 1234 *
  // 0.8 = 987.2, read below as 987.
  EXPECT_EQ(offer.hpLose, 246);
  offer.onClaim(offer.boonId);
  Run(1);
  EXPECT_EQ(static_cast<int>(hero->attributes->GetMaxHealth()), 987);
  // The loss is also kept with the run, as a single entry.
  EXPECT_EQ(run->_attributeRuntimeInGame->size(), 1u);
  EXPECT_TRUE(IsExitOpen());
  EXPECT_FALSE(figure);
}

TEST_F(StageEventTest, AFigureOffersNothingToAFallenHeroUntilHeIsRevived) {
  ClearRoomFor(EEventInGame::Devil, -10);
  hero->vitals->Die({});
  MoveTo(hero, FigureX());
  Run(1);
  EXPECT_FALSE(windows->IsOpeningAModal());
  hero->vitals->Revive();
  // He has not moved since he fell, so the figure must notice the revival without a new contact.
  Run(1);
  EXPECT_TRUE(windows->IsOpeningAModal());
}

TEST_F(StageEventTest, AWheelStaysInsideTheRoomAndPaysItsLastEntryEvenIfSentAwayInMidSpin) {
  ClearRoomFor(EEventInGame::ResourceBountyHunt, 36);
  // At 36 the enemy fell close to the right end, so the figure has to move inwards.
  EXPECT_LT(FigureX(), 30);
  const auto wheel = Touch<PopupLuckyWheelData>();
  EXPECT_EQ(Clock::TimeScale(), 1);
  // As a survival room does when the visitor's time is up.
  events->GetCurrentEventStage()->Dettach().Forget();
  Run(3);
  wheel.OnClosed();
  ASSERT_EQ(host.rewards.size(), 1u);
  EXPECT_EQ(host.rewards[0]->ToString(), wheel.Datas.back()->ToString());
}

TEST_F(StageEventTest, AFigureStandsClearOfTraps) {
  // The trap covers 10 to 20 and with it the usual place at 15. The figure moves to 5.5 left of
  // its edge.
  ClearRoomFor(EEventInGame::Valkyrie, -10, "[[15, 0, 10]]");
  EXPECT_NEAR(FigureX(), 4.5, 1);
}

TEST_F(StageEventTest, AFigureStandsClearOfTheWallWhenATrapReachesIt) {
  // The hero waits at -30, inside the trap that covers -35 to -9, so he needs health enough to
  // outlast it. The figure comes to stand 5.5 to the right of that trap, at about -3.5.
  SetStat(hero, AttributeType::HealthMax, 1e6f);
  hero->vitals->SetHealth(1e6f);
  ClearRoomFor(EEventInGame::ResourceBountyHunt, -30, "[[-22, 0, 26]]");
  EXPECT_NEAR(FigureX(), -3.5, 1);
}

TEST_F(StageEventTest, AFigureFindsTheOnlyPlaceThatATrapLeaves) {
  SetStat(hero, AttributeType::HealthMax, 1e6f);
  hero->vitals->SetHealth(1e6f);
  // A trap 60 wide around 5 reaches from -25 to 35, which leaves room only on the far left.
  ClearRoomFor(EEventInGame::ResourceBountyHunt, 10, "[[5, 0, 60]]");
  EXPECT_LT(FigureX(), -25);
}

TEST_F(StageEventTest, NoFigureComesIfTheLastEnemyHadNoGroundBelowHim) {
  ClearRoomFor(EEventInGame::Devil);
  // Moves the recorded place of death to where no floor exists. The request then yields no figure
  // at all.
  units->LastPositionEnemyKilled = {500, 5, 0};
  EXPECT_FALSE(Await(events->CreateEventStage({.roomType = RoomType::A, .roomDifficult = RoomDifficulty::Easy})));
}

TEST_F(StageEventTest, ABuffWheelHealsByAShareOfTheMaximum) {
  // With a single entry left, the prize is certain.
  table.BuffHuntConfig[0].Config.resize(1);
  hero->vitals->SetHealth(10);
  ClearRoomFor(EEventInGame::BuffBountyHunt);
  Touch<PopupLuckyWheelData>().OnClosed();
  // The share is taken of the maximum and not of the missing health.
  EXPECT_FLOAT_EQ(hero->vitals->Health, 10 + 0.15f * hero->vitals->GetHealthMax());
}

TEST_F(StageEventTest, ABrokenWheelLeavesWithoutAReward) {
  ExpectError("BuffBountyHuntGameEventStage");
  // Not a number, so the wheel cannot be built. The error is logged, and the exit opens as if the
  // visit were over.
  table.BuffHuntConfig[0].Config[0].data = "lots";
  ClearRoomFor(EEventInGame::BuffBountyHunt);
  MoveTo(hero, FigureX());
  Run(0.5);
  EXPECT_TRUE(IsExitOpen());
}

TEST_F(StageEventTest, TheRoomGoesOnWhenNoFigureComes) {
  Player().CampaignRoammingData->runCount = 1;
  ClearRoomFor(EEventInGame::Devil);
  EXPECT_TRUE(IsExitOpen());

  ExpectError("Nobody");
  // Here the event is chosen but its figure cannot be loaded, which must not hold the exit shut
  // either.
  table.EventConfigs[1].path = "Nobody";
  ClearRoomFor(EEventInGame::Valkyrie);
  EXPECT_TRUE(IsExitOpen());
}

TEST_F(StageEventTest, BlessingsStackByIdAndRarity) {
  table.ValkyrieEventConfig[0].boonCount = 99;
  table.ValkyriteRateConfig = {{ItemRarity::Epic, 1}};
  ClearRoomFor(EEventInGame::Valkyrie);
  const auto offer = Touch<PopupValkyrieDataSource>();
  // The 99 requested are limited to the seven that exist.
  EXPECT_EQ(offer.boons.size(), 7u);
  offer.onPick(table.ValkyrieBoon[2], offer.rarity);
  Run(1);
  EXPECT_TRUE(IsExitOpen());
  // A second pick of the same blessing and rarity raises the stack to 2. The hero still carries
  // one passive for it, not two.
  Await(valkyries->PickValkyrie(table.ValkyrieBoon[2], ItemRarity::Epic, hero));
  ASSERT_EQ(valkyries->GetCurrentValkyries().size(), 1u);
  EXPECT_EQ(valkyries->GetCurrentValkyries()[0].stack, 2);
  EXPECT_EQ(hero->HandlerPassive().GetPassives<BaseValkyrie>().size(), 1u);
}

TEST_F(StageEventTest, ValhalaIsOfferedOnceAndStillWritesToItsRecordAfterAResume) {
  table.ValkyriteRateConfig = {{ItemRarity::Legendary, 1}};
  const auto valhala = Await(valkyries->PickValkyrie(table.ValkyrieBoon[6], ItemRarity::Epic, hero));
  ItemRarity rarity{};
  // One that is already owned drops out, which leaves six of seven, even though it was picked at
  // another rarity than the one rolled.
  EXPECT_EQ(valkyries->Roll(99, rarity).size(), 6u);
  // Replaces the records as a resume does. The blessing created before must now write to the new
  // record, not to the discarded one.
  valkyries->SetRuntimes({{ItemRarity::Epic, 6, 1, ""}});
  valhala->OverwriteData("-1;");
  EXPECT_EQ(valkyries->GetValkyrieRuntimes().at(0).param, "-1;");
}

}  // namespace
