/*
 * Reads note patterns and scales from text and works out how far a note raises its instrument.
 * Parsing gives each pitched note a degree counted from 0 and an octave, with start and length as
 * fractions of a bar; Pitch later adds the chord's root and looks the sum up in the scale.
 * Patterns come out with at least one bar, because bar numbers are taken modulo their size.
 */
#include "platform/audio/music_score.h"

#include "platform/text/number_text.h"
#include "platform/text/strings.h"

namespace {

constexpr float kSoftNoteGain = 0.5f;

/// A player leans on the first beat of a bar, and least on what lies between the beats. Drums write their own accents.
float Accent(size_t step, size_t steps) {
  constexpr size_t kBeats = 4;
  if (step == 0) return 1.1f;
  // In a bar of 8 steps the even ones lie on a beat: 2 * 4 % 8 is 0, but 1 * 4 % 8 is 4.
  return step * kBeats % steps == 0 ? 1 : 0.88f;
}

PatternNote ParseNote(std::string_view word) {
  if (word == "x" || word == "o") return {.pitched = false, .gain = word == "x" ? 1 : kSoftNoteGain};
  PatternNote note;
  // So "3,," is the third degree, two octaves down.
  for (; word.ends_with('\'') || word.ends_with(','); word.remove_suffix(1)) note.octave += word.back() == ',' ? -1 : 1;
  note.degree = Parse<int>(word) - 1;
  if (note.degree < 0) throw std::invalid_argument("notes count from 1");
  return note;
}

}  // namespace

NotePattern ParseNotePattern(std::string_view line) {
  NotePattern bars;
  size_t soundingBar = 0;
  size_t sounding = 0;  // how many notes, at the end of that bar, a "-" would lengthen
  for (std::string_view text : Strings::SplitNonEmpty(line, "|")) {
    const auto steps = Strings::SplitNonEmpty(text, " ");
    const float step = 1 / static_cast<float>(std::max<size_t>(steps.size(), 1));
    bars.emplace_back();
    for (size_t i = 0; i < steps.size(); ++i) {
      if (steps[i] == "-") {
        // The step is that of the bar with the dash, and a note held over the bar line can become
        // longer than a bar. The bar is found by index because adding bars may move them in
        // memory.
        for (PatternNote& note : std::span(bars[soundingBar]).last(sounding)) note.length += step;
        continue;
      }
      soundingBar = bars.size() - 1;
      // A rest ends the notes before it, so a dash right after it lengthens nothing.
      sounding = 0;
      if (steps[i] == ".") continue;
      for (std::string_view word : Strings::SplitNonEmpty(steps[i], "/")) {
        PatternNote& note = bars.back().emplace_back(ParseNote(word));
        note.start = step * static_cast<float>(i);
        note.length = step;
        if (note.pitched) note.gain *= Accent(i, steps.size());
        ++sounding;
      }
    }
  }
  if (bars.empty()) bars.emplace_back();
  return bars;
}

std::vector<int> ScaleNamed(std::string_view name) {
  static const std::map<std::string_view, std::vector<int>> kScales = {
      {"major", {0, 2, 4, 5, 7, 9, 11}},  {"minor", {0, 2, 3, 5, 7, 8, 10}},      {"harmonic", {0, 2, 3, 5, 7, 8, 11}},
      {"dorian", {0, 2, 3, 5, 7, 9, 10}}, {"phrygian", {0, 1, 3, 5, 7, 8, 10}},   {"lydian", {0, 2, 4, 6, 7, 9, 11}},
      {"desert", {0, 1, 4, 5, 7, 8, 10}}, {"mixolydian", {0, 2, 4, 5, 7, 9, 10}},
  };
  const auto scale = kScales.find(name);
  if (scale == kScales.end()) throw std::invalid_argument(fmt::format("unknown scale \"{}\"", name));
  return scale->second;
}

float MusicScore::Pitch(const Line& line, const PatternNote& note, size_t bar) const {
  if (!note.pitched) return 1;
  PatternNote root;
  if (line.followsChords) {
    // The last chord note that has begun by then is the root; if none has, it stays the key note.
    for (const PatternNote& chord : chords[bar % chords.size()]) {
      if (chord.start <= note.start) root = chord;
    }
  }
  // In minor, degree 4 on a root of degree 4 gives 8, which is one octave and degree 1, so 14
  // semitones.
  const auto [octaves, degree] = std::div(root.degree + note.degree, static_cast<int>(scale.size()));
  const int semitones = 12 * (octaves + root.octave + note.octave) + scale[degree];
  return keyHz / 440 * std::exp2(static_cast<float>(semitones) / 12);
}
