/*
 * Wires the battle buttons of the cheat panel: hero, enemies, rooms and arena. The wiring is done
 * once for the panel, but the handlers look up the running battle at the moment of the press, so
 * the panel can be built with no battle going on. Small helpers guard the press and do nothing
 * when the kind of battle they need is absent. Some cheats act on the live battle, while others
 * write to the test settings in GameSetup or to the player's save.
 */
#include "app/cheats/boon_names.h"
#include "app/cheats/cheat_pages.h"
#include "app/cheats/popup_debug_attribute_cheat_sheet.h"
#include "app/cheats/ui_cheat.h"
#include "arena/battle/arena_battle_manager.h"
#include "arena/battle/arena_round_states.h"
#include "arena/duel/arena_battle_configuration.h"
#include "combat/actors/hero.h"
#include "combat/boons/boon_ids.h"
#include "combat/heroes/hero_controller.h"
#include "combat/units/unit_manager.h"
#include "config/attributes/preset_factories.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_ingame_table.h"
#include "config/setup/game_setup.h"
#include "domain/messages/boon_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/generic_utils.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "map/rooms/base_map_configuration.h"
#include "meta/game_data/game_data.h"
#include "platform/core/bus.h"
#include "platform/text/number_text.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "ui/battle/current_battle.h"

