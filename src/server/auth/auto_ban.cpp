#include "server/auth/auto_ban.h"

#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "server/cloud/server_hooks.h"

void AutoBan::ForceBanFromServer() {
  auto& account = PlayerData::Manager().AccountRoamingData;
  account->isBanned = true;
  const bool uploaded = std::exchange(account->isSaveDataBeforeBan, true);
  account.Save();
  if (!uploaded) Utils::SaveAllPlayerData(true);
  Global<ServerHooks>().showBanNotice(account->userId);
}
