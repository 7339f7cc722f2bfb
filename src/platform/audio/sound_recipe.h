#pragma once

#include <functional>
#include <string_view>
#include <vector>

/// A frequency that glides from one value to another over the life of a layer.
struct Sweep {
  float from = 0;
  float to = 0;
};

/// One oscillator with its envelope and filter. docs/sound.md says what each word of a recipe does.
struct SoundLayer {
  enum class Wave { Sine, Triangle, Square, Saw, Noise };
  enum class Filter { None, Low, High, Band };

  Wave wave = Wave::Sine;
  Sweep hz{440, 440};
  float gain = 0.5f;
  float delay = 0;
  float attack = 0.003f;
  float hold = 0;
  float decay = 0.2f;
  float sustain = 0;  // the level kept while a note of the music is held
  float release = 0.1f;
  Filter filter = Filter::None;
  Sweep cutoff;
  float resonance = 0.7f;
  float fmRatio = 0;
  float fmDepth = 0;
  float vibratoHz = 0;
  float vibratoDepth = 0;
  float tremoloHz = 0;
  float tremoloDepth = 0;
  float detune = 0;
  float drive = 0;
  float pan = 0;
  float reverb = 0.1f;
  float vary = 0;
};

using SoundRecipe = std::vector<SoundLayer>;

/// Gives the recipe of a name, or throws.
using RecipeLookup = std::function<SoundRecipe(std::string_view name)>;

/// Reads a line such as "noise band 900>3200 decay 0.15 + thud gain 0.5". Throws if it is malformed.
SoundRecipe ParseSoundRecipe(std::string_view line, const RecipeLookup& lookup);

/// The frequency of a note name such as "A4" or "F#2". Throws if it is not one.
float NoteFrequency(std::string_view note);
