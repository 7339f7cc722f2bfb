/*
 * Sends each diagnostic line first to the listeners of OnLine and then to the console log. The
 * Debug functions differ only in the severity and event name they put into a LogState, and Write
 * does the rest.
 */
#include "foundation/logging/debug.h"

#include <stdexcept>

#include "platform/core/global.h"

namespace {

// A type of its own keeps this event apart from other globals, which are looked up by type.
struct LineEvent : Event<LogState> {};

// Trace, Debug and Information all become Info on the console; only listeners can still tell them
// apart.
LogLevel ConsoleLevel(LogSeverity severity) {
  if (severity == LogSeverity::Error) return LogLevel::Error;
  return severity == LogSeverity::Warning ? LogLevel::Warning : LogLevel::Info;
}

// The line holds views of the caller's text, so a listener that keeps it must copy the strings.
void Write(const LogState& line) {
  if (const auto* onLine = FindGlobal<LineEvent>()) (*onLine)(line);
  Log::Write(ConsoleLevel(line.severity), line.message);
}

}  // namespace

std::pair<std::string_view, std::string_view> LogState::Parameter(size_t index) const {
  if (index >= kParameterCount) throw std::out_of_range("A log line has one parameter");
  return {"message", message};
}

const CategoryLogger& LogManager::Logger() {
  static const CategoryLogger globalLogger = GetLogger("Global Logger");
  return globalLogger;
}

Event<LogState>& LogManager::OnLine() { return Global<LineEvent>(); }

void Debug::Log(const CategoryLogger& logger, std::string_view message) {
  Write({logger.category, LogSeverity::Debug, "Log", message});
}

void Debug::LogError(const CategoryLogger& logger, std::string_view message) {
  Write({logger.category, LogSeverity::Error, "LogError", message});
}

void Debug::LogInformation(const CategoryLogger& logger, std::string_view message) {
  Write({logger.category, LogSeverity::Information, "LogInformation", message});
}

void Debug::LogWarning(const CategoryLogger& logger, std::string_view message) {
  Write({logger.category, LogSeverity::Warning, "LogWarning", message});
}

void Debug::LogTrace(const CategoryLogger& logger, std::string_view message) {
  Write({logger.category, LogSeverity::Trace, "LogTrace", message});
}
