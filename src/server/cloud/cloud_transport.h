#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/net/http_message.h"

/// Single requests to the cloud functions, made as the player who is signed in. They give the reply's body, whatever
/// its status, or the empty text when the request failed; one that times out throws TimeoutError. Nothing is retried.
namespace AzureFunctionAPI {

using OptionalText = std::optional<std::string>;

Task<std::string> GetAzureFunction(std::string url, OptionalText apiKey = {});
Task<std::string> GetAzureFunction(std::string url, std::string jsonBody, OptionalText apiKey);
Task<std::string> PostAzureFunction(std::string url, std::string jsonBody, OptionalText apiKey = {});
Task<std::string> PutAzureFunction(std::string url, std::string jsonBody, OptionalText apiKey = {});
Task<std::string> DeleteAzureFunction(std::string url, OptionalText apiKey = {});

/// The whole reply. A secret one is kept out of the log.
Task<HttpResponse> Send(std::string method, std::string url, OptionalText body, OptionalText apiKey,
                        bool isSecret = false);

}  // namespace AzureFunctionAPI

namespace AzureFunctionsUtility {

std::string EndPointUrl();
/// The route's address, with `data` in place of its placeholders, each as one path segment.
std::string GetEndPointUrl(std::string methodUrl, const std::vector<std::string>& data = {});
/// The route with `data` in place of its placeholders. A number in braces picks an item; names in braces take them in
/// order.
std::string FillRoute(std::string route, const std::vector<std::string>& data);

template <class T>
std::string GetJson(const T& record) {
  return ToJson(record).Dump();
}

}  // namespace AzureFunctionsUtility
