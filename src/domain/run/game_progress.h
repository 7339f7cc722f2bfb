#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "config/attributes/attribute_type.h"
#include "config/core/base_item.h"
#include "config/enums/game_mode.h"
#include "config/modes/weekly_event_table.h"
#include "domain/run/shared_value_engine.h"

enum class ValkyrieType;

/// A boon of the run, and how many times it was chosen.
struct BoonSave {
  int boonId = 0;
  int boonLevel = 0;
  FIELDS(BoonSave, boonId, boonLevel)
};

/// A once-per-run passive that has fired.
struct PassiveSkillProgress {
  int PassiveId = 0;
  bool Activated = false;
  std::string Params;
  FIELDS(PassiveSkillProgress, PassiveId, Activated, Params)
};

/// A valkyrie's blessing.
struct ValkyrieRuntime {
  ItemRarity rarity = ItemRarity::Common;
  int id = 0;
  int stack = 0;  // how many times it was picked
  std::string param;
  FIELDS(ValkyrieRuntime, rarity, id, stack, param)
};

/// A modifier that lasts for the run, such as a devil's price.
struct SerializeAttributeModifier {
  AttributeType Attribute{};
  MathOperation Operation = MathOperation::Add;
  float Value = 0;
  FIELDS(SerializeAttributeModifier, Attribute, Operation, Value)
};

/// A list that the run and its snapshot may both hold, so that each sees the other's changes. Never null.
template <class T>
using SharedList = std::shared_ptr<std::vector<T>>;

template <class T>
SharedList<T> NewSharedList(std::vector<T> items = {}) {
  return std::make_shared<std::vector<T>>(std::move(items));
}

/// The snapshot from which an interrupted campaign run continues. `ToJson` and `FromJson` give its stored form.
struct GameProgress {
  /// Empties it after a run. The lists are emptied in place, also for whoever shares them.
  void Reset();
  /// Takes over all but the passives, the rage and the counters.
  void Copy(const GameProgress& gameProgress);
  bool ContainValkyrie(ValkyrieType valhala) const;

  std::string AppVersion;  // only the same version resumes it
  ::GameMode GameMode = GameMode::Campaign;
  int WorldId = 0;
  int RoomId = 0;
  ::WorldDifficultyType WorldDifficultyType = WorldDifficultyType::Easy;
  ::DungeonType DungeonType{};
  int EventId = 0;
  std::string RunId;
  int RerollBoonCount = 0;
  int RerollFreeBoonCount = 0;
  int RevivedAtRoom = 0;
  SharedList<int> StagePassedCache = NewSharedList<int>();
  SharedList<int> ClaimFirstRewardStage = NewSharedList<int>();
  std::vector<BoonSave> ActivatedBoons;
  std::vector<PassiveSkillProgress> ActivatedPassives;
  ItemList RewardBonus;
  int HeroExp = 0;
  float HeroHp = 0;
  int HeroLevel = 0;
  int HeroRage = 0;
  int ReviveCount = 0;
  int PickBoonCount = 0;
  int64_t AngleRollBoonSeed = 0;
  int64_t GlobalSeed = 0;
  std::shared_ptr<::SharedValueEngine> SharedValueEngine;  // null until the battle first saves
  std::vector<ValkyrieRuntime> Valkyries;
  SharedList<SerializeAttributeModifier> Modifiers = NewSharedList<SerializeAttributeModifier>();

 private:
  void AfterLoad();
  FIELDS(GameProgress, AppVersion, GameMode, WorldId, RoomId, WorldDifficultyType, DungeonType, EventId, RunId,
         RerollBoonCount, RerollFreeBoonCount, RevivedAtRoom, StagePassedCache, ClaimFirstRewardStage, ActivatedBoons,
         ActivatedPassives, RewardBonus, HeroExp, HeroHp, HeroLevel, HeroRage, ReviveCount, PickBoonCount,
         AngleRollBoonSeed, GlobalSeed, SharedValueEngine, Valkyries, Modifiers)
};
