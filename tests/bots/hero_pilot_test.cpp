/*
 * Lets the bot play on from WitchlightFen_B2 and requires at least three OnRoomStarted messages,
 * counted once the first room is up.
 */
#include "domain/messages/battle_messages.h"
#include "platform/core/bus.h"
#include "support/app_test.h"

namespace {

using HeroPilotTest = AppTest;

TEST_F(HeroPilotTest, TheBotFightsOnALedgeRightAboveATrap) {
  BootToMenu();
  Play("choose 0 9 \n play-room WitchlightFen_B2 9 \n wait-for Pause \n strength 2800 1000000");
  int rooms = 0;
  const Subscription counting = Bus::Subscribe<OnRoomStarted>([&] { ++rooms; });
  Play("autoplay 100");
  EXPECT_GE(rooms, 3);
}

}  // namespace
