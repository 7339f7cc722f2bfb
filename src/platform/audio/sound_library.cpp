/*
 * Turns the sound and music files into ready recipes and scores. Collect first gathers the entries
 * of all files by name, so that the constructor can read them in any order while ReadRecipe and
 * WithBase look up the entries that others build on. An entry that fails with a JsonError becomes
 * a problem without stopping the rest, and the asset check reports these along with unknown sound
 * names in templates and themes.
 */
#include "platform/audio/sound_library.h"

#include "platform/assets/asset_check.h"
#include "platform/assets/asset_fault.h"
#include "platform/assets/assets.h"
#include "platform/data/json.h"

namespace {

constexpr int kBeatsPerBar = 4;
constexpr int kLongestChain = 16;

struct Entry {
  std::string file;
  // Points into the JSON of the files given to Collect, which must outlive the entries.
  const Json* value;
};
using Entries = std::map<std::string, Entry, std::less<>>;

Entries Collect(const std::vector<SoundLibrary::File>& files, std::vector<std::string>& problems) {
  Entries entries;
  for (const auto& file : files) {
    for (const auto& [name, value] : file.entries.Members()) {
      const auto [first, isNew] = entries.emplace(name, Entry{file.name, &value});
      if (!isNew) problems.push_back(fmt::format("{}: {}: it is also in {}", file.name, name, first->second.file));
    }
  }
  return entries;
}

/// Has `read` read the entry of this name, which takes the blame for what goes wrong.
template <class Read>
auto ReadEntry(const Entries& entries, std::string_view name, int depth, Read read) {
  const auto entry = entries.find(name);
  if (entry == entries.end()) throw std::invalid_argument(fmt::format("nothing is named \"{}\"", name));
  // The depth grows by one with each recipe or base looked up inside another. An entry that names
  // itself would otherwise recurse without end.
  if (depth > kLongestChain) throw std::invalid_argument(fmt::format("\"{}\" builds on itself", name));
  return InAsset(entry->second.file, name, [&] { return read(*entry->second.value); });
}

SoundRecipe ReadRecipe(const Entries& recipes, const Json& line, int depth = 0) {
  // The parser calls back for a term that does not start with a wave. The entry it names is parsed
  // anew at each use.
  return ParseSoundRecipe(line.AsString(), [&](std::string_view name) {
    return ReadEntry(recipes, name, depth, [&](const Json& other) { return ReadRecipe(recipes, other, depth + 1); });
  });
}

Json WithBase(const Entries& pieces, Json piece, int depth = 0) {
  // Taken out of this call's own copy, because ReadScore would refuse a field named "base". The
  // base is completed first, then the piece is merged into it.
  const Json base = piece.Remove("base");
  if (base.IsNull()) return piece;
  Json merged =
      ReadEntry(pieces, base.AsString(), depth, [&](const Json& other) { return WithBase(pieces, other, depth + 1); });
  merged.Merge(piece);
  return merged;
}

MusicScore ReadScore(const Entries& recipes, const Json& piece) {
  // With these defaults Pitch has a scale and a chord bar to divide by even when the piece names
  // neither.
  MusicScore score{.scale = ScaleNamed("minor"), .chords = ParseNotePattern("1")};
  for (const auto& [name, value] : piece.Members()) {
    if (name == "tempo") {
      if (value.AsFloat() < 20 || value.AsFloat() > 400) value.Expected("a tempo from 20 to 400");
      // A tempo of 120 gives 4 * 60 / 120, so 2 seconds a bar. The range checked above also rules
      // out dividing by 0.
      score.barSeconds = kBeatsPerBar * 60 / value.AsFloat();
    } else if (name == "key") {
      score.keyHz = NoteFrequency(value.AsString());
    } else if (name == "scale") {
      score.scale = ScaleNamed(value.AsString());
    } else if (name == "volume") {
      score.gain = value.AsFloat();
    } else if (name == "chords") {
      score.chords = ParseNotePattern(value.AsString());
    } else if (name == "backing" || name == "lines") {
      // Each line is an array of a recipe and a pattern, and only those under "backing" move with
      // the chords.
      for (const auto& [_, line] : value.Members()) {
        if (line.IsNull()) continue;
        score.lines.push_back({.instrument = ReadRecipe(recipes, line.Items().at(0)),
                               .bars = ParseNotePattern(line.Items().at(1).AsString()),
                               .followsChords = name == "backing"});
      }
    } else {
      throw std::invalid_argument(fmt::format("unknown field \"{}\"", name));
    }
  }
  return score;
}

std::vector<SoundLibrary::File> FilesIn(std::string_view folder) {
  std::vector<SoundLibrary::File> files;
  for (const std::string& key : Assets::KeysIn(folder)) files.push_back({Assets::FileOf(key), Assets::LoadJson(key)});
  return files;
}

/// Whichever component has it, a field `sound` names one.
std::vector<std::string> SoundsNamedIn(const Json& json) {
  std::vector<std::string> names;
  const auto add = [&](const Json& part) { std::ranges::copy(SoundsNamedIn(part), std::back_inserter(names)); };
  if (json.IsArray()) std::ranges::for_each(json.Items(), add);
  if (!json.IsObject()) return names;
  for (const auto& [member, value] : json.Members()) {
    if (member == "sound" && value.IsString() && !value.AsString().empty()) names.push_back(value.AsString());
    // The search goes on into the value whatever its name, so a sound is found at any depth.
    add(value);
  }
  return names;
}

}  // namespace

