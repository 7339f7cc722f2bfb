/*
 * Plays real rooms under chosen map modifiers and checks what they do to the hero and the enemies,
 * and that the next room starts without them. Each test names its modifiers through
 * `EnterRoomUnder`, which waits for an enemy before anything is read. The hazard tests then use
 * `IsHitByHazard`, which asks for the place anew at each step, since a warning or a bomb may
 * appear late or vanish.
 */
#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/passives/gameplay_passive.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/map_modifiers/map_modifier_table.h"
#include "domain/messages/battle_messages.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"
#include "platform/draw/darkness_mask.h"
#include "platform/scene/scenes.h"
#include "support/app_test.h"
#include "ui/battle/current_battle.h"

namespace {

/// Map modifiers in a real run, laid by the rooms' own setup.
class ModifiedRunTest : public AppTest {
 protected:
  ModifiedRunTest() {
    Start(StartGame, {.scene = "QuickModifiers"});
    Play("wait-for Pause \n wait 1");
  }

  /// Ends when the room's first enemy has had time to take them.
  void EnterRoomUnder(const std::string& mods) {
    // `mods` is a list of pairs, a team and a modifier's id: "0 health_up" is for the hero's team,
    // and 1 stands for the enemies. An empty text gives a room without modifiers.
    Play("map-mods " + mods + "\n next-room");
    ASSERT_TRUE(playtest->RunUntil([] { return !Units().enemiesLife.empty(); }, 5));
    Play("wait 0.3");
  }

  static BaseBattleGameController& Controller() { return *CurrentBattle::Manager()->Controller(); }
  static UnitManager& Units() { return *Controller().unitManager; }
  static Hero& TheHero() { return *CurrentBattle::GetHero(); }
  static BaseEnemy& Enemy() { return *Units().enemiesLife.at(0); }
  static size_t ModifiersOn(const Character& actor) {
    return actor.HandlerPassive().GetPassives<BaseGameplayPassive>().size();
  }

  /// Holds the hero at `place()`, and the enemies away from him, until a hazard of this element hits him.
  bool IsHitByHazard(DamageType element, const std::function<std::optional<Vec3>()>& place) {
    // Shared and captured by value, because the subscription is not ended here and may still be
    // called after this method has returned.
    const auto isHit = std::make_shared<bool>(false);
    // A hit without a source comes from the room and not from an enemy. Hits of another element or
    // without damage do not count.
    TheHero().vitals->OnTakeDamaged.Subscribe(
        [isHit, element](const Damage& hit) { *isHit |= !hit.Source && hit.Element == element && hit.Value > 0; });
    return playtest->RunUntil([&] {
      for (const Ref<BaseEnemy>& enemy : Units().enemiesLife) {
        // Repeated at every step, since enemies walk back. A bomb is left where it is, because it
        // is the hazard itself.
        if (enemy->enemyType != EnemyType::Bomb) enemy->characterActor->Teleport({30, 25, 0});
      }
      // Without a place the hero stays where he was put last.
      if (const auto at = place()) Controller().SetPositonHero(*at);
      return *isHit;
    });
  }
};

TEST_F(ModifiedRunTest, EveryBehaviourReachesBothTeamsInEachRoomAndEndsWithIt) {
  const auto& behaviours = ConfigUtils::GetDatabase<MapModifierScriptableObject>()->ModBuff;
  std::string all;
  for (const MapBuffModConfig& mod : behaviours) all += fmt::format(" 0 {0} 1 {0}", mod.id);
  // A room without modifiers comes first, to take the hero's usual size for the comparisons below.
  EnterRoomUnder("");
  const Vec2 size = TheHero().characterActor->DefaultBodySize();

  // The second time the pools are warm, and hand everything out at once.
  for (int room = 0; room < 2; ++room) {
    EnterRoomUnder(all);
    // Exactly one of each, in the second room too: those of the room before must be gone when the
    // new ones are laid.
    EXPECT_EQ(ModifiersOn(TheHero()), behaviours.size());
    EXPECT_EQ(ModifiersOn(Enemy()), behaviours.size());
    EXPECT_EQ(TheHero().characterActor->DefaultBodySize(), size * 1.5f);
    EXPECT_TRUE(TheHero().vitals->IsLockHealth);
    EXPECT_GT(Enemy().vitals->VirtualHealth, 0);
    EXPECT_TRUE(Scenes::FindComponent<DarknessMask>());
  }

  EnterRoomUnder("");
  EXPECT_EQ(ModifiersOn(TheHero()), 0u);
  EXPECT_EQ(ModifiersOn(Enemy()), 0u);
  EXPECT_EQ(TheHero().characterActor->DefaultBodySize(), size);
  EXPECT_FALSE(TheHero().vitals->IsLockHealth);
  EXPECT_FALSE(Scenes::FindComponent<DarknessMask>());
}

TEST_F(ModifiedRunTest, MoreHealthThatIsLaidAfreshInEachRoomDoesNotHeal) {
  EnterRoomUnder("0 health_up");
  AgentVitals& vitals = *TheHero().vitals;
  const float most = vitals.GetHealthMax();
  vitals.SetHealth(100);
  float atStart = 0;
  // Takes the health at the very start of the room, before the waits in `EnterRoomUnder` can
  // change it. Starting from 0, the check also fails if the message never comes.
  Bus::Subscribe<OnRoomStarted>([&] { atStart = vitals.Health; });
  EnterRoomUnder("0 health_up");
  EXPECT_EQ(atStart, 100);
  // The bonus must not pile up either: the maximum is that of the first room.
  EXPECT_EQ(vitals.GetHealthMax(), most);
}

TEST_F(ModifiedRunTest, ThunderStrikesWhereItWarned) {
  EnterRoomUnder("0 thunder");
  // The hero follows the warning while it exists and then stays on its last spot, so the lightning
  // must strike there to hit him.
  EXPECT_TRUE(IsHitByHazard(DamageType::Lightning, []() -> std::optional<Vec3> {
    const Ref<SceneObject> warning = Scenes::FindObject("ThunderWarning");
    return warning ? std::optional(warning->GetTransform().Position()) : std::nullopt;
  }));
}

TEST_F(ModifiedRunTest, ABombIsNoKillAndDoesNotOutliveItsRoom) {
  const auto bomb = []() -> std::optional<Vec3> {
    const auto found = std::ranges::find(Units().enemiesLife, EnemyType::Bomb, &BaseEnemy::enemyType);
    return found == Units().enemiesLife.end() ? std::nullopt : std::optional((*found)->GetTransform().Position());
  };
  EnterRoomUnder("0 clock_bomb");
  ASSERT_TRUE(IsHitByHazard(DamageType::Kinetic, bomb));
  // The bomb is listed among the enemies, yet going off must not count as a kill.
  EXPECT_EQ(Controller().ShareValue()->GetShared<int>(SharedValueKey::KillAnyEnemy), 0);

  // Keeps the hero's health from running out while the test waits for another bomb.
  TheHero().vitals->IsLockHealth = true;
  ASSERT_TRUE(playtest->RunUntil([&] { return bomb().has_value(); }));
  EnterRoomUnder("");
  EXPECT_FALSE(bomb());
  // The bomb has to leave both lists of the manager, not just the one searched above.
  EXPECT_EQ(Units().GetEnemies().size(), Units().enemiesLife.size());
}

}  // namespace
