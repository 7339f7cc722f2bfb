#pragma once

/// The tags that scene objects carry.
namespace Tags {

inline constexpr char Player[] = "Player";
inline constexpr char Enemy[] = "Enemy";
inline constexpr char Opponent[] = "Opponent";

}  // namespace Tags
