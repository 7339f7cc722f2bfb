/*
 * Makes a call from a route and a request, then sorts the reply into a ban, a refusal, a failure
 * or data. Call, Fetch, Command and Text all pass through Send and differ only in the reader that
 * it runs on a successful, non-empty body.
 */
#include "server/cloud/cloud_call.h"

#include "server/cloud/cloud_transport.h"

namespace Cloud {

// So 404 is a refusal, while 429 and 500 leave the outcome open and count as no answer.
bool IsRefusal(int status) { return status >= 400 && status < 500 && status != 401 && status != 408 && status != 429; }

std::string AddressOf(const CloudRoute& route, const std::vector<std::string>& values) {
  const auto& accessKeys = AzureFunctionSettings::Instance().accessKeys;
  // Looked up by the path as written, before its placeholders are filled, so one entry serves
  // every value.
  const auto accessKey = accessKeys.find(route.path);
  return AzureFunctionsUtility::GetEndPointUrl(route.path, values) +
         (accessKey == accessKeys.end() ? "" : "?code=" + accessKey->second);
}

// The route is taken by value because the coroutine may outlive the caller's reference. The reader
// is a plain function pointer, so a lambda given here can't capture anything.
Task<ResponsePtr> Send(CloudRoute route, CloudRequest request, ReplyReader read) {
  const HttpResponse reply =
      co_await AzureFunctionAPI::Send(route.method, AddressOf(route, request.values), request.body,
                                      AzureFunctionSettings::Instance().ApiKey(route.key));
  // Tested before the status, so a ban is recognised with an error status too, and before the
  // reader, since the bare word is not JSON.
  if (route.mayBan && reply.body == "Ban") co_return std::make_shared<DataResponse<BanCommandResponse>>();
  if (IsRefusal(reply.status)) co_return SimpleResponse::Refusal();
  if (!reply.IsSuccess() || reply.body.empty()) co_return SimpleResponse::BadResponse();
  co_return read(reply.body);
}

Task<ResponsePtr> Command(const CloudRoute& route, CloudRequest request) {
  // The reader ignores the text, but an empty body has already become a BadResponse by then.
  return Send(route, std::move(request), [](const std::string&) { return SimpleResponse::GoodResponse(); });
}

Task<ResponsePtr> Text(const CloudRoute& route) {
  return Send(route, {}, [](const std::string& text) -> ResponsePtr {
    return std::make_shared<DataResponse<std::string>>(std::make_shared<std::string>(text));
  });
}

}  // namespace Cloud
