#pragma once

#include <memory>
#include <utility>

/// The reply of a cloud function, whatever it carries.
struct IResponse {
  virtual ~IResponse() = default;

  /// Whether the back end has decided. Without an answer the request may have been carried out or not.
  bool IsAnswer() const { return IsSuccess || IsRefused; }

  bool IsSuccess = false;
  bool IsRefused = false;
};

using ResponsePtr = std::shared_ptr<const IResponse>;

/// A reply that only says whether the call worked.
struct SimpleResponse : IResponse {
  explicit SimpleResponse(bool worked, bool isRefused = false) : response(worked) {
    IsSuccess = worked;
    IsRefused = isRefused;
  }

  static const ResponsePtr& BadResponse() {
    static const ResponsePtr reply = std::make_shared<SimpleResponse>(false);
    return reply;
  }
  static const ResponsePtr& Refusal() {
    static const ResponsePtr reply = std::make_shared<SimpleResponse>(false, /*isRefused=*/true);
    return reply;
  }
  static const ResponsePtr& GoodResponse() {
    static const ResponsePtr reply = std::make_shared<SimpleResponse>(true);
    return reply;
  }

  bool response;
};

/// A successful reply and what it carries, which is null where the server sent `null`.
template <class TResponse>
struct DataResponse : IResponse {
  explicit DataResponse(std::shared_ptr<TResponse> payload = nullptr) : response(std::move(payload)) {
    IsSuccess = true;
  }

  std::shared_ptr<TResponse> response;
};

/// The payload type of the reply by which the server tells a player that they are banned.
struct BanCommandResponse {};

namespace ResponseExtensions {

/// Null for no reply, and for a reply of any other kind.
template <class T>
std::shared_ptr<T> GetData(const ResponsePtr& reply) {
  const auto* data = dynamic_cast<const DataResponse<T>*>(reply.get());
  return data ? data->response : nullptr;
}

inline bool IsBanCommand(const ResponsePtr& reply) {
  return dynamic_cast<const DataResponse<BanCommandResponse>*>(reply.get()) != nullptr;
}

}  // namespace ResponseExtensions
