/*
 * Plays each world from 0 to 11 to its end with the autoplaying bot, one test run per world. The
 * campaign table is stretched before the battle is chosen, so that every map of the world has a
 * slot. Then a script starts the battle, the hero's health is locked, and the bot has to reach the
 * victory popup.
 */
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "platform/scene/scenes.h"
#include "support/app_test.h"

namespace {

constexpr int kLastWorld = 11;

/// The bot fails a run if anybody leaves a room.
class CampaignRoomsTest : public AppTest, public testing::WithParamInterface<int> {
 protected:
  /// The road gets a slot more for each map that a run would otherwise leave out.
  static void PlayEveryMap(int worldId) {
    auto& campaign = *ConfigUtils::GetDatabase<CampaignScriptableObject>();
    auto& slots = std::ranges::find(campaign.campaignDatas, worldId, &WorldCampaignData::worldId)->rooms;
    // Working on a copy lets each slot answer for one map: with two maps of the same type and
    // difficulty but one slot, the second gets an extra.
    std::vector<CampaignData> open = slots;
    for (const RoomConfigData& map : campaign.GetWorldRoomConfigData(worldId)->rooms) {
      const auto slot = std::ranges::find_if(open, [&](const CampaignData& candidate) {
        return candidate.roomType == map.roomType && candidate.roomDifficulty == map.roomDifficulty;
      });
      if (slot != open.end()) {
        open.erase(slot);
        continue;
      }
      CampaignData extra = slots.front();
      extra.roomType = map.roomType;
      extra.roomDifficulty = map.roomDifficulty;
      // Inserting before the last slot keeps that one at the end of the road.
      slots.insert(slots.end() - 1, extra);
    }
  }
};

TEST_P(CampaignRoomsTest, AHeroWhoCannotDieFinishesEveryRoomByKeysAlone) {
  BootToMenu();
  PlayEveryMap(GetParam());
  const int toughness =
      ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetCampaignData(GetParam(), 0).enemyHpIncreaseRate;
  Play(fmt::format("wait 2 \n choose 0 {} \n tap BattleButton \n wait-for Pause \n strength {} 1000", GetParam(),
                   200 + toughness));
  Scenes::FindComponent<UnitManager>()->hero->vitals->IsLockHealth = true;
  Play("autoplay 1200 until PopupVictory");
  Play(GetParam() == kLastWorld ? "expect Title Dawn" : "expect Title Victory");
}

INSTANTIATE_TEST_SUITE_P(Worlds, CampaignRoomsTest, testing::Range(0, kLastWorld + 1));

}  // namespace
