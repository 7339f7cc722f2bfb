/*
 * Checks that every world before the last in the campaign table has its map skin, card sprite and
 * music row, and that every dungeon has its music. The world's number is the key throughout, so a
 * world added to the table needs all three.
 */
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/modes/dungeon_table.h"
#include "map/feedback/battle_music.h"
#include "meta/worlds/world_rules.h"
#include "platform/animation/rig.h"
#include "platform/assets/asset_check.h"

// What is looked up by a world's number only once a player has come that far.
ASSET_CHECK(Worlds) {
  const auto rig = Assets::Load<Rig>("rigs/world_map");
  const auto music = Assets::Load<BattleBackgroundSfxConfigs>("BattleBackgroundSfx");
  const int cards = static_cast<int>(Assets::LoadJson("UISelectMapItem")["UISelectMapItem"]["spritesBg"].Size());
  // The table's last world is left out: of 4 worlds, 0 to 2 are checked.
  const int comingSoon = ConfigUtils::GetDatabase<CampaignScriptableObject>()->WorldCount() - 1;
  for (int world = 0; world < comingSoon; ++world) {
    const auto require = [&](bool exists, std::string_view what) {
      if (!exists) check.Fail(fmt::format("world {} lacks {}", world, what));
    };
    require(rig->FindSkin(Worlds::SkinOf(world)), "its skin in rigs/world_map");
    // Sprites are indexed by world, so 3 of them serve worlds 0 to 2.
    require(world < cards, "its card in the template UISelectMapItem");
    require(std::ranges::count(music->items, world, &BattleBackgroundSfxItem::worldId) > 0,
            "its row in BattleBackgroundSfx");
  }

  const auto dungeonMusic = Assets::Load<BattleBackgroundSfxConfigs>("DungeonBackgroundSfx");
  for (const WorldCampaignData& dungeon : ConfigUtils::GetDatabase<DungeonScriptableObject>()->dungeonDatas) {
    // Dungeons are matched by their own worldId, not by their place in the table.
    if (std::ranges::count(dungeonMusic->items, dungeon.worldId, &BattleBackgroundSfxItem::worldId) == 0)
      check.Fail(fmt::format("dungeon {} lacks its row in DungeonBackgroundSfx", dungeon.worldId));
  }
}
