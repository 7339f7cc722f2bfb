#include "platform/core/paths.h"

#include <cstdlib>
#include <stdexcept>

#include "platform/core/global.h"

namespace {

struct DataFolder {
  std::filesystem::path path;
};

/// An installed game has its files in share/games/, beside the folder of its program, and any other where it was built.
std::filesystem::path Find(const char* name, const char* built) {
  const auto program = std::filesystem::read_symlink("/proc/self/exe");
  const auto installed = program.parent_path().parent_path() / "share/games/gloamblade" / name;
  if (std::filesystem::exists(installed)) return installed;
  if (std::filesystem::exists(built)) return built;
  throw std::runtime_error(std::string("The game's files are no longer in ") + built +
                           ". Build it again where its checkout is now, or install it (see README.md)");
}

}  // namespace

const std::filesystem::path& Paths::Assets() {
  static const std::filesystem::path path = Find("assets", SOURCE_DIR "/assets");
  return path;
}

const std::filesystem::path& Paths::Generated() {
  static const std::filesystem::path path = Find("generated", GENERATED_DIR);
  return path;
}

const std::filesystem::path& Paths::Data() {
  const auto& path = Global<DataFolder>().path;
  if (path.empty()) throw std::logic_error("No data folder was given to the engine");
  return path;
}

void Paths::SetData(std::filesystem::path folder) {
  if (!folder.empty()) std::filesystem::create_directories(folder);
  Global<DataFolder>().path = std::move(folder);
}

std::filesystem::path Paths::DefaultData() {
  // A relative path counts as none, or the saves would be elsewhere after a start from another folder.
  const char* dataHome = std::getenv("XDG_DATA_HOME");
  if (dataHome && *dataHome == '/') return std::filesystem::path(dataHome) / "gloamblade";
  const char* home = std::getenv("HOME");
  if (!home || !*home) throw std::runtime_error("Neither XDG_DATA_HOME nor HOME is set; pass --data DIR");
  return std::filesystem::path(home) / ".local/share/gloamblade";
}
