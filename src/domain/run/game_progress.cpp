/*
 * Empties, takes over and repairs the snapshot of a run, whose lists may be shared with the run
 * itself.
 */
#include "domain/run/game_progress.h"

#include <algorithm>
#include <utility>

void GameProgress::Reset() {
  WorldId = RoomId = EventId = RerollBoonCount = RerollFreeBoonCount = RevivedAtRoom = 0;
  StagePassedCache->clear();
  ClaimFirstRewardStage->clear();
  ActivatedBoons.clear();
  RewardBonus.clear();
  ActivatedPassives.clear();
  Valkyries.clear();
  Modifiers->clear();
  HeroExp = HeroLevel = ReviveCount = PickBoonCount = 0;
  HeroHp = 0;
  AngleRollBoonSeed = GlobalSeed = 0;
}

void GameProgress::Copy(const GameProgress& gameProgress) {
  // Replaces everything and then puts the exceptions back, so a newly added field is copied unless
  // it is listed here. The shared lists are copied as pointers, so both snapshots hold the same
  // ones afterwards.
  GameProgress previous = std::exchange(*this, GameProgress(gameProgress));
  ActivatedPassives = std::move(previous.ActivatedPassives);
  HeroRage = previous.HeroRage;
  SharedValueEngine = std::move(previous.SharedValueEngine);
}

bool GameProgress::ContainValkyrie(ValkyrieType valhala) const {
  return std::ranges::find(Valkyries, static_cast<int>(valhala), &ValkyrieRuntime::id) != Valkyries.end();
}

void GameProgress::AfterLoad() {
  // Stored data may leave these pointers null, while other code dereferences them unchecked.
  if (!StagePassedCache) StagePassedCache = NewSharedList<int>();
  if (!ClaimFirstRewardStage) ClaimFirstRewardStage = NewSharedList<int>();
  if (!Modifiers) Modifiers = NewSharedList<SerializeAttributeModifier>();
  std::erase(RewardBonus, nullptr);
}
