/*
 * Binds command-line options to the fields of `LaunchOptions` through CLI11. Options are
 * registered first, by the constructor and `Add`, and `Parse` then writes into the bound
 * variables, which therefore have to live until it returns.
 */
#include "platform/host/command_line.h"

#include <CLI/CLI.hpp>

namespace {

constexpr int kSmallestSide = 240;
constexpr int kLargestSide = 8192;

void ReadSize(const std::string& text, LaunchOptions& options) {
  std::istringstream in(text);
  char separator = 0;
  // Nothing may follow the height: 1280x720 ends the stream, while 1280x720p leaves a letter and
  // is refused. So is 1280x200, whose shorter side is below 240.
  const bool wellFormed = in >> options.width >> separator >> options.height && separator == 'x' && in.eof();
  const auto [shorter, longer] = std::minmax(options.width, options.height);
  if (!wellFormed || shorter < kSmallestSide || longer > kLargestSide) {
    throw CLI::ValidationError("--size", "expected a size such as 1280x720");
  }
}

// CLI11 takes an empty string as approval and other text as the error to show. An empty address
// passes too.
std::string CheckAddress(const std::string& url) {
  const bool isWhole = url.empty() || url.starts_with("http://") || url.starts_with("https://");
  return isWhole ? "" : "expected an address such as http://127.0.0.1:8470";
}

}  // namespace

CommandLine::CommandLine(std::string description, LaunchOptions& options)
    : app(std::make_unique<CLI::App>(std::move(description))) {
  app->add_option_function<std::string>(
         "--data", [&](const std::string& folder) { options.dataFolder = folder; }, "Where the player's data is kept")
      ->type_name("DIR");
  app->add_option("--backend", options.backendUrl, "Play against a shared back end instead of the one inside the game")
      ->type_name("URL")
      ->check(CheckAddress);
  app->add_option("--seed", options.seed, "Seed the game's randomness")->type_name("N");
  app->add_option_function<std::string>(
         "--size", [&](const std::string& size) { ReadSize(size, options); }, "The size of the picture, in pixels")
      ->type_name("WxH");
  Add("--scene", "NAME", options.scene, "Start in a test scene");
}

CommandLine::~CommandLine() = default;

void CommandLine::Add(std::string name, std::string valueName, std::string& value, std::string help) {
  app->add_option(std::move(name), value, std::move(help))->type_name(std::move(valueName));
}

void CommandLine::Add(std::string name, std::string valueName, int& value, std::string help) {
  app->add_option(std::move(name), value, std::move(help))->type_name(std::move(valueName));
}

void CommandLine::AddFlag(std::string name, bool& value, std::string help) {
  app->add_flag(std::move(name), value, std::move(help));
}

void CommandLine::SetFooter(std::string text) { app->footer(std::move(text)); }

// An empty result means that the program should go on. Otherwise it is the exit code, also after
// --help, which CLI11 reports as an exception: `exit` prints the help and returns 0 for it.
std::optional<int> CommandLine::Parse(int argc, char** argv) {
  try {
    app->parse(argc, argv);
    return std::nullopt;
  } catch (const CLI::ParseError& error) {
    return app->exit(error);
  }
}
