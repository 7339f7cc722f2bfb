/*
 * Sends requests about player profiles and bans to the cloud functions. Creating, updating,
 * fetching several and banning hand back the task of `Cloud` as it is, so its exceptions reach
 * whoever awaits it. `GetUserById` and `ExecuteRequest` turn them into `BadResponse`. Only
 * deletion goes through `ExecuteRequest`, where `pending` holds the tasks under way.
 */
#include "server/users/user_services.h"

#include "platform/core/log.h"
#include "server/cloud/cloud_call.h"

namespace Routes = CloudRoutes::Users;

Task<ResponsePtr> UserServices::CreateUser(UserModels model) {
  return Cloud::Call<UserModels>(Routes::kCreate, CloudRequest::Of(model));
}

Task<ResponsePtr> UserServices::UpdateUser(UserModels model) {
  return Cloud::Call<UserModels>(Routes::kUpdate, CloudRequest::Of(model));
}

Task<ResponsePtr> UserServices::DeleteUser(std::string userId) {
  return ExecuteRequest(Cloud::AddressOf(Routes::kDelete, {userId}),
                        [userId] { return Cloud::Command(Routes::kDelete, {.values = {userId}}); });
}

Task<ResponsePtr> UserServices::GetUserById(std::string userId, bool force) {
  try {
    // Awaited here instead of being passed on, as only then does an exception from the call reach
    // this `catch`.
    co_return co_await Cloud::Call<UserModels>(Routes::kGet, {.values = {userId}});
  } catch (const std::exception&) {
    co_return SimpleResponse::BadResponse();
  }
}

Task<ResponsePtr> UserServices::GetUsersByIds(std::vector<std::string> userIds) {
  return Cloud::Call<std::vector<UserModels>>(Routes::kGetMany, CloudRequest::Of(userIds));
}

Task<ResponsePtr> UserServices::GetUsersByIds(std::vector<int> UIDs) {
  return Cloud::Call<std::vector<UserModels>>(Routes::kGetMany, CloudRequest::Of(UIDs));
}

Task<ResponsePtr> UserServices::BanUser(BanUserRequest banRequest) {
  return Cloud::Command(CloudRoutes::LiveOps::url_ban, CloudRequest::Of(banRequest));
}

Task<ResponsePtr> UserServices::UnBanUser(int UID, std::string userId) {
  // Uses the ban's packet with just the player filled in; the reason stays empty, the time and
  // status unset.
  return Cloud::Command(CloudRoutes::LiveOps::url_unban, CloudRequest::Of(BanUserRequest{UID, userId}));
}

Task<ResponsePtr> UserServices::ExecuteRequest(std::string url, std::function<Task<ResponsePtr>()> requestFunc) {
  // `requestFunc` runs only when no equal request is pending, so two deletions of one player send
  // a single command.
  if (!pending.contains(url)) pending.emplace(url, requestFunc());
  // Held as a copy, because another caller may erase the entry while this one waits.
  const Task<ResponsePtr> request = pending.at(url);
  ResponsePtr reply = SimpleResponse::BadResponse();
  try {
    reply = co_await request;
  } catch (const std::exception& error) {
    Log::Error("Error executing request for {}: {}", url, error.what());
  }
  // An earlier caller may have started the next one already.
  if (pending.contains(url) && pending.at(url).State() == request.State()) pending.erase(url);
  co_return reply;
}
