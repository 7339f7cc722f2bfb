#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_manager.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "domain/messages/battle_messages.h"
#include "domain/records/currency_record.h"
#include "domain/records/event_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/tower_record.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "map/rooms/base_map_configuration.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/scene/scenes.h"
#include "support/app_test.h"
#include "ui/battle/current_battle.h"

namespace {

/// Real runs of the modes, with the real windows and the local back end.
class GameModesTest : public AppTest {
 protected:
  void StartMode(const std::string& mode) {
    BootToMenu();
    Play("play-mode " + mode + "\n wait-for Pause \n wait 1");
  }

  static BaseBattleGameController& Fight() { return *CurrentBattle::Manager()->Controller(); }
  static Hero& TheHero() { return *CurrentBattle::GetHero(); }
  static UnitManager& Units() { return *Scenes::FindComponent<UnitManager>(); }
  void KillHero() {
    TheHero().vitals->IsLockHealth = false;
    TheHero().vitals->Health = 0;
    TheHero().vitals->Die({});
  }
};

}  // namespace
