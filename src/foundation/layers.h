#pragma once

#include "platform/physics/layer_mask.h"

/// The game's physics layers, by number and as masks. assets/physics/settings.json says which of them meet.
namespace Layers {

inline constexpr int Default = 0;
inline constexpr int TransparentFX = 1;
inline constexpr int Ignore_Raycast = 2;  // seen only by queries that ask for it
inline constexpr int Opponent = 3;        // the other hero in the arena
inline constexpr int Water = 4;
inline constexpr int UI = 5;
inline constexpr int Player = 6;
inline constexpr int Obstacle = 7;
inline constexpr int One_Way_Platform = 8;
inline constexpr int Damage = 9;  // every hit box and shot, whoever owns it
inline constexpr int GroundEnemy = 10;
inline constexpr int ObstacelEnemy = 11;  // an enemy that a hero cannot walk through
inline constexpr int AirEnemy = 12;
inline constexpr int Wall = 13;  // floors and ceilings too
inline constexpr int Effect = 14;
inline constexpr int ItemDrop = 15;

inline constexpr LayerMask DefaultMask = LayerMask::Of(Default);
inline constexpr LayerMask TransparentFXMask = LayerMask::Of(TransparentFX);
inline constexpr LayerMask Ignore_RaycastMask = LayerMask::Of(Ignore_Raycast);
inline constexpr LayerMask OpponentMask = LayerMask::Of(Opponent);
inline constexpr LayerMask WaterMask = LayerMask::Of(Water);
inline constexpr LayerMask UIMask = LayerMask::Of(UI);
inline constexpr LayerMask PlayerMask = LayerMask::Of(Player);
inline constexpr LayerMask ObstacleMask = LayerMask::Of(Obstacle);
inline constexpr LayerMask One_Way_PlatformMask = LayerMask::Of(One_Way_Platform);
inline constexpr LayerMask DamageMask = LayerMask::Of(Damage);
inline constexpr LayerMask GroundEnemyMask = LayerMask::Of(GroundEnemy);
inline constexpr LayerMask ObstacelEnemyMask = LayerMask::Of(ObstacelEnemy);
inline constexpr LayerMask AirEnemyMask = LayerMask::Of(AirEnemy);
inline constexpr LayerMask WallMask = LayerMask::Of(Wall);
inline constexpr LayerMask EffectMask = LayerMask::Of(Effect);
inline constexpr LayerMask ItemDropMask = LayerMask::Of(ItemDrop);

/// What can be stood on.
inline constexpr LayerMask TerrainMask = WallMask | One_Way_PlatformMask;
/// What a hero's attacks look for.
inline constexpr LayerMask EnemiesMask = GroundEnemyMask | AirEnemyMask;
/// What a hero's attacks look for in the arena too, where either hero can be the target.
inline constexpr LayerMask FightersMask = EnemiesMask | PlayerMask | OpponentMask;

}  // namespace Layers
