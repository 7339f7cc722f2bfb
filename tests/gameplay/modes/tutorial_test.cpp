/*
 * Plays the tutorial up to the point where it turns into a campaign run, and checks what happens
 * if the hero dies on the way. The tutorial has five rooms: four are played through, and the fifth
 * counts as room 0 of world 0, so its exit leads to room 1. Hero and experience have to survive
 * the change of controller in between.
 */
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/tables/tutorial_table.h"
#include "domain/records/tutorial_record.h"
#include "gameplay/modes/tutorial/tutorial_tracking.h"
#include "gameplay/run_test.h"
#include "map/objects/gate.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"

namespace {

using TutorialTest = RunTest;

TEST_F(TutorialTest, ItsLastRoomBecomesTheFirstOfACampaignRun) {
  Player().TutorialData->Append(ConfigUtils::GetDatabase<TutorialContainer>()->config);
  std::vector<EventTrackingTutorial> steps;
  Bus::Subscribe<TrackingMessage>([&](const TrackingMessage& step) { steps.push_back(step.evt); });
  Start(GameMode::Tutorial, -1);
  // Held from the start, so that it can be compared with the new controller's hero after the
  // change.
  const Ref<Hero> hero = TheHero();
  // Crosses the same stretch there and back. The step must be reported the first time and not
  // again.
  for (const float x : {-32.0f, -20.0f, -32.0f}) {
    Controller().SetPositonHero({x, 0, 0});
    Step(3);
  }
  EXPECT_EQ(steps, std::vector{EventTrackingTutorial::room_W0_A1_run});

  PlayRooms(4);
  int learnt = 0;
  hero->vitals->OnLearned.Subscribe([&](int exp) { learnt += exp; });
  ClearRoom();
  Run(2);
  PickBoons();
  EXPECT_GT(learnt, 0) << "the room's experience outlasts its controller";
  EXPECT_TRUE(Player().TutorialData->IsCompleted(TutorialKeys::controller_tut));
  EXPECT_FALSE(windows->IsOpeningAModal());

  TakeExit();
  EXPECT_EQ(std::tuple(run->gameMode, run->WorldId, run->RoomId), std::tuple(GameMode::Campaign, 0, 1));
  EXPECT_EQ(Controller().hero, hero);
  // The run arrives with its reroll used and without a revival, so the first death leads straight
  // to the defeat.
  EXPECT_EQ(run->RerollBoonCount, 1);
  KillHero();
  Settle();
  EXPECT_TRUE(IsOpen("PopupDefeat"));
}

TEST_F(TutorialTest, AHeroWhoStandsInItsLastExitGoesThroughAsItOpens) {
  Player().TutorialData->Append(ConfigUtils::GetDatabase<TutorialContainer>()->config);
  Start(GameMode::Tutorial, -1);
  PlayRooms(4);
  const Vec3 exit = Controller().CurrentMap()->TeleportNextMap->GetTransform().Position();
  const Ref<CharacterActor> body = TheHero().characterActor;
  ClearRoom();
  // He is on the exit before it opens, so no step into it follows that could trigger it.
  body->Teleport(exit);
  // One long frame and then very short ones: the passage must not depend on even frame times.
  engine->Frame(0.1);  // The save was written in it.
  frameSeconds = 1.0 / 240;
  Run(3);
  EXPECT_EQ(std::tuple(run->gameMode, run->WorldId, run->RoomId), std::tuple(GameMode::Campaign, 0, 1));
}

TEST_F(TutorialTest, ADeathOnlyOffersToStartAgain) {
  Start(GameMode::Tutorial, -1);
  KillHero();
  Run(2);
  EXPECT_TRUE(IsOpen("PopupDefeatTutorial"));
  // The popup must be the single open window, with no revive offer beneath it.
  EXPECT_EQ(windows->GetModelOpening(), 1);
  EXPECT_TRUE(Controller().rewardsConverted.empty());
}

}  // namespace
