/*
 * Sends each line to the newest LogCapture or, while there is none, to a console logger on
 * standard error. Captures join a shared list when they are made and leave it when destroyed, so
 * an older one then takes over again. Exceptions are turned into text here as well.
 */
#include "platform/core/log.h"

#include <cxxabi.h>
#include <spdlog/logger.h>
#include <spdlog/sinks/stdout_color_sinks.h>

#include <cstdlib>
#include <memory>
#include <vector>

#include "platform/core/cancel.h"

namespace {

// The log outlives every Engine, so that it can report on one's start and end.
std::vector<LogCapture*>& Captures() {
  // Never deleted, so that a static's destructor can still log at exit.
  static auto* captures = new std::vector<LogCapture*>;
  return *captures;
}

spdlog::logger& Console() {
  static auto* console = [] {
    auto* logger = new spdlog::logger("game", std::make_shared<spdlog::sinks::stderr_color_sink_mt>());
    logger->set_pattern("%T.%e %^%l%$: %v");
    return logger;
  }();
  return *console;
}

spdlog::level::level_enum ConsoleLevel(LogLevel level) {
  if (level == LogLevel::Error) return spdlog::level::err;
  return level == LogLevel::Warning ? spdlog::level::warn : spdlog::level::info;
}

}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
  if (Captures().empty()) {
    Console().log(ConsoleLevel(level), spdlog::string_view_t(text.data(), text.size()));
  } else {
    Captures().back()->sink(level, text);
  }
}

void Log::Exception(std::string_view origin, const std::exception_ptr& error) {
  if (!IsCancellation(error)) Error("{} (in {})", MessageOf(error), origin);
}

LogCapture::LogCapture(Sink sink) : sink(std::move(sink)) { Captures().push_back(this); }

// Erased by address, not popped, so captures may end in any order.
LogCapture::~LogCapture() { std::erase(Captures(), this); }

std::string TypeName(const std::type_info& type) {
  // The demangled name comes from malloc, hence free; on failure it is null and the raw name
  // serves.
  const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                         &std::free);
  return name ? name.get() : type.name();
}

std::string MessageOf(const std::exception_ptr& error) {
  try {
    // Rethrowing gives access to the exception's type; a null pointer must not be rethrown and
    // yields an empty text.
    if (error) std::rethrow_exception(error);
    return {};
  } catch (const std::exception& exception) {
    return exception.what();
  } catch (...) {
    return "Unknown exception";
  }
}
