#pragma once

#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "platform/storage/save_files.h"

/// As on a device that has come no further while another one of the account played on.
inline void FallBehind(int level) {
  PlayerData::Manager().AccountRoamingData->level = level;
  SaveFiles::Save("__cloud_uploads", std::vector<std::string>());
}
