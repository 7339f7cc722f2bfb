/*
 * Turns the calls on a mode's board into cloud requests. The routes given to the constructor
 * decide which mode is addressed, and the score type decides how a reply is parsed, so one
 * template serves the arena, the boss raid and the tower. Requests for a rank or a board go
 * through Cloud::Fetch, and changes through Cloud::Call, Command or Send. The boss raid has its
 * own Register, because its reply has another shape.
 */
#include "server/boards/leaderboard_services.h"

#include "server/boss_raid/boss_raid_models.h"
#include "server/cloud/cloud_call.h"

namespace {

// The season routes are optional in a board's routes. Without one this throws before anything is
// sent.
Task<ResponsePtr> CallSeasonRoute(std::optional<CloudRoute> route, CloudRequest request) {
  if (!route) throw std::logic_error("Not implemented: this board has no seasons");
  co_return co_await Cloud::Call<RankServerUser>(*route, std::move(request));
}

}  // namespace

Task<std::vector<UserModels>> RequestProfiles(Ref<IUserServices> userServices, std::vector<int> UIDs) {
  // A reply without data gives an empty list, so callers cannot tell a refusal from ids that have
  // no profile.
  const auto users = ResponseExtensions::GetData<std::vector<UserModels>>(co_await userServices->GetUsersByIds(UIDs));
  co_return users ? *users : std::vector<UserModels>();
}

template <class TScore>
std::string BaseLeaderboardServices<TScore>::API_KEY() const {
  // The key of the rank route stands for the whole board.
  return AzureFunctionSettings::Instance().ApiKey(routes.URL_GetRank.key).value();
}

template <class TScore>
Task<ResponsePtr> BaseLeaderboardServices<TScore>::InsertScoreAsync(TScore score) {
  return Cloud::Call<LeaderboardModels<TScore>>(routes.URL_InsertScore, CloudRequest::Of(score));
}

template <class TScore>
Task<ResponsePtr> BaseLeaderboardServices<TScore>::GetUserRankAsync(std::string userId, int groupId, int season) {
  // The values are positional: player "P1" in group 3 of season 12 gives "P1", "3", "12". No tier
  // is sent.
  return Cloud::Fetch<RankModelsResponse<TScore>>(
      routes.URL_GetUserRank, {.values = {userId, std::to_string(groupId), std::to_string(season)}});
}

template <class TScore>
Task<ResponsePtr> BaseLeaderboardServices<TScore>::GetUserRankAsync(int userId, int groupId, int season,
                                                                    RankTier rank) {
  // The same route as above, but with the numeric id and the tier in a body. The braces fill the
  // fields in their declared order, and swapped ints would still compile.
  return Cloud::Fetch<RankModelsResponse<TScore>>(
      routes.URL_GetUserRank, CloudRequest::Of(GetRankLeaderboardRequestModels{userId, groupId, season, rank}));
}

template <class TScore>
Task<ResponsePtr> BaseLeaderboardServices<TScore>::GetRanksAsync(
    int topN, int groupId, int season, RankTier rank, std::optional<std::vector<ArenaBotModels>> bots,
    std::optional<ArenaRequestModifyBot> requestModifyBot) {
  // `topN` is not sent. The other arguments have to keep the order of the model's fields, group
  // before season.
  return Cloud::Fetch<GetLeaderboardResponseModels<TScore>>(
      routes.URL_GetRank, CloudRequest::Of(GetLeaderboardRequestModels{groupId, season, rank, bots, requestModifyBot}));
}

template <class TScore>
Task<ResponsePtr> BaseLeaderboardServices<TScore>::Register(UserRegisterRequestModels request) {
  return Cloud::Call<UserModels>(routes.URL_Register, CloudRequest::Of(request));
}

template <class TScore>
Task<ResponsePtr> BaseLeaderboardServices<TScore>::UpdateRankModels(RankServerUser rank) {
  return CallSeasonRoute(routes.URL_UpdateRankModels, CloudRequest::Of(rank));
}

template <class TScore>
Task<ResponsePtr> BaseLeaderboardServices<TScore>::RemoveLeaderboard(std::string userId) {
  return Cloud::Command(routes.URL_RemoveLeaderboard, {.values = {userId}});
}

template <class TScore>
Task<ResponsePtr> BaseLeaderboardServices<TScore>::CheckAndResetRank(UserModels user) {
  return CallSeasonRoute(routes.URL_CheckAndResetRank, CloudRequest::Of(user));
}

// The method bodies are in a .cpp, so a new score type needs its own line here, or its users fail
// to link.
template class BaseLeaderboardServices<ArenaLeaderboardScoreModel>;
template class BaseLeaderboardServices<BossRaidLeaderboardScoreModel>;
template class BaseLeaderboardServices<TowerLeaderboardScoreModel>;

Task<ResponsePtr> BossRaidModeLeaderboardServices::Register(UserRegisterRequestModels request) {
  // The reply wraps the profile and the raid record together. Only the record is passed on.
  return Cloud::Send(routes.URL_Register, CloudRequest::Of(request), [](const std::string& text) -> ResponsePtr {
    const auto reply = Cloud::Parse<RegisterResponseModel<BossRaidUserServerData>>(text);
    // A null reply is an error, whereas a registration without a record below is a valid response
    // that holds a null pointer.
    if (!reply) throw JsonError("expected a registration, found null");
    return std::make_shared<DataResponse<BossRaidUserServerData>>(
        reply->UserData ? std::make_shared<BossRaidUserServerData>(*reply->UserData) : nullptr);
  });
}
