/*
 * Turns files into JSON objects and back, and decides which failures are survivable. Damaged
 * content is set aside and replaced by an empty object, while failures to reach or read the file
 * go to the caller.
 */
#include "platform/storage/json_file.h"

#include "platform/core/log.h"
#include "platform/storage/files.h"

namespace fs = std::filesystem;

Json JsonFile::Load(const fs::path& path, const std::function<void()>& onDamage) {
  // Without this, a link whose target is gone would pass for a missing file and load as empty.
  Files::RequireWithinReach(path);
  // Outside the try block, so a disk error does not get an intact file set aside.
  const std::string text = Files::Read(path).value_or("{}");
  try {
    Json content = Json::Parse(text);
    if (!content.IsObject()) content.Expected("an object");
    return content;
  } catch (const std::exception& error) {
    // The renaming happens while the message is built. If it throws, neither `onDamage` nor the
    // empty object follows.
    Log::Error("{} is unreadable and was set aside as {}: {}", path.string(), Files::SetAside(path), error.what());
    if (onDamage) onDamage();
    return Json::Object();
  }
}

void JsonFile::KeepCopy(const fs::path& path, std::string_view problem) {
  Log::Error("{} is partly unreadable, and a copy was set aside as {}: {}", path.string(), Files::CopyAside(path),
             problem);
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
