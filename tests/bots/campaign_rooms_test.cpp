#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "platform/scene/scenes.h"
#include "support/app_test.h"

namespace {

constexpr int kLastWorld = 11;

/// A run plays every room of its world once, and the bot fails it if anybody leaves one.
class CampaignRoomsTest : public AppTest, public testing::WithParamInterface<int> {};

TEST_P(CampaignRoomsTest, AHeroWhoCannotDieFinishesEveryRoomByKeysAlone) {
  BootToMenu();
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
