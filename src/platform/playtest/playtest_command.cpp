/*
 * Keeps the table of script commands and runs one line of a script against it. Add fills the table
 * during static initialization, through the constants that PLAYTEST_COMMAND defines; Run takes the
 * first word as the name and hands the remaining words to the command's function, which reads them
 * one after another. Each read shortens the view, so the order of reads is the order on the line.
 */
#include "platform/playtest/playtest_command.h"

#include "platform/device/device.h"
#include "platform/playtest/playtest.h"
#include "platform/text/number_text.h"

namespace {

struct Command {
  std::string_view usage;
  std::string_view help;
  void (*run)(Playtest&, CommandWords&);
};

std::map<std::string, Command>& Commands() {
  // Local to the function, so it is built on first use, however early another file's initializer
  // adds to it.
  static std::map<std::string, Command> commands;  // complete before main starts
  return commands;
}

}  // namespace

std::string CommandWords::Word() {
  if (AtEnd()) throw PlaytestFailure("the command is incomplete");
  const bool quoted = rest.starts_with('"');
  rest.remove_prefix(quoted);
  const size_t end = rest.find(quoted ? '"' : ' ');
  if (quoted && end == std::string_view::npos) throw PlaytestFailure("a quote is not closed");
  const std::string word(rest.substr(0, end));
  // For `"a b" c` the word has 3 characters and its closing quote 1, so the search starts at 4 and
  // finds c at 5. At the end of the line it finds nothing, and the minimum leaves the view empty.
  rest.remove_prefix(std::min(rest.find_first_not_of(' ', word.size() + quoted), rest.size()));
  return word;
}

std::string CommandWords::Rest() {
  // Quotes are taken off only if one pair encloses all that is left; `"a" "b"` keeps its quotes.
  const bool oneQuote = rest.starts_with('"') && rest.find('"', 1) == rest.size() - 1;
  return oneQuote ? Word() : std::string(std::exchange(rest, {}));
}

double CommandWords::Number() {
  const std::string word = Word();
  const std::optional<double> number = TryParse<double>(word);
  if (!number || !std::isfinite(*number)) throw PlaytestFailure(fmt::format("\"{}\" is not a number", word));
  return *number;
}

double CommandWords::Seconds() {
  const double seconds = Number();
  if (seconds < 0) throw PlaytestFailure("time does not run backwards");
  return seconds;
}

namespace PlaytestCommands {

bool Add(std::string_view usage, std::string_view help, void (*run)(Playtest&, CommandWords&)) {
  // False if the name is taken, and then the earlier command stays.
  return Commands().emplace(CommandWords(usage).Word(), Command{usage, help, run}).second;
}

void Run(Playtest& playtest, std::string_view line) {
  CommandWords words(line);
  const auto command = Commands().find(words.Word());
  if (command == Commands().end()) throw PlaytestFailure("there is no such command");
  if (Device::IsQuitRequested() && command->first != "restart") throw PlaytestFailure("the game has quit");
  command->second.run(playtest, words);
  // Known only after the command has read its words, so it has already run by then.
  if (!words.AtEnd()) throw PlaytestFailure(fmt::format("too many words for \"{}\"", command->second.usage));
}

std::string Help() {
  std::string help;
  for (const auto& [_, command] : Commands()) help += fmt::format("  {:<34} {}\n", command.usage, command.help);
  return help;
}

}  // namespace PlaytestCommands
