#pragma once

#include <fmt/format.h>

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

enum class LogLevel { Info, Warning, Error };

/// The process's log. It goes to standard error unless a LogCapture takes it.
namespace Log {

void Write(LogLevel level, std::string_view text);

template <class... Args>
void Info(fmt::format_string<Args...> format, Args&&... args) {
  Write(LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> format, Args&&... args) {
  Write(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> format, Args&&... args) {
  Write(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
}

/// Logs an error that names the exception and where it was caught. A cancellation is no error and is not logged.
void Exception(std::string_view origin, const std::exception_ptr& error = std::current_exception());

}  // namespace Log

/// While it exists, and is the newest of its kind, it receives the log in place of standard error.
class LogCapture {
 public:
  using Sink = std::function<void(LogLevel, std::string_view)>;

  explicit LogCapture(Sink sink);
  ~LogCapture();
  LogCapture(const LogCapture&) = delete;
  LogCapture& operator=(const LogCapture&) = delete;

 private:
  friend void Log::Write(LogLevel, std::string_view);
  Sink sink;
};

/// The name of a type as it is written in the code.
std::string TypeName(const std::type_info& type);
std::string MessageOf(const std::exception_ptr& error);

/// Runs a callback so that an exception ends only that callback.
template <class Callback>
void Guarded(std::string_view origin, Callback&& callback) {
  try {
    callback();
  } catch (...) {
    Log::Exception(origin);
  }
}
