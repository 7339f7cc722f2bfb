#include "platform/storage/json_file.h"

#include "platform/core/log.h"
#include "platform/storage/files.h"

namespace fs = std::filesystem;

namespace {

fs::path AsideName(const fs::path& path, int number) { return fmt::format("{}.unreadable-{}", path.string(), number); }

int FirstFreeNumber(const fs::path& path) {
  int number = 1;
  while (fs::exists(AsideName(path, number))) ++number;
  return number;
}

}  // namespace

Json JsonFile::Load(const fs::path& path) {
  try {
    Json content = Json::Parse(Files::Read(path).value_or("{}"));
    if (!content.IsObject()) content.Expected("an object");
    return content;
  } catch (const std::exception& error) {
    const fs::path aside = AsideName(path, FirstFreeNumber(path));
    fs::rename(path, aside);
    Log::Error("{} is unreadable and was set aside as {}: {}", path.string(), aside.filename().string(), error.what());
    return Json::Object();
  }
}

void JsonFile::KeepCopy(const fs::path& path, std::string_view problem) {
  const std::string content = Files::Read(path).value_or("");
  // One copy serves for all that is wrong with the same content.
  int number = FirstFreeNumber(path) - 1;
  if (Files::Read(AsideName(path, number)) != content) Files::WriteAtomically(AsideName(path, ++number), content);
  Log::Error("{} is partly unreadable, and a copy was set aside as {}: {}", path.string(),
             AsideName(path, number).filename().string(), problem);
}

bool JsonFile::Store(const fs::path& path, std::string_view text) {
  try {
    Files::WriteAtomically(path, text);
    return true;
  } catch (const std::system_error& error) {
    Log::Error("Could not save {}: {}", path.filename().string(), error.what());
    return false;
  }
}
