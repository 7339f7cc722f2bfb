#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>

#include "platform/core/event.h"
#include "platform/core/log.h"

enum class LogSeverity { Trace, Debug, Information, Warning, Error };

/// One line in its structured form: a template with a single parameter.
struct LogState {
  static constexpr int kEventId = -1;
  static constexpr std::string_view kTemplate = "{message}";
  static constexpr size_t kParameterCount = 1;

  /// Key and value. Throws for any index but 0.
  std::pair<std::string_view, std::string_view> Parameter(size_t index) const;

  std::string_view category;
  LogSeverity severity;
  /// The name of the entry point that wrote it.
  std::string_view eventName;
  std::string_view message;
};

/// Writes lines under a category. Every severity is enabled.
struct CategoryLogger {
  std::string category;
};

namespace LogManager {

/// The logger that nearly everything shares.
const CategoryLogger& Logger();
inline CategoryLogger GetLogger(std::string categoryName) { return {std::move(categoryName)}; }
template <class T>
CategoryLogger GetLogger() {
  return GetLogger(TypeName(typeid(T)));
}

/// Sees every line on its way to the console.
Event<LogState>& OnLine();

}  // namespace LogManager

/// The game's diagnostic lines. Without a logger they go through the shared one.
namespace Debug {

void Log(const CategoryLogger& logger, std::string_view message);
void LogError(const CategoryLogger& logger, std::string_view message);
void LogInformation(const CategoryLogger& logger, std::string_view message);
void LogWarning(const CategoryLogger& logger, std::string_view message);
void LogTrace(const CategoryLogger& logger, std::string_view message);

inline void Log(std::string_view message) { Log(LogManager::Logger(), message); }
inline void LogError(std::string_view message) { LogError(LogManager::Logger(), message); }
inline void LogWarning(std::string_view message) { LogWarning(LogManager::Logger(), message); }

}  // namespace Debug
