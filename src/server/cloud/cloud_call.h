#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "server/cloud/cloud_routes.h"
#include "server/cloud/response.h"

/// What goes with a call: a body, or values for the route's placeholders.
struct CloudRequest {
  template <class T>
  static CloudRequest Of(const T& record) {
    return {ToJson(record).Dump()};
  }

  std::optional<std::string> body;
  std::vector<std::string> values;
};

/// The calls of the cloud services. No reply, an empty one and one with an error status give `BadResponse`. A time-out,
/// or a reply that is not the JSON expected, fails the task.
namespace Cloud {

using ReplyReader = ResponsePtr (*)(const std::string& text);

/// Whether an HTTP status says that the back end has decided against it. It does not while the player is signed out, or
/// asks too often.
bool IsRefusal(int status);
std::string AddressOf(const CloudRoute& route, const std::vector<std::string>& values);
Task<ResponsePtr> Send(CloudRoute route, CloudRequest request, ReplyReader read);

template <class T>
std::shared_ptr<T> Parse(const std::string& text) {
  const Json json = Json::Parse(text);
  return json.IsNull() ? nullptr : std::make_shared<T>(FromJson<T>(json));
}

/// Gives a `DataResponse<T>`.
template <class T>
Task<ResponsePtr> Call(const CloudRoute& route, CloudRequest request = {}) {
  return Send(route, std::move(request),
              [](const std::string& text) -> ResponsePtr { return std::make_shared<DataResponse<T>>(Parse<T>(text)); });
}

/// Like `Call`, but a reply of `null` is a `BadResponse` too.
template <class T>
Task<ResponsePtr> Fetch(const CloudRoute& route, CloudRequest request = {}) {
  return Send(route, std::move(request), [](const std::string& text) -> ResponsePtr {
    const std::shared_ptr<T> data = Parse<T>(text);
    return data ? std::make_shared<DataResponse<T>>(data) : SimpleResponse::BadResponse();
  });
}

/// Gives `GoodResponse`, without reading the reply.
Task<ResponsePtr> Command(const CloudRoute& route, CloudRequest request = {});
/// Gives the reply unread, as a `DataResponse<std::string>`.
Task<ResponsePtr> Text(const CloudRoute& route);

}  // namespace Cloud
