/*
 * Sets up a battle that tests can drive without real windows, and steers the hero through its
 * rooms. Boot replaces popups, toasts, the battle display and the enemies with plain templates and
 * counts rooms started and cleared on the bus. The steering methods compare those counters with
 * their value at the call, because a reboot does not reset them. Start must come before anything
 * that uses the controller or the hero, since both exist with the battle scene.
 */
#include "gameplay/run_test.h"

#include <regex>

#include "combat/boons/boon_roll.h"
#include "combat/heroes/hero_controller.h"
#include "config/setup/game_setup.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/boon_messages.h"
#include "foundation/helpers/app_scope.h"
#include "foundation/helpers/generic_utils.h"
#include "gameplay/battle/battle_hud.h"
#include "map/events/event_stage.h"
#include "map/events/event_stage_service.h"
#include "map/objects/gate.h"
#include "platform/core/bus.h"
#include "platform/physics/collider_2d.h"
#include "ui/framework/navigation/scene_loading.h"

// Keeps its arguments, so a test can read through PopupArgs what the game wanted to show, and
// answer in the window's place.
class BlankPopup : public ModalWindow {
 public:
  Task<> Initialize(Args args) override {
    openedWith = std::move(args);
    return {};
  }
  Args openedWith;
};

// Satisfies the battle's need for a display and does nothing with what it is told.
class BlankHud : public ScreenWindow, public IBattleHud {
  bool IsEndGame() const override { return false; }
  void SetBattleManager(Ref<BattleManager>) override {}
  void SetPlayer(Ref<IAgent>) override {}
  void NextMap() override {}
  void UpdateTextInfo() override {}
  void SetActivePause(bool) override {}
};

class BlankToast : public ToastWindow {};

// The templates name these classes as components, so they have to be registered before one is
// built.
REGISTER_COMPONENT(BlankPopup)
REGISTER_COMPONENT(BlankHud)
REGISTER_COMPONENT(BlankToast)

void RunTest::Boot() {
  for (const char* key : {"PopupPause", "PopupVictory", "PopupDefeat", "PopupDefeatTutorial", "PopupRevive",
                          "PopupBoon", "PopupBoon_Duo_Timeline", "ActorIntro%2FPopupActorIntro_Boss.prefab"}) {
    AddTemplate(key, R"({"RectTransform": {}, "BlankPopup": {}})");
  }
  for (const char* key : {"ToastClearRoom", "ToastRewardBoon"})
    AddTemplate(key, R"({"RectTransform": {}, "BlankToast": {}})");
  AddTemplate("UIBattle", R"({"RectTransform": {}, "BlankHud": {}})");

  // Matches a quoted number of four digits, the form in which the room files name their enemies.
  const std::regex enemyId(R"re("(\d{4})")re");
  for (const std::string& room : Assets::KeysIn("templates/rooms")) {
    // Kept in a variable because the match iterator points into the text and does not copy it.
    const std::string text = Assets::ReadText(room);
    for (std::sregex_iterator match(text.begin(), text.end(), enemyId), end; match != end; ++match) {
      const std::string id = match->str(1);
      // An id such as 3002 becomes a boss, 2005 a plain copy, and 1001 stays as it is because the
      // others are based on it. Comparing as text is correct, since the ids have the same length.
      if (id.starts_with('3')) {
        AddTemplate(id, R"({"base": "1001", "BaseEnemy": {"enemyType": ["Boss"]}})");
      } else if (id > "1001") {
        AddTemplate(id, R"({"base": "1001"})");
      }
    }
  }

  if (!Scenes::FindComponent<GameSetup>()) Instantiate("GameSetup");
  const auto heroController = Instantiate<HeroController>("HeroController");
  // Start loads the battle scene, which would otherwise take the controller away with the old
  // scene.
  Scenes::KeepAcrossLoads(heroController->Owner());
  app = std::make_shared<Scope>();
  app->Register<BattleData>();
  app->RegisterInstance(heroController);
  Global<AppScope>().scope = app;
  run = app->Resolve<BattleData>();
  heroController->Initialize(run);
  Bus::Subscribe<OnRoomStarted>([this] { ++roomsStarted; });
  Bus::Subscribe<KillAllEnemy>([this] { ++roomsCleared; });
  Step();
}

void RunTest::Reboot() {
  Relaunch();
  windows = Instantiate<ScreenNavigator>("Navigator");
  Boot();
}

// The battle data must say which room is wanted before the scene is loaded.
void RunTest::Start(GameMode mode, int world, int room) {
  run->Config(mode, world, room);
  PopupUtility::LoadBattleScene().Forget();
  AwaitFirstRoom();
}

