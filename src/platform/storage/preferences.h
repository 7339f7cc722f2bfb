#pragma once

#include <string>
#include <string_view>

/// Small named values that last from one launch to the next. Changes, deletions included, are in memory until Save(),
/// which also runs when the app pauses or quits. A key that is absent or holds another type reads as the fallback. A
/// copy is kept beside the file, and takes its place if that is damaged or gone.
namespace Preferences {

int GetInt(std::string_view key, int fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetString(std::string_view key, std::string_view fallback = "");

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string_view value);

bool HasKey(std::string_view key);
void DeleteKey(std::string_view key);
void DeleteAll();

/// Writes the changes to disk. A failure is reported and gives false; the next call tries again.
bool Save();
/// Does it while the game goes on. Whatever saves next waits for that, and writes the changes again.
void SaveInBackground();

/// Reports a value that cannot be read, and keeps a copy of the whole file (see json_file.h).
void KeepCopy(std::string_view problem);

}  // namespace Preferences
