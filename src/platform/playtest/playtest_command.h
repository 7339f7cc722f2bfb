#pragma once

#include <string>
#include <string_view>

class Playtest;

/// In a .cpp file of any layer: adds a command to playtest scripts. Its body is given `playtest` and `words`.
///
///     PLAYTEST_COMMAND(Wait, "wait SECONDS", "lets time pass") { playtest.Wait(words.Seconds()); }
#define PLAYTEST_COMMAND(Name, usage, help)                                                                        \
  static void Run##Name##Command(Playtest& playtest, CommandWords& words);                                         \
  [[maybe_unused]] static const bool kHas##Name##Command = PlaytestCommands::Add(usage, help, Run##Name##Command); \
  static void Run##Name##Command(Playtest& playtest, CommandWords& words)

/// What follows a command on its line. Reading past the end throws PlaytestFailure.
class CommandWords {
 public:
  explicit CommandWords(std::string_view line) : rest(line) {}

  bool AtEnd() const { return rest.empty(); }
  /// Up to the next space, or what stands between double quotes.
  std::string Word();
  /// All that is left, spaces included. It may be empty.
  std::string Rest();
  double Number();
  int Whole() { return static_cast<int>(Number()); }
  /// A number that is not negative.
  double Seconds();
  double SecondsOr(double usual) { return AtEnd() ? usual : Seconds(); }

 private:
  std::string_view rest;
};

namespace PlaytestCommands {

/// The first word of `usage` is the command's name.
bool Add(std::string_view usage, std::string_view help, void (*run)(Playtest&, CommandWords&));
void Run(Playtest& playtest, std::string_view line);
/// One line for each command.
std::string Help();

}  // namespace PlaytestCommands