void RunTest::AwaitFirstRoom() {
  // The count is captured at the call, so a room that had started earlier does not end the wait.
  if (!RunUntil([&, before = roomsStarted] { return roomsStarted > before; }, 10)) throw std::runtime_error("No room");
  ShieldHero();
  Settle();
}

// Repeats turns of moving, killing and waiting until the clear is announced or the exit opens. A
// room that still resists after 600 turns throws, so a test cannot hang.
void RunTest::ClearRoom() {
  const Ref<BaseMapConfiguration> room = Controller().CurrentMap();
  const int before = roomsCleared;
  const auto isDone = [&] { return roomsCleared > before || room->TeleportNextMap->Owner().IsActive(); };
  for (int turn = 0; !isDone(); ++turn) {
    if (turn == 600) throw std::runtime_error(room->Owner().name + " never clears");
    const auto events = Utils::InjectObject<IEventStageService>();
    // A visitor's event would otherwise hold up the room; it is hidden and its event reported as
    // finished.
    if (const auto visitor = events->GetCurrentEventStage().As<Component>()) {
      visitor->Owner().SetActive(false);
      events->FinishEvent();
    }
    // Back and forth through the room, for those that lie in wait.
    const float reach = room->TeleportNextMap->GetTransform().Position().x - 10;
    if (room->GetNumberEnemyDeath() < room->EnemyPoints) {
      // Sweeps in nine positions. With a reach of 40, turn 0 gives -40, turn 4 the middle and turn
      // 8 gives 40; then it starts again.
      Controller().SetPositonHero({reach * (turn % 9 - 4) / 4, 0, 0});
    }
    Step(3);
    Units().KillAllEnemy();
    // Back to the spawn point before the frames run, so that he is not standing in the exit when
    // it opens.
    Controller().SetPositonHero(room->playerSpawnPoint->Position());
    for (int frame = 0; frame < 6 && !isDone(); ++frame) Step();
    if (IsOpen("ActorIntro")) ClosePopup();
  }
}

void RunTest::TakeExit() {
  const Ref<TeleportNextMap> exit = Controller().CurrentMap()->TeleportNextMap;
  // The result is not checked: if the exit stays shut, no room starts and the wait below throws.
  RunUntil([&] { return exit->Owner().IsActive(); }, 2);
  Run(0.1);  // or it would open over him
  Controller().SetPositonHero(exit->GetTransform().Position());
  if (!RunUntil([&, before = roomsStarted] { return roomsStarted > before; }, 5)) throw std::runtime_error("No exit");
}

int RunTest::PickBoons() {
  int picks = 0;
  // Waits longer while the controller still owes a choice, and briefly otherwise, in case one is
  // about to be owed. It is asked again after each pick.
  for (; RunUntil([&] { return IsOpen("PopupBoon"); }, Controller().PopupBoonCount() > 0 ? 3 : 0.7); ++picks) {
    const PopupBoonData offer = PopupArgs().Get<PopupBoonData>(0);
    const BoonSelected pick{offer.rollHandler->GetBoonsRolled().at(0)->DbKey(), true, BoonIncomeSource::UserSelected};
    Bus::Publish(pick);
    offer.rollHandler->BoonSelect(pick);
    // The popup is closed before the callback, so whatever that opens next is not the window
    // removed here.
    ClosePopup();
    offer.callback();
  }
  return picks;
}

void RunTest::PlayRooms(int count) {
  for (int room = 0; room < count; ++room) {
    ClearRoom();
    // Gives the room's experience time to arrive, so that the boon it earns is picked before
    // leaving.
    Run(1.8);
    PickBoons();
    TakeExit();
  }
}

void RunTest::KillHero() {
  AgentVitals& vitals = *TheHero().vitals;
  // AwaitFirstRoom locked the health. The lock stays off from here on, even after a revival, until
  // another first room is awaited.
  vitals.IsLockHealth = false;
  vitals.Health = 0;
  vitals.Die(Damage(1, DamageType::Kinetic, nullptr, TheHero(), SourceDamageType::Trap));
  Settle();
}

// Expects the top window to be one of the blanks, so check with IsOpen first.
const Args& RunTest::PopupArgs() const { return windows->GetModal<BlankPopup>()->openedWith; }

// Adds up the entries of one type, which may be several, and gives 0 if there are none.
int64_t RunTest::AmountOf(const ItemList& items, ItemType type) {
  int64_t amount = 0;
  for (const ItemPtr& item : items) amount += item->ItemType == type ? item->Quantity : 0;
  return amount;
}
