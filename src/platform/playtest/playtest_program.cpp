/*
 * Turns the command line into up to three jobs: checking the assets, playing a script or random
 * moves, and drawing the gallery. Each job goes through Play, which sets up data folder, lock,
 * error log and engine for one run, and turns whatever is thrown into a printed message and a
 * false answer. Jobs that need another scene change their own copy of the request. The exit code
 * tells whether all the jobs asked for went well.
 */
#include "platform/playtest/playtest_program.h"

#include <iostream>

#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/log.h"
#include "platform/host/command_line.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/monkey.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/storage/data_folder_lock.h"
#include "platform/storage/files.h"
#include "platform/storage/temporary_folder.h"
#include "platform/text/strings.h"

namespace {

struct Request {
  LaunchOptions launch;
  std::string script;
  std::string galleryFolder;
  std::string only;
  bool allShapes = false;
  int monkeySteps = 0;
  bool checkAssets = false;
  bool verbose = false;
};

// Collects errors as they are logged and judges them when Check is called, so an error can still
// be allowed between the two.
class LoggedErrors final : public IErrorJudge {
 public:
  LoggedErrors(bool verbose, bool printsWarnings) : verbose(verbose), printsWarnings(printsWarnings) {}

  void Allow(std::string text) override { allowed.push_back(std::move(text)); }

  void Check() override {
    // Taking the list out first means that an error is judged once. After a throw the rest of the
    // list is gone too, so a later Check does not report it again.
    for (const std::string& error : std::exchange(errors, {})) {
      if (std::ranges::none_of(allowed, [&](const std::string& text) { return Strings::Contains(error, text); })) {
        throw PlaytestFailure("an error was logged: " + error);
      }
    }
  }

 private:
  bool verbose;
  bool printsWarnings;
  std::vector<std::string> allowed;
  std::vector<std::string> errors;
  // Declared last, so that it starts after the lists and flags its callback uses, and ends before
  // they are destroyed.
  LogCapture capture{[this](LogLevel level, std::string_view text) {
    if (level == LogLevel::Error) errors.emplace_back(text);
    if (verbose || (printsWarnings && level == LogLevel::Warning)) fmt::print(stderr, "{}\n", text);
  }};
};

/// Starts the game, plays it and quits. What goes wrong is printed, and the answer is false.
bool Play(const Request& request, const GameStart& start, const std::function<void(Playtest&)>& play) {
  try {
    LaunchOptions launch = request.launch;
    // The order of these locals matters, as they are destroyed from the last to the first: the
    // engine goes while errors are still captured, the lock is held until the engine has gone, and
    // the temporary folder goes last.
    const TemporaryFolder freshData;
    if (launch.dataFolder.empty()) launch.dataFolder = freshData.Path();
    const DataFolderLock lock(launch.dataFolder);
    // Asset checks print warnings even without --verbose.
    LoggedErrors errors(request.verbose, request.checkAssets);
    std::optional<Engine> engine;
    Playtest playtest(engine, errors, launch, start);
    try {
      play(playtest);
    } catch (...) {
      // A failed run quits like any other, so that its clock is noted in the data folder, before
      // the failure goes on to the outer catch.
      playtest.Quit();
      throw;
    }
    playtest.Quit();
    // No frame follows the quit to judge the errors logged during it, so this does.
    errors.Check();
    return true;
  } catch (...) {
    fmt::print(stderr, "{}\n", MessageOf(std::current_exception()));
    return false;
  }
}

std::string ReadScript(const std::string& path) {
  if (const auto script = Files::Read(path)) return *script;
  throw PlaytestFailure("There is no script " + path);
}

bool PlayScript(const Request& request, const GameStart& start) {
  return Play(request, start, [&](Playtest& playtest) {
    if (request.script == "-") {
      playtest.RunScript(std::cin, request.script);  // so that somebody can look at a screenshot before the next line
    } else if (!request.script.empty()) {
      playtest.RunScript(ReadScript(request.script), request.script);
    }
    // Goes on from the state in which the script left the game. With 0 steps it does nothing.
    RunMonkey(playtest, request.monkeySteps, request.launch.seed);
  });
}

bool CheckAllAssets(Request request, const GameStart& start) {
  request.launch.scene = Gallery::Entry().scene;
  return Play(request, start, [](Playtest&) {
    // Runs inside Play because the check needs a started game; the problems are thrown together as
    // one message.
    const std::vector<std::string> problems = CheckAssets();
    if (!problems.empty()) throw PlaytestFailure(Strings::Join(problems, "\n"));
    fmt::print("The assets are in order.\n");
  });
}

bool DrawGallery(Request request, const GameStart& start) {
  std::vector<Gallery::Entry> entries;
  // This first run starts no game: its start function is empty, and the engine is there just to
  // list the entries.
  if (!Play(request, [](const LaunchOptions&) {}, [&](Playtest&) { entries = Gallery::Entries(); })) return false;
  std::erase_if(entries, [&](const Gallery::Entry& entry) { return !Strings::Contains(entry.name, request.only); });
  // If no picture's name matches, the text may still be the name of an asset, which is then drawn
  // as a layout.
  if (entries.empty() && Assets::Exists(request.only)) entries.push_back(Gallery::Layout(request.only));
  if (entries.empty()) fmt::print(stderr, "No picture of the gallery has \"{}\" in its name\n", request.only);

  // Having nothing to draw counts as a failure.
  bool allDrawn = !entries.empty();
  for (const Gallery::Entry& entry : entries) {
    const auto file = std::filesystem::path(request.galleryFolder) / (entry.name + ".png");
    request.launch.scene = entry.scene;
    // Every picture gets a run of its own, so one that fails does not keep the next from being
    // drawn. Without --data, each also starts on fresh data.
    const bool drawn = Play(request, start, [&](Playtest& playtest) { entry.Draw(playtest, file, request.allShapes); });
    fmt::print(drawn ? stdout : stderr, "{}{}\n", file.string(), drawn ? "" : " FAILED");
    allDrawn &= drawn;
  }
  return allDrawn;
}

}  // namespace

