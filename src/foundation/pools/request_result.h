#pragma once

#include <exception>
#include <string>
#include <utility>

#include "platform/core/log.h"

enum class RequestStatus { Success = 0, Failed = 1, Cancelled = 2 };

/// The answer to a request that reports its failure instead of throwing.
template <class TResult>
struct RequestResult {
  static RequestResult Success(TResult result) { return {RequestStatus::Success, std::move(result)}; }
  static RequestResult Failure(std::string messages) { return {RequestStatus::Failed, {}, std::move(messages)}; }
  static RequestResult Failure(std::exception_ptr exception) {
    return {RequestStatus::Failed, {}, MessageOf(exception), exception};
  }
  static RequestResult Cancelled(std::string messages) { return {RequestStatus::Cancelled, {}, std::move(messages)}; }

  bool IsSuccess() const { return Status == RequestStatus::Success; }
  bool IsFailed() const { return Status == RequestStatus::Failed; }
  bool IsCancelled() const { return Status == RequestStatus::Cancelled; }
  operator TResult() const { return Result; }

  RequestStatus Status = RequestStatus::Success;
  /// Empty unless it succeeded.
  TResult Result{};
  std::string ErrorMessages;
  std::exception_ptr Exception;
};
