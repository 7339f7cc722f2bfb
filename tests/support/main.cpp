/*
 * Runs the tests with a listener that gives each one a fresh log. Logged lines pass through the
 * capture into TestLog::Write, which fails the test at once on an error that was not allowed.
 * ExpectError, AllowError and CountLogged work on the same log, so they need a running test.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <optional>
#include <vector>

#include "platform/scene/engine.h"
#include "support/logged.h"

namespace {

struct TestLog {
  struct Line {
    LogLevel level;
    std::string text;
  };

  void Write(LogLevel level, std::string_view text) {
    lines.push_back({level, std::string(text)});
    const auto matches = [&](const std::string& part) { return text.find(part) != std::string_view::npos; };
    if (level == LogLevel::Error && std::ranges::none_of(allowed, matches)) ADD_FAILURE() << "Logged error: " << text;
  }

  std::vector<Line> lines;
  std::vector<std::string> allowed;
  std::vector<std::string> expected;
  // Declared last, so the lists exist before the first line can arrive and until the capture is
  // gone.
  LogCapture capture{[this](LogLevel level, std::string_view text) { Write(level, text); }};
};

std::optional<TestLog> testLog;

/// Gives each test its own log and a clean engine state.
class TestIsolation : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { testLog.emplace(); }

  void OnTestEnd(const testing::TestInfo&) override {
    // Comes before the checks and the reset, so errors logged during the shutdown still count.
    ShutDownEngineState();
    for (const std::string& text : testLog->expected) {
      if (CountLogged(LogLevel::Error, text) == 0) ADD_FAILURE() << "No error was logged that contains: " << text;
    }
    testLog.reset();
  }
};

}  // namespace

void AllowError(std::string text) { testLog->allowed.push_back(std::move(text)); }

void ExpectError(std::string text) {
  testLog->expected.push_back(text);
  // An expected error must also be allowed, or Write would fail the test when it comes.
  AllowError(std::move(text));
}

int CountLogged(LogLevel level, std::string_view text) {
  return static_cast<int>(std::ranges::count_if(testLog->lines, [&](const TestLog::Line& line) {
    return line.level == level && line.text.find(text) != std::string::npos;
  }));
}

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  // The listener list takes ownership of the object.
  testing::UnitTest::GetInstance()->listeners().Append(new TestIsolation);
  return RUN_ALL_TESTS();
}
