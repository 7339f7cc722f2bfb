/*
 * Keeps all values as one JSON object in memory, held by a global PreferenceFile that loads it
 * when created. Getters read that object; setters go through ValuesToChange(), which marks it as
 * changed. Flush() writes the main file at once and then the copy in the background. On loading,
 * the copy stands in when the main file is missing, damaged or shares no key with it.
 */
#include "platform/storage/preferences.h"

#include <algorithm>
#include <climits>

#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/storage/background_write.h"
#include "platform/storage/files.h"
#include "platform/storage/json_file.h"

namespace Preferences {
namespace {

/// Twice, since some values cannot be had again: payments under way, the way into the player's account.
class PreferenceFile : public Object {
 public:
  PreferenceFile() {
    FrameLoop::OnAppPause().Subscribe(this, [this](bool paused) {
      if (paused) Flush();
    });
  }

  // Here and not in the quit event, so that what components store as they are destroyed is kept too.
  ~PreferenceFile() override { Flush(); }

  const Json& Values() const { return values; }
  // Counts as a change even if the caller then stores an equal value, so call it only to write.
  Json& ValuesToChange() {
    changed = true;
    return values;
  }

  bool Flush() {
    // A background write may still be busy with either file, so it has to end before this one
    // starts.
    background.Finish();
    if (!changed) return true;
    const std::string text = values.Dump();
    // After a failure the mark stays, and the next Flush() tries again.
    changed = !JsonFile::Store(path, text);
    // The copy is touched only once the main file is safely stored, so the two are never being
    // replaced at the same time.
    if (!changed) background.Start(copy, text);
    return !changed;
  }

  /// The changes still count as unsaved, in case that this fails.
  void StoreInBackground() { background.Start(path, values.Dump(), copy); }

  void KeepCopy(std::string_view problem) {
    // Brings the file up to date first, so that the copy set aside also holds the changes made
    // since the last save.
    Flush();
    JsonFile::KeepCopy(path, problem);
  }

 private:
  Json Load() const {
    // Loading gives an empty object for a missing file too, so whether it exists has to be asked
    // beforehand.
    bool isWhole = std::filesystem::exists(path);
    Json found = JsonFile::Load(path, [&] { isWhole = false; });
    Json kept = JsonFile::Load(copy);
    const auto isFound = [&](const JsonMember& value) { return found.Has(value.name); };
    // A readable file can still be the wrong one. If the copy holds "a" and "b" and the file only
    // "c", the file is set aside and the copy used; a file that also holds "a" is kept. An empty
    // copy proves nothing.
    if (isWhole && !kept.Members().empty() && std::ranges::none_of(kept.Members(), isFound)) {
      Log::Error("{} has nothing of this game's and was set aside as {}", path.string(), Files::SetAside(path));
      isWhole = false;
    }
    return isWhole ? found : kept;
  }

  // Both paths must stay above `values`, whose initializer calls Load() and reads them.
  std::filesystem::path path = Files::InDataFolder("preferences.json");
  std::filesystem::path copy = Files::InDataFolder("preferences.copy.json");
  Json values = Load();
  bool changed = false;
  BackgroundWrite background;
};

const Json& Value(std::string_view key) { return Global<PreferenceFile>().Values()[key]; }

Json& ValuesToChange() { return Global<PreferenceFile>().ValuesToChange(); }

}  // namespace

int GetInt(std::string_view key, int fallback) {
  const Json& value = Value(key);
  // The range is checked as a double before converting, so 3000000000 gives the fallback instead
  // of a wrong int.
  return value.IsInteger() && value.AsDouble() >= INT_MIN && value.AsDouble() <= INT_MAX ? value.AsInt() : fallback;
}

float GetFloat(std::string_view key, float fallback) { return Value(key).IsNumber() ? Value(key).AsFloat() : fallback; }

std::string GetString(std::string_view key, std::string_view fallback) {
  return Value(key).IsString() ? Value(key).AsString() : std::string(fallback);
}

void SetInt(std::string_view key, int value) { ValuesToChange()[key] = value; }

void SetFloat(std::string_view key, float value) { ValuesToChange()[key] = value; }

void SetString(std::string_view key, std::string_view value) { ValuesToChange()[key] = value; }

bool HasKey(std::string_view key) { return Global<PreferenceFile>().Values().Has(key); }

void DeleteKey(std::string_view key) {
  // Asking first keeps the deletion of an absent key from marking the file as changed.
  if (HasKey(key)) ValuesToChange().Remove(key);
}

void DeleteAll() { ValuesToChange() = Json::Object(); }

bool Save() { return Global<PreferenceFile>().Flush(); }

void SaveInBackground() { Global<PreferenceFile>().StoreInBackground(); }

void KeepCopy(std::string_view problem) { Global<PreferenceFile>().KeepCopy(problem); }

}  // namespace Preferences
