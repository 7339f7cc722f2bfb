#pragma once

#include <functional>
#include <string>

/// Why a call to the game back end failed.
struct BackendError {
  static constexpr int kConnectionError = 2;
  static constexpr int kUnknown = 1039;

  /// For the log.
  std::string GenerateErrorReport() const { return "Error " + std::to_string(code) + ": " + message; }

  int code = kUnknown;
  std::string message;
};

using BackendErrorCallback = std::function<void(const BackendError&)>;
