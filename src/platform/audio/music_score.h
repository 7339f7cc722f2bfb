#pragma once

#include <string_view>
#include <vector>

#include "platform/audio/sound_recipe.h"

/// A note of a pattern. Times are in bars, from the start of the note's own bar.
struct PatternNote {
  float start = 0;
  float length = 0;
  int degree = 0;  // steps of the scale above the key note, or above the chord's root
  int octave = 0;
  bool pitched = true;
  float gain = 1;
};

/// Bars of notes that repeat for as long as the music plays.
using NotePattern = std::vector<std::vector<PatternNote>>;

/// Reads a line such as "1 - 3 5 | 8 . 1/3/5 -". Throws if it is malformed.
NotePattern ParseNotePattern(std::string_view line);

/// The semitones of a named scale, such as "minor". Throws if there is none of that name.
std::vector<int> ScaleNamed(std::string_view name);

/// A piece of music, ready to play.
struct MusicScore {
  struct Line {
    SoundRecipe instrument;
    NotePattern bars;
    bool followsChords = false;
  };

  /// How much a note of the given bar raises its instrument, which is written for A4.
  float Pitch(const Line& line, const PatternNote& note, size_t bar) const;

  float barSeconds = 2;
  float keyHz = 440;
  float gain = 1;
  std::vector<int> scale;
  NotePattern chords;
  std::vector<Line> lines;
};
