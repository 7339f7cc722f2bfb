#pragma once

#include <memory>
#include <optional>
#include <string>

#include "platform/host/launch.h"

namespace CLI {
class App;
}

/// The options of a program that runs the game: those of `LaunchOptions`, and any of its own.
class CommandLine {
 public:
  CommandLine(std::string description, LaunchOptions& options);
  ~CommandLine();

  /// A name without dashes is a positional argument.
  void Add(std::string name, std::string valueName, std::string& value, std::string help);
  void Add(std::string name, std::string valueName, int& value, std::string help);
  void AddFlag(std::string name, bool& value, std::string help);
  void SetFooter(std::string text);

  /// The exit code if the program should end here, after printing the help or a mistake.
  std::optional<int> Parse(int argc, char** argv);

 private:
  std::unique_ptr<CLI::App> app;
};
