#pragma once

#include <string>

class Image;
struct CampaignRoammingData;
struct Color;
struct WorldCampaignData;
struct WorldIndexRewardConfig;

/// What the world map, the world selection and the new-world popup all ask about a world.
namespace Worlds {

/// How many worlds this build lets anyone play.
int Playable();
CampaignRoammingData& Progress();
// Both throw for what the campaign table lacks.
const WorldCampaignData& Definition(int worldId);
const WorldIndexRewardConfig& Goal(int worldId, int index);

/// From 0 to 1. The first third of a world fills nothing.
float ChestProgress(int roomsCleared, int rooms);

/// The skin of the map figure.
std::string SkinOf(int worldId);
inline constexpr char kComingSoonSkin[] = "world_neg1";

/// The image keeps its own alpha.
void Tint(Image& image, Color color);

}  // namespace Worlds
