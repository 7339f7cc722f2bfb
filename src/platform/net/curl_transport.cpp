/*
 * Carries HTTP requests over curl's multi interface. Send sets up an Exchange and polls it once a
 * frame. A poll drives all the exchanges that share the multi handle and files each finished
 * result with its owner, so an exchange may have its result from another's poll.
 */
#include "platform/net/curl_transport.h"

#include <curl/curl.h>

#include "platform/core/wait.h"
#include "platform/math/scalar.h"

namespace {

/// One request in flight. Destroying it abandons the request.
class Exchange {
 public:
  Exchange(std::shared_ptr<CURLM> connections, const HttpRequest& request)
      : multi(std::move(connections)), easy(curl_easy_init()) {
    if (!easy) throw std::bad_alloc();
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    // At least 1, since curl takes 0 for no time-out at all.
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, std::max<long>(1, Math::ToInt(request.timeout * 1000)));
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_NOPROXY, "localhost,127.0.0.1,::1");
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, error);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Exchange::Receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);

    // To curl "Name;" is an empty header, and "Name:" removes one that it would add by itself.
    for (const auto& [name, value] : request.headers) AddHeader(value.empty() ? name + ";" : name + ": " + value);
    // Keeps curl from announcing a larger body with this header and waiting for the server's leave
    // to send it.
    AddHeader("Expect:");
    if (request.body) {
      if (!request.Header("Content-Type")) AddHeader("Content-Type: text/plain; charset=utf-8");
      // The size must be set first: COPYPOSTFIELDS copies that many bytes at once, and without a
      // size it would stop at the first zero byte.
      curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
      curl_easy_setopt(easy, CURLOPT_COPYPOSTFIELDS, request.body->data());
    } else if (request.method == "POST" || request.method == "PUT") {
      AddHeader("Content-Length: 0");
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
    // A failure here is kept as the result, so the first Poll reports an end and TakeResponse the
    // error.
    if (curl_multi_add_handle(multi.get(), easy) != CURLM_OK) result = CURLE_FAILED_INIT;
  }
  Exchange(const Exchange&) = delete;
  Exchange& operator=(const Exchange&) = delete;

  ~Exchange() {
    // The handle must leave the multi before its cleanup, and the header list must outlast the
    // handle that uses it.
    curl_multi_remove_handle(multi.get(), easy);
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
  }

  /// Moves every exchange of the transport along, and says whether this one has ended.
  bool Poll() {
    int count = 0;
    curl_multi_perform(multi.get(), &count);
    while (const CURLMsg* message = curl_multi_info_read(multi.get(), &count)) {
      char* exchange = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
      reinterpret_cast<Exchange*>(exchange)->result = message->data.result;
    }
    return result.has_value();
  }

  HttpResponse TakeResponse() {
    if (result == CURLE_OPERATION_TIMEDOUT) return HttpResponse::TimedOut();
    if (result != CURLE_OK) return HttpResponse::Failed(error[0] ? error : curl_easy_strerror(*result));
    // A status such as 404 is no failure here: it comes back as a response with its body.
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    return {static_cast<int>(status), std::move(reply)};
  }

 private:
  static size_t Receive(char* bytes, size_t, size_t count, void* exchange) {
    std::string& reply = static_cast<Exchange*>(exchange)->reply;
    // Taking fewer bytes than offered makes curl abort the transfer, which ends as a failure. A
    // reply of exactly 32 MiB still fits.
    if (reply.size() + count > CurlTransport::kMaxReplySize) return 0;
    reply.append(bytes, count);
    return count;
  }

  void AddHeader(const std::string& line) { headers = curl_slist_append(headers, line.c_str()); }

  std::shared_ptr<CURLM> multi;
  CURL* easy;
  curl_slist* headers = nullptr;
  std::string reply;
  char error[CURL_ERROR_SIZE] = "";
  std::optional<CURLcode> result;
};

CURLM* OpenConnections() {
  // Runs once in the process, and its outcome is kept for later transports.
  static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
  CURLM* multi = started == CURLE_OK ? curl_multi_init() : nullptr;
  if (!multi) throw std::runtime_error("The HTTP client could not start");
  return multi;
}

}  // namespace

CurlTransport::CurlTransport() : connections(OpenConnections(), curl_multi_cleanup) {}

Task<HttpResponse> CurlTransport::Send(HttpRequest request) {
  // Lives in the coroutine's frame, so the address given to curl holds from frame to frame.
  Exchange exchange(connections, request);
  while (!exchange.Poll()) co_await NextFrame();
  co_return exchange.TakeResponse();
}
