/*
 * Turns back end error codes into names by searching a small table.
 */
#include "platform/services/backend_error.h"

std::string BackendError::NameOf(int code) {
  constexpr std::pair<int, const char*> kNames[] = {
      {kConnectionError, "ConnectionError"},
      {kAccountNotFound, "AccountNotFound"},
      {kAccountBanned, "AccountBanned"},
      {kAccountAlreadyLinked, "AccountAlreadyLinked"},
      {kLinkedAccountAlreadyClaimed, "LinkedAccountAlreadyClaimed"},
      {kAccountNotLinked, "AccountNotLinked"},
      {kUnknown, "Unknown"},
      {kProfaneDisplayName, "ProfaneDisplayName"},
  };
  for (const auto& [known, name] : kNames) {
    if (known == code) return name;
  }
  // Code 1001 has returned "AccountNotFound" by now, while 1003, which is not in the table, comes
  // out as "1003".
  return std::to_string(code);
}
