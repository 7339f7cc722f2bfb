/*
 * Drops an idle hero on every ledge of a world's survival map and demands that he loses health
 * there within 28 seconds. The ledges are read from the map's room plan, and each one gets a fresh
 * battle, so damage taken on one cannot count for the next.
 */
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "map/rooms/room_plan.h"
#include "movement/body/character_actor.h"
#include "platform/assets/assets.h"
#include "platform/scene/scenes.h"
#include "support/app_test.h"

namespace {

/// The worlds that end in a survival room. It pays by the minute, so standing still must not.
class FinaleLedgesTest : public AppTest, public testing::WithParamInterface<int> {};

TEST_P(FinaleLedgesTest, AnIdleHeroIsHurtOnEachBeforeHisFirstBoon) {
  constexpr int kSecondsUntilBoon = 28;
  BootToMenu(&AppTest::OpenEveryFeature);
  const auto& rooms = ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetWorldRoomConfigData(GetParam())->rooms;
  // The finale is the first survival room in the world's list; its plan is loaded by its
  // worldName.
  const auto finale = std::ranges::find(rooms, RoomType::Survival, &RoomConfigData::roomType);
  ASSERT_NE(finale, rooms.end());
  const auto plan = FromJson<RoomPlan>(Assets::LoadJson(finale->worldName)["room"], JsonStyle::Asset);
  for (const RoomPlan::Strip& ledge : plan.ledges) {
    Play("wait 2 \n go-home \n wait 2 \n go-home");
    Play(fmt::format("choose 0 {} \n tap BattleButton \n wait-for Pause \n strength 10 5000", GetParam()));
    for (int room = 0; room < 20; ++room) Play("next-room");
    const Ref<Hero> hero = Scenes::FindComponent<UnitManager>()->hero;
    hero->characterActor->Teleport(Vec3(ledge.x, ledge.y, 0));
    // Read after the teleport, so that only a loss on this ledge satisfies the strict comparison
    // below.
    const float health = hero->vitals->GetHealth();
    EXPECT_TRUE(RunUntil([&] { return hero->vitals->GetHealth() < health; }, kSecondsUntilBoon))
        << ledge.x << ", " << ledge.y;
    Play("go-home");
  }
}

INSTANTIATE_TEST_SUITE_P(Worlds, FinaleLedgesTest, testing::Values(2, 6, 8, 10));

}  // namespace
