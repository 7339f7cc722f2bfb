/*
 * Checks how the GameSetup instance starts, follows the campaign table and survives a change of
 * scene, and how it reads the version and shares font materials. Its state settles over frames, so
 * the tests step the engine before they look.
 */
#include "config/setup/game_setup.h"

#include "config/campaign/campaign_table.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/instantiate.h"
#include "platform/device/device.h"
#include "platform/draw/fonts.h"
#include "support/config_test.h"

namespace {

using GameSetupTest = EngineTest;

TEST_F(GameSetupTest, StartsThePlayersBuildAndCountsTheWorldsOnceTheyLoad) {
  Instantiate("GameSetup");
  const Ref<GameSetup> setup = GameSetup::Instance();
  // The tester state holds until the first frames have run, and is gone after the three steps
  // below.
  EXPECT_TRUE(setup->IsTester());
  Step(3);
  EXPECT_FALSE(setup->IsTest);
  EXPECT_FALSE(setup->IsTester());
  EXPECT_EQ(Device::TargetFrameRate(), 60);
  EXPECT_EQ(setup->WorldTotal, 10);

  ConfigUtils::Store(
      MakeTable<CampaignScriptableObject>(R"({"campaignDatas": [[-1], [0], [1], [2], [3], [4], [5], [6], [7]]})"));
  Step(2);
  // The rows run from -1 to 7. Row -1 does not count, which leaves 8 worlds with 7 as the highest.
  EXPECT_EQ(setup->WorldTotal, 8);
  EXPECT_EQ(setup->WorldUnlock, 7);

  Global<AssetStore>().Add("scenes/Elsewhere.json", "{}");
  Scenes::LoadNow("Elsewhere");
  Step();
  EXPECT_EQ(GameSetup::Instance()->ListHeroActive.size(), 10);
}

TEST_F(GameSetupTest, AnUnreadableVersionIsTheHighest) {
  // Blanks around the number are ignored, and text that is no number gives 999999. The restart
  // makes each text meet a new instance.
  for (const auto& [text, code] : {std::pair(" 42\n", 42), std::pair("beta", 999999)}) {
    Restart();
    Global<AssetStore>().Add("Version_Android.json", text);
    EXPECT_EQ(GameSetup::Instance()->GameVersionCode, code);
  }
}

TEST_F(GameSetupTest, KeepsOneMaterialForEachFont) {
  const auto material = std::make_shared<Material>();
  material->grey = true;
  const Font first({}, 1), second({}, 1);
  const auto copy = GameSetup::Instance()->GetMaterial(material, first);
  EXPECT_TRUE(copy->grey);
  // The same source and font must give the same object again, not an equal copy.
  EXPECT_EQ(GameSetup::Instance()->GetMaterial(material, first), copy);
  EXPECT_EQ(GameSetup::Instance()->GetMaterial(material, second)->font, &second);
}

}  // namespace
