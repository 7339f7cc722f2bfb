/*
 * Turns each boss-raid request into one cloud call: the record becomes the JSON body, while the
 * route settles the address, the key and whether a ban is understood. The type given to Call
 * matters to callers, since GetData finds the payload only when asked for that same type.
 */
#include "server/boss_raid/boss_raid_services.h"

#include "server/cloud/cloud_call.h"

namespace Routes = CloudRoutes::BossRaid;

Task<ResponsePtr> BossRaidServerServices::GetBossRaidUserData(UIDAndUserIDPacket request) {
  // The route is a GET without placeholders, so the ids travel in the body all the same.
  return Cloud::Call<BossRaidUserServerData>(Routes::URL_GetUserData, CloudRequest::Of(request));
}

Task<ResponsePtr> BossRaidServerServices::CheckAndResetRank(BossRaidCheckAndResetRankRequestModels request) {
  return Cloud::Call<BossRaidUserServerData>(Routes::URL_CheckAndResetRank, CloudRequest::Of(request));
}

Task<ResponsePtr> BossRaidServerServices::UpdateUserData(BossRaidUpdateUserDataRequestModels request) {
  return Cloud::Call<BossRaidUserServerData>(Routes::URL_UpdateUserData, CloudRequest::Of(request));
}

Task<ResponsePtr> BossRaidServerServices::SweepBattle(BossRaidUpdateUserDataRequestModels request) {
  // The payload is a board and not the user record; asking the reply for BossRaidUserServerData
  // would give null.
  return Cloud::Call<GetLeaderboardResponseModels<BossRaidLeaderboardScoreModel>>(Routes::URL_SweepBattle,
                                                                                  CloudRequest::Of(request));
}

// Left as text, so malformed JSON shows up only when the caller parses it.
Task<ResponsePtr> BossRaidServerServices::GetConfigServer() { return Cloud::Text(Routes::URL_GetConfig); }
