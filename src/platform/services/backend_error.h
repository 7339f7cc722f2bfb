#pragma once

#include <functional>
#include <string>

/// Why a call to the game back end failed.
struct BackendError {
  static constexpr int kConnectionError = 2;
  static constexpr int kAccountNotFound = 1001;
  static constexpr int kAccountBanned = 1002;
  static constexpr int kAccountAlreadyLinked = 1011;
  static constexpr int kLinkedAccountAlreadyClaimed = 1012;
  static constexpr int kAccountNotLinked = 1014;
  static constexpr int kUnknown = 1039;
  static constexpr int kProfaneDisplayName = 1234;

  /// The number itself for a code that has no name.
  static std::string NameOf(int code);

  /// For the log.
  std::string GenerateErrorReport() const { return "Error " + std::to_string(code) + ": " + message; }

  int code = kUnknown;
  std::string message;
  int httpCode = 0;  // 0 when no reply came
};

using BackendErrorCallback = std::function<void(const BackendError&)>;
