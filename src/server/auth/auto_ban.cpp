/*
 * Turns a ban reported by the server into local state, one upload and a notice.
 */
#include "server/auth/auto_ban.h"

#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "platform/device/device.h"
#include "server/cloud/server_hooks.h"

void AutoBan::ForceBanFromServer() {
  auto& account = PlayerData::Manager().AccountRoamingData;
  account->isBanned = true;
  // The flag is set before saving, so the saved record has it and a repeated reply skips the
  // upload.
  if (!std::exchange(account->isSaveDataBeforeBan, true)) {
    PlayerData::Manager().SaveAll();
    Utils::SaveAllPlayerData(true);
  }
  Global<ServerHooks>().showBanNotice(Device::PublicId());
}
