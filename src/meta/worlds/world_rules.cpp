/*
 * Answers questions about worlds from the setup, the campaign table and the player's record.
 * Definition and Goal turn a missing entry into an exception, so callers get a reference and need
 * no null test.
 */
#include "meta/worlds/world_rules.h"

#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"

namespace Worlds {

// A count, so the playable ids end one below it. The player's own WorldUnlock is instead the
// number of the furthest world.
int Playable() { return GameSetup::Instance()->WorldUnlock; }

CampaignRoammingData& Progress() { return *PlayerData::Manager().CampaignRoammingData; }

const WorldCampaignData& Definition(int worldId) {
  const WorldCampaignData* world = ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetCampaignDataById(worldId);
  if (!world) throw std::out_of_range(Format("The campaign has no world {0}", worldId));
  return *world;
}

const WorldIndexRewardConfig& Goal(int worldId, int index) {
  const WorldRewardConfig* goals = ConfigUtils::GetDatabase<CampaignScriptableObject>()->GetWorldRewardConfig(worldId);
  if (!goals) throw std::out_of_range(Format("World {0} has no goals", worldId));
  return goals->rewards.at(index);
}

float ChestProgress(int roomsCleared, int rooms) {
  // Whole division: of 10 rooms the first 3 fill nothing, 5 cleared give 2/7 and all 10 give 7/7.
  // The test for no rooms prevents 0/0.
  const int third = rooms / 3;
  if (roomsCleared < third || rooms <= 0) return 0;
  return static_cast<float>(roomsCleared - third) / static_cast<float>(rooms - third);
}

std::string SkinOf(int worldId) { return Format("world_{0}", worldId); }

void Tint(Image& image, Color color) { image.color = color.WithAlpha(image.color.a); }

}  // namespace Worlds