SoundLibrary::SoundLibrary(const std::vector<File>& soundFiles, const std::vector<File>& musicFiles) {
  const auto readEach = [&](const Entries& entries, auto read) {
    for (const auto& [name, entry] : entries) {
      try {
        InAsset(entry.file, name, [&] { read(name, *entry.value); });
      } catch (const JsonError& error) {
        // The same message can come up again through entries that build on a broken one; it is
        // listed once.
        if (std::ranges::count(problems, error.what()) == 0) problems.emplace_back(error.what());
      }
    }
  };
  const Entries recipes = Collect(soundFiles, problems);
  const Entries pieces = Collect(musicFiles, problems);
  readEach(recipes,
           [&](const std::string& name, const Json& line) { sounds.emplace(name, ReadRecipe(recipes, line)); });
  readEach(pieces, [&](const std::string& name, const Json& piece) {
    // Each piece has a single score object, and the mixer uses its pointer as the key for where
    // the piece was left.
    music.emplace(name, std::make_shared<MusicScore>(ReadScore(recipes, WithBase(pieces, piece))));
  });
}

const SoundLibrary& SoundLibrary::Shipped() {
  // Read on the first call and then kept, so what FindSound points to stays valid as long as this
  // library lives.
  static const SoundLibrary kShipped(FilesIn("sounds"), FilesIn("music"));
  return kShipped;
}

const SoundRecipe* SoundLibrary::FindSound(std::string_view name) const {
  const auto found = sounds.find(name);
  return found == sounds.end() ? nullptr : &found->second;
}

std::shared_ptr<const MusicScore> SoundLibrary::FindMusic(std::string_view name) const {
  const auto found = music.find(name);
  return found == music.end() ? nullptr : found->second;
}

ASSET_CHECK(Sounds) {
  const SoundLibrary library(FilesIn("sounds"), FilesIn("music"));
  for (const std::string& problem : library.Problems()) check.Fail(problem);
  for (const char* folder : {"templates", "theme"}) {
    check.Each(folder, [&](const std::string& key) {
      for (const std::string& name : SoundsNamedIn(Assets::LoadJson(key))) {
        if (!library.FindSound(name)) check.Fail(key, fmt::format("unknown sound \"{}\"", name));
      }
    });
  }
}
