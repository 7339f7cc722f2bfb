#include "server/cloud/cloud_call.h"

#include "server/cloud/cloud_transport.h"

namespace Cloud {
namespace {

/// Not while the player is signed out, or asks too often.
bool IsRefusal(const HttpResponse& reply) {
  return reply.status >= 400 && reply.status < 500 && reply.status != 401 && reply.status != 408 && reply.status != 429;
}

}  // namespace

std::string AddressOf(const CloudRoute& route, const std::vector<std::string>& values) {
  const auto& accessKeys = AzureFunctionSettings::Instance().accessKeys;
  const auto accessKey = accessKeys.find(route.path);
  return AzureFunctionsUtility::GetEndPointUrl(route.path, values) +
         (accessKey == accessKeys.end() ? "" : "?code=" + accessKey->second);
}

Task<ResponsePtr> Send(CloudRoute route, CloudRequest request, ReplyReader read) {
  const HttpResponse reply =
      co_await AzureFunctionAPI::Send(route.method, AddressOf(route, request.values), request.body,
                                      AzureFunctionSettings::Instance().ApiKey(route.key));
  if (route.mayBan && reply.body == "Ban") co_return std::make_shared<DataResponse<BanCommandResponse>>();
  if (IsRefusal(reply)) co_return SimpleResponse::Refusal();
  if (!reply.IsSuccess() || reply.body.empty()) co_return SimpleResponse::BadResponse();
  co_return read(reply.body);
}

Task<ResponsePtr> Command(const CloudRoute& route, CloudRequest request) {
  return Send(route, std::move(request), [](const std::string&) { return SimpleResponse::GoodResponse(); });
}

Task<ResponsePtr> Text(const CloudRoute& route) {
  return Send(route, {}, [](const std::string& text) -> ResponsePtr {
    return std::make_shared<DataResponse<std::string>>(std::make_shared<std::string>(text));
  });
}

}  // namespace Cloud
