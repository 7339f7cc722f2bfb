#pragma once

#include <memory>

/// The reply of a cloud function, whatever it carries.
struct IResponse {
  virtual ~IResponse() = default;

  bool IsSuccess = false;
};

using ResponsePtr = std::shared_ptr<const IResponse>;

/// A reply that only says whether the call worked.
struct SimpleResponse : IResponse {
  explicit SimpleResponse(bool worked) : response(worked) { IsSuccess = worked; }

  static const ResponsePtr& BadResponse() {
    static const ResponsePtr reply = std::make_shared<SimpleResponse>(false);
    return reply;
  }
  static const ResponsePtr& GoodResponse() {
    static const ResponsePtr reply = std::make_shared<SimpleResponse>(true);
    return reply;
  }

  bool response;
};
