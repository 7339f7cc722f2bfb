#pragma once

#include <memory>

#include "platform/net/http.h"

/// Sends requests over the real network, a little in each frame and without blocking. Time-outs count real seconds.
/// Redirects are not followed, so a key in a header reaches only the server it was meant for.
class CurlTransport : public HttpTransport {
 public:
  /// A longer reply fails the request.
  static constexpr size_t kMaxReplySize = 32 << 20;

  CurlTransport();

  Task<HttpResponse> Send(HttpRequest request) override;

 private:
  std::shared_ptr<void> connections;  // curl's multi handle, which exchanges in flight keep alive
};
