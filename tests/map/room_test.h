/*
 * Supplies an empty campaign battle with a map manager, and helpers that write, load and enter
 * rooms. `Enter` builds on `Load` and then calls `InitMap` before `Init`. Tests that need a
 * special run or next room set `run` or `next` before entering.
 */
#pragma once

#include "domain/messages/battle_messages.h"
#include "domain/run/battle_data.h"
#include "map/objects/gate.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "movement/body/character_actor.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/scene/scenes.h"
#include "support/battle_test.h"

/// An empty battle that can load rooms.
class RoomTest : public BattleTest {
 protected:
  // The run is registered before `Inject`, which takes what the manager needs from the scope.
  RoomTest() {
    scope->RegisterInstance(maps);
    scope->RegisterInstance<BattleData>(run);
    maps->Inject(*scope);
    run->Config(GameMode::Campaign, 0, 1);
  }

  /// Loads it as a battle does, short of `InitMap` and `Init`.
  Ref<BaseMapConfiguration> Load(const std::string& key, bool isLast = false) {
    const Ref<BaseMapConfiguration> room = Await(maps->LoadEnvironment(key));
    room->SetData(&next, isLast);
    return room;
  }

  Ref<BaseMapConfiguration> Enter(const std::string& key, bool isLast = false, bool resumed = false) {
    const Ref<BaseMapConfiguration> room = Load(key, isLast);
    room->InitMap(&current, run->WorldId, run->RoomId);
    room->Init(resumed);
    return room;
  }

  /// A room with these waves, in which `$` is a dummy.
  static std::string RoomWith(std::string waves, std::string more = "") {
    // Ends because the replacement contains no `$`. The text is pasted as it is, so `waves` may go
    // on with further keys of the room after its array, and `more` must start with a comma.
    for (size_t at; (at = waves.find('$')) != std::string::npos;) waves.replace(at, 1, R"("TargetEnemy")");
    AddTemplate("TestRoom", R"({"room": {"scenery": "Duskwood", "waves": )" + waves + "}" + more + "}");
    return "TestRoom";
  }

  int Living() const { return static_cast<int>(units->enemiesLife.size()); }
  void KillLiving() {
    // Loops over a copy, because each kill takes an enemy out of `enemiesLife`.
    for (const Ref<BaseEnemy>& enemy : std::vector(units->enemiesLife)) Kill(nullptr, enemy);
  }
  bool IsExitOpen() const { return maps->CurrentMap->TeleportNextMap->Owner().IsActive(); }
  void MoveTo(const Ref<Hero>& hero, float x) {
    hero->characterActor->Teleport({x, 0, 0});
    Run(0.1);
  }

  const Ref<MapManager> maps = Make<MapManager>();
  const std::shared_ptr<BattleData> run = std::make_shared<BattleData>();
  // This and `next` are handed to the room by address.
  RoomDefinitionConfig current;
  RoomDefinitionConfig next;
};
