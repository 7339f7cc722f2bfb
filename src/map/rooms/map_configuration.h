#pragma once

#include "map/rooms/base_map_configuration.h"

class WaveEnemy;

/// A room whose enemies are placed in its template: those of the tutorial, the campaign and the dungeons.
class MapConfiguration : public BaseMapConfiguration {
 public:
  /// A resumed room is empty, and its exit open.
  void Init(bool withoutEnemy) override;

  void CheatLogEnemy() override;
  void CheatVictory() override;
  void CheatNextMap() override;

  void SetReference() override;
  /// Makes walls of the boxes that were given no layer.
  void ChangeLayerDefaultToWall() override;
  /// Scatters the depths in those of `randomZParents` that are named "All".
  void RandomZPosition();

  std::vector<Ref<WaveEnemy>> Waves;

 private:
  std::vector<Ref<Transform>> randomZParents;
  FIELDS(MapConfiguration, randomZParents)
};
