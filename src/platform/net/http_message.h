#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
  std::string method = "GET";
  std::string url;
  HttpHeaders headers;
  std::optional<std::string> body;  // sent with any method, GET included
  float timeout = 30;               // seconds for the whole exchange

  /// The value of the first header of that name, in either case.
  std::optional<std::string> Header(std::string_view name) const;
};

enum class HttpOutcome {
  Replied,  // with any status code
  Failed,   // no connection, no such host, or a broken exchange
  TimedOut,
};

struct HttpResponse {
  int status = 200;  // 0 without a reply
  std::string body;
  HttpOutcome outcome = HttpOutcome::Replied;
  std::string error;  // why there was no reply

  static HttpResponse Failed(std::string error) { return {0, "", HttpOutcome::Failed, std::move(error)}; }
  static HttpResponse TimedOut() { return {0, "", HttpOutcome::TimedOut, "The request timed out"}; }

  bool IsSuccess() const { return status >= 200 && status < 300; }
};

namespace Url {

/// Percent-encodes a text so that it stays one path segment or query value, whatever it holds.
std::string Escape(std::string_view text);

/// The reverse. A '%' without two hex digits stays as it is.
std::string Unescape(std::string_view text);

}  // namespace Url