int RunPlaytestProgram(int argc, char** argv, const GameStart& start) {
  Request request;
  CommandLine commandLine("Plays the game without a window, on virtual time and, without --data, on fresh data.",
                          request.launch);
  commandLine.Add("script", "FILE", request.script, "One command a line; - reads standard input");
  commandLine.Add("--monkey", "STEPS", request.monkeySteps,
                  "Tap and press at random, after the script if there is one");
  commandLine.AddFlag("--check-assets", request.checkAssets, "Load every asset and resolve every key");
  commandLine.Add("--gallery", "DIR", request.galleryFolder, "Draw every window and every rig's clips");
  commandLine.Add("--only", "TEXT", request.only, "Draw only the pictures with this in their name, or that template");
  commandLine.AddFlag("--shapes", request.allShapes, "Draw each picture of the gallery in 4:3 and 21:9 too");
  commandLine.Add("--language", "CODE", request.launch.language,
                  "What the desktop speaks, such as fr; en unless given");
  commandLine.AddFlag("--verbose", request.verbose, "Print the game's log");
  // The commands have added themselves before main, so the list is complete here.
  commandLine.SetFooter("Commands:\n" + PlaytestCommands::Help());
  // A value means the program should end now with that code; otherwise the request is filled.
  if (const auto exitCode = commandLine.Parse(argc, argv)) return *exitCode;

  const bool plays = !request.script.empty() || request.monkeySteps > 0;
  const bool draws = !request.galleryFolder.empty();
  // --only, --shapes or --language alone ask for no job and end here.
  if (!plays && !draws && !request.checkAssets) {
    fmt::print(stderr, "Nothing to do: see --help\n");
    return EXIT_FAILURE;
  }
  // The jobs run in this order and stop at the first that fails: after a failed script, no gallery
  // is drawn.
  const bool passed = (!request.checkAssets || CheckAllAssets(request, start)) &&
                      (!plays || PlayScript(request, start)) && (!draws || DrawGallery(request, start));
  return passed ? EXIT_SUCCESS : EXIT_FAILURE;
}
