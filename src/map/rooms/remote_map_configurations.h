#pragma once

#include "map/rooms/layout_map_configuration.h"

/// A room whose waves come from a table and are fought one after another, also when a run resumes in it.
class BaseRemoteMapConfiguration : public LayoutMapConfiguration {
 public:
  void Init(bool withoutEnemy) override;
};

/// A floor of the tower.
class TowerMapConfiguration : public BaseRemoteMapConfiguration {
  const RoomLayoutTable& Table() const override;
};

/// A room of the gold mine, where a wheel waits for the end of the fight.
class GoldMineMapConfiguration : public BaseRemoteMapConfiguration {
 public:
  void SetReference() override;

 private:
  const RoomLayoutTable& Table() const override;
};

/// The room of a boss raid. Every pool but that of the healing boxes stands for the current boss.
class BossRaidMapConfiguration : public BaseRemoteMapConfiguration {
 public:
  /// Comes before `InitMap`.
  void SetBossIndex(int newSeason, int inde);

  int season = 0;

 private:
  const RoomLayoutTable& Table() const override;
  EnemyPoolConfig GetEnemyPool(const std::string& pool) const override;

  int bossIndex = -1;
};