namespace {

constexpr int kMuchHealth = 1'000'000;
constexpr float kMuchAttack = 9999;

/// Outside a battle the button does nothing.
template <class Action>
void OnPressInBattle(UICheat& panel, std::string_view button, Action action) {
  panel.OnPress(button, [&panel, action] {
    // The manager is fetched anew on each press, since a battle may have begun or ended since the
    // last one. The hero is checked separately because a manager can exist without one.
    if (const Ref<UnitManager> units = panel.Manager(); units && units->hero) action(*units);
  });
}

/// Only in a mode that plays rooms.
template <class Action>
void OnPressInRoom(UICheat& panel, std::string_view button, Action action) {
  panel.OnPress(button, [&panel, action] {
    const Ref<BattleManager> battle = panel.battleManager();
    // With no battle, or with a mode that has no such controller, the pointer is null and the
    // press is ignored.
    if (const auto controller = battle ? battle->Controller() : nullptr) action(*controller);
  });
}

ModifierPresetPtr MakeAttackPreset() {
  return Utils::CreateAttributeModifierPreset(AttributeType::Attack, kMuchAttack, MathOperation::Add,
                                              TimeOperation::SemiPermanent);
}

// Grants the experience listed at the index of the current level. With 20 entries, a hero at level
// 19 gets the last entry's amount, and at level 20 nothing happens, which keeps the index in
// range.
void AddHeroLevel(const UnitManager& units) {
  const auto& levels = ConfigUtils::GetDatabase<HeroIngameScriptableObject>()->RequireLevelHero;
  const int level = units.hero->attributes->GetLevel();
  if (level < std::ssize(levels)) units.hero->vitals->Learn(levels[level].expRequire);
}

// The boon is announced as one that the player picked, so it takes the same path through the
// message's listeners as a real choice. Nothing waits for them to finish.
void GiveBoon(int boon) {
  Bus::PublishAsync(BoonSelected{boon, /*IsLevelUp=*/true, BoonIncomeSource::UserSelected}).Forget();
}

void SetActiveBoon(const UICheat& panel) {
  GiveBoon(ConvertBoonIds(panel.Chosen("dropdownBoon")));
  // The message goes out even without a battle, but the health refresh needs a living manager and
  // hero.
  if (const Ref<UnitManager> units = panel.Manager(); units && units->hero) units->hero->vitals->OnHealthChanged();
}

void ShowStats(UICheat& panel) {
  const Ref<Hero> hero = CurrentBattle::GetHero();
  // In a battle these are the fighting hero's own attributes, with whatever the run has added;
  // elsewhere they come from the hero controller of the game data.
  const Ref<AgentAttributes> stats =
      hero ? hero->attributes : GameData::Instance()->heroController->GetHeroAttributes();
  panel.OpenWindow("PopupAttributeCheatSheet", {WrapCheatSheetAttribute{stats}});
}

void AddHeroCheats(UICheat& panel) {
  OnPressInBattle(panel, "buttonHeroOnHit", [](UnitManager& units) { units.hero->vitals->SetHealth(1); });
  OnPressInBattle(panel, "buttonHeroAddHealth",
                  [](UnitManager& units) { units.hero->vitals->CheatHealth(kMuchHealth); });
  OnPressInBattle(panel, "buttonHeroAddLevel", AddHeroLevel);

  panel.SetOptions("dropdownBoon", GetBoonIds());
  // This only stores the chosen boon as the test boon in GameSetup. The button below gives the
  // boon at once.
  panel.OnPress("buttonSetBoon",
                [&panel] { GameSetup::Instance()->BoonIdTest = ConvertBoonIds(panel.Chosen("dropdownBoon")); });
  panel.OnPress("buttonSetActiveBoon", [&panel] { SetActiveBoon(panel); });
  // A new preset is made on each press here, whereas the auto attack button below makes one when
  // the panel is wired and attaches that same one every time.
  OnPressInBattle(panel, "buttonAddDamage",
                  [](UnitManager& units) { units.hero->attributes->AttachModifier(MakeAttackPreset(), true); });
  OnPressInBattle(panel, "buttonAutoAttack", [addDamage = MakeAttackPreset()](UnitManager& units) {
    GiveBoon(BoonIds::_60ShockingThunder);
    units.hero->attributes->AttachModifier(addDamage, true);
    units.hero->vitals->OnHealthChanged();
  });
  panel.OnPress("buttonFullStat", [&panel] { ShowStats(panel); });
}

void AddEnemyCheats(UICheat& panel) {
  OnPressInBattle(panel, "buttonSpawnEnemy", [&panel](UnitManager& units) {
    if (!panel.battleManager()) return;  // The arena has no team for enemies to join.
    const Vec3 besideHero = units.hero->GetTransform().Position() + Vec3(1, 0, 0);
    units.SpawnEnemy(panel.Typed("InputFieldEnemy", "1000"), besideHero, /*showFx=*/true).Forget();
  });
  OnPressInBattle(panel, "buttonEnemyOnHit", [](UnitManager& units) {
    for (const Ref<IAgent>& enemy : units.GetEnemies()) enemy->Vitals()->SetHealth(1);
  });
  OnPressInBattle(panel, "buttonEnemyAddHealth", [](UnitManager& units) {
    for (const Ref<IAgent>& enemy : units.GetEnemies()) enemy->Vitals()->CheatHealth(kMuchHealth);
  });
  OnPressInBattle(panel, "ClearWaveBtn", [](UnitManager& units) { units.KillAllEnemy(); });

  const Ref<Toggle> showInfo = panel.Find<Toggle>("toggleEnemyShowInfo");
  // The toggle is reset before the subscription, so this reset does not reach the handler, and the
  // setting keeps its value until someone uses the toggle.
  showInfo->SetOn(false);
  showInfo->onValueChanged.Subscribe(&panel, [](bool on) { GameSetup::Instance()->CanShowInfoCharacter = on; });
}

void AddRoomCheats(UICheat& panel) {
  OnPressInRoom(panel, "buttonNextMap", [](BaseBattleGameController& battle) {
    battle.CurrentMap()->CheatNextMap();
    battle.NextLevel().Forget();
  });
  OnPressInRoom(panel, "buttonLog", [](BaseBattleGameController& battle) { battle.CurrentMap()->CheatLogEnemy(); });
  OnPressInRoom(panel, "buttonWin", [](BaseBattleGameController& battle) { battle.CurrentMap()->CheatVictory(); });
  OnPressInRoom(panel, "buttonWinCampaign", [](BaseBattleGameController& battle) { battle.CheatVictoryCampagin(); });
  // Defeat needs just a current game controller and not one that plays rooms, so it does not go
  // through OnPressInRoom.
  panel.OnPress("buttonDefeat", [&panel] {
    const Ref<BattleManager> battle = panel.battleManager();
    if (battle && battle->CurrentGameController) battle->CurrentGameController->OnDefeat().Forget();
  });

  // The name takes effect as it is typed. Any text turns the test map on, and clearing the field
  // turns it off again.
  panel.Find<TextInput>("InputFieldMapRoomName")->onValueChanged.Subscribe(&panel, [](const std::string& name) {
    GameSetup::Instance()->nameMapTest = name;
    GameSetup::Instance()->IsMapTest = !name.empty();
  });
  panel.OnPress("buttonAddRoom", [&panel] {
    const auto rooms = TryParse<int>(panel.Typed("InputFieldMapRoomPlus", "0"));
    const Ref<BattleData> run = CurrentBattle::Data();
    // The number is added to the current room: 5 typed in room 3 leads to room 8. Text that is no
    // number, or a press outside a run, changes nothing.
    if (rooms && run) run->SetRoomData(run->RoomId + *rooms, RoomDifficulty::Easy, RoomType::A);
  });
  panel.OnPress("buttonUnlockRoomWorld", [&panel] {
    const auto world = TryParse<int>(panel.Typed("InputFieldWorldId", "0"));
    // The same field as for adding rooms, but here its number is the room itself and not a step
    // from the current one.
    const auto room = TryParse<int>(panel.Typed("InputFieldMapRoomPlus", "0"));
    // Both numbers must be readable before the save is touched, so a typing error cannot change
    // one without the other.
    if (!world || !room) return;
    PlayerData::Manager().CampaignRoammingData.Update([&](CampaignRoammingData& campaign) {
      campaign.WorldUnlock = *world;
      campaign.roomId = *room;
    });
    // Published after the update, so that a menu which redraws itself reads the new world and
    // room.
    Bus::Publish(OnRefreshMainMenu{});
  });
}

/// Only while two heroes fight in the arena.
template <class Action>
void OnPressInArena(UICheat& panel, std::string_view button, Action action) {
  panel.OnPress(button, [action] {
    const Ref<Scope> scope = Global<BattleScope>().scope;
    // The battle scope may be missing, or may belong to a battle without an arena configuration;
    // either way the result is null and the press does nothing.
    const auto battle = scope ? scope->TryResolve<ArenaBattleConfiguration>() : nullptr;
    if (battle && battle->PlayerActor) action(battle);
  });
}

// Writes the state of a decided match and jumps straight to the result. The fields are set first
// because the result state is handed this same battle. The loser keeps the rounds already won: a
// win pressed at 0 to 1 ends as 2 to 1.
void EndArenaBattle(Ref<ArenaBattleConfiguration> battle, bool hasWon) {
  battle->IsPlayerWinner = hasWon;
  battle->CurrentRound = 2;
  (hasWon ? battle->PlayerRoundWins : battle->OpponentRoundWins) = 2;
  Utils::InjectObject<ArenaGameStateMachine>()
      ->Run(ArenaBattleResultState::Enter<ArenaBattleResultState>(battle))
      .Forget();
}

void AddArenaCheats(UICheat& panel) {
  using Battle = const Ref<ArenaBattleConfiguration>&;
  OnPressInArena(panel, "btnMaxMyHp", [](Battle battle) { battle->PlayerActor->vitals->CheatHealth(kMuchHealth); });
  OnPressInArena(panel, "btnMaxOppHp", [](Battle battle) { battle->OpponentActor->vitals->CheatHealth(kMuchHealth); });
  OnPressInArena(panel, "btnOneMyHp", [](Battle battle) { battle->PlayerActor->vitals->SetHealth(1); });
  OnPressInArena(panel, "btnOneOppHp", [](Battle battle) { battle->OpponentActor->vitals->SetHealth(1); });
  OnPressInArena(panel, "btnWinArena", [](Battle battle) { EndArenaBattle(battle, true); });
  OnPressInArena(panel, "btnLoseArena", [](Battle battle) { EndArenaBattle(battle, false); });
}

}  // namespace

// The handlers keep a reference to the panel, so it must live as long as its buttons can be
// pressed.
void AddBattleCheats(UICheat& panel) {
  AddHeroCheats(panel);
  AddEnemyCheats(panel);
  AddRoomCheats(panel);
  AddArenaCheats(panel);
}
