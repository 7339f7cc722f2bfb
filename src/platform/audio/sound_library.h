#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/audio/music_score.h"

class Json;

/// Every sound and piece of music by name. Recipes may build on each other across files, in any order.
class SoundLibrary {
 public:
  struct File {
    std::string name;
    const Json& entries;
  };

  /// An entry that cannot be read is left out and listed in `Problems`.
  SoundLibrary(const std::vector<File>& soundFiles, const std::vector<File>& musicFiles);

  /// What assets/sounds and assets/music hold.
  static const SoundLibrary& Shipped();

  /// Null when there is none of that name.
  const SoundRecipe* FindSound(std::string_view name) const;
  std::shared_ptr<const MusicScore> FindMusic(std::string_view name) const;

  const std::vector<std::string>& Problems() const { return problems; }

 private:
  std::map<std::string, SoundRecipe, std::less<>> sounds;
  std::map<std::string, std::shared_ptr<const MusicScore>, std::less<>> music;
  std::vector<std::string> problems;
};
