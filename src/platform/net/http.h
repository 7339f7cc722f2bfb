#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/core/object.h"
#include "platform/core/task.h"
#include "platform/net/http_message.h"

/// Carries requests to a server and brings back its replies.
class HttpTransport : public Object {
 public:
  /// Reports trouble on the way in the response's outcome, not by throwing.
  virtual Task<HttpResponse> Send(HttpRequest request) = 0;
};

/// HTTP on the frame loop. A request goes to the transport routed for its address; with none it fails, so nothing
/// leaves the machine unless a CurlTransport has been routed.
namespace Http {

/// Never ends in the frame in which it began. Throws std::invalid_argument for an address that is not an absolute
/// http or https one, and for a line break in the address, the method or a header.
Task<HttpResponse> Send(HttpRequest request);

/// Sends the addresses at or below `baseUrl` to a transport. The longest match wins; a null transport ends the route.
void Route(std::string baseUrl, std::shared_ptr<HttpTransport> transport);

/// Answers the addresses at or below `baseUrl` in this process. An exception is logged and gives status 500.
void Serve(std::string baseUrl, std::function<HttpResponse(const HttpRequest&)> handler);

}  // namespace Http
