#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "domain/records/user_models.h"
#include "platform/time/date_time.h"

/// Names one player.
struct UIDAndUserIDPacket {
  int64_t UID = 0;
  std::string UserId;
  FIELDS(UIDAndUserIDPacket, UID, UserId)
};

/// A ban, as it is asked for and as it is listed.
struct BanUserRequest {
  int UID = -1;
  std::string UserId;
  std::string BanReason;
  std::optional<DateTime> TimeStamp;
  std::optional<bool> Status;  // whether it is in force
  FIELDS(BanUserRequest, UID, UserId, BanReason, TimeStamp, Status)
};

/// One player's report that another cheats.
struct HackReportRequest {
  std::string UserReportId;
  std::string UserHackId;
  std::optional<DateTime> TimeStamp;
  FIELDS(HackReportRequest, UserReportId, UserHackId, TimeStamp)
};

// A bot's build has the parts of a player's profile.
using SerializeUserInventoryModels = UserInventoryModels;
using SerializeUserItemModels = UserItemModels;
using SerializeUserEquipmentModels = UserEquipmentModels;
using SerializeUserValueData = UserValueData;
using SerializeHeroModels = UserHeroModels;
using SerializeUserPowerModels = UserPowerModels;

/// The build of an arena bot.
struct SerializeUserBotModels {
  UserModels ToUserModels() const { return {.IsBot = true, .Inventory = Inventory, .Hero = Hero, .Power = Power}; }

  int Id = 0;
  SerializeUserInventoryModels Inventory;
  SerializeHeroModels Hero;
  SerializeUserPowerModels Power;
  FIELDS(SerializeUserBotModels, Id, Inventory, Hero, Power)
};
