/*
 * Parses the one-line recipes that describe a sound as layers. A line is split at plus signs; for
 * each term a TermReader starts from a wave or from its own copy of another recipe's layers, then
 * applies the remaining words from left to right to the layers it holds. Words fetch their values
 * through Next, which moves a shared position, so it is the order of reading that ties a value to
 * its word. Malformed text ends in an exception.
 */
#include "platform/audio/sound_recipe.h"

#include "platform/text/number_text.h"
#include "platform/text/strings.h"

namespace {

using Wave = SoundLayer::Wave;
using Filter = SoundLayer::Filter;
using Field = float SoundLayer::*;

const std::map<std::string_view, Wave> kWaves = {{"sine", Wave::Sine},
                                                 {"triangle", Wave::Triangle},
                                                 {"square", Wave::Square},
                                                 {"saw", Wave::Saw},
                                                 {"noise", Wave::Noise}};

const std::map<std::string_view, Filter> kFilters = {
    {"low", Filter::Low}, {"high", Filter::High}, {"band", Filter::Band}};

/// Words that set fields from the numbers after them.
const std::map<std::string_view, std::vector<Field>> kSettings = {
    {"attack", {&SoundLayer::attack}},
    {"hold", {&SoundLayer::hold}},
    {"decay", {&SoundLayer::decay}},
    {"sustain", {&SoundLayer::sustain}},
    {"release", {&SoundLayer::release}},
    {"q", {&SoundLayer::resonance}},
    {"fm", {&SoundLayer::fmRatio, &SoundLayer::fmDepth}},
    {"vibrato", {&SoundLayer::vibratoHz, &SoundLayer::vibratoDepth}},
    {"tremolo", {&SoundLayer::tremoloHz, &SoundLayer::tremoloDepth}},
    {"detune", {&SoundLayer::detune}},
    {"drive", {&SoundLayer::drive}},
    {"reverb", {&SoundLayer::reverb}},
    {"vary", {&SoundLayer::vary}},
};

void Scale(Sweep& sweep, float factor) { sweep = {sweep.from * factor, sweep.to * factor}; }

/// Reads one term of a recipe: a wave or another recipe, then the words that change it.
class TermReader {
 public:
  explicit TermReader(std::string_view term) : words(Strings::SplitNonEmpty(term, " ")) {}

  SoundRecipe Read(const RecipeLookup& lookup) {
    const std::string_view source = Next();
    const auto wave = kWaves.find(source);
    // Waves are looked up first, so a recipe with the name of a wave cannot be reached.
    layers = wave != kWaves.end() ? SoundRecipe{{.wave = wave->second}} : lookup(source);
    while (position < words.size()) Apply(Next());
    return layers;
  }

 private:
  // The order of words matters: "hz 300 octave 1" ends at 600, while "octave 1 hz 300" ends at
  // 300.
  void Apply(std::string_view word) {
    if (const auto setting = kSettings.find(word); setting != kSettings.end()) {
      // A word with two fields takes two numbers: "fm 2 3" sets the ratio to 2 and the depth to 3.
      for (Field field : setting->second) Set(field, Amount());
    } else if (const auto filter = kFilters.find(word); filter != kFilters.end()) {
      Set(&SoundLayer::filter, filter->second);
      Set(&SoundLayer::cutoff, NextSweep());
    } else if (word == "hz") {
      Set(&SoundLayer::hz, NextSweep());
    } else if (word == "pan") {
      Set(&SoundLayer::pan, std::clamp(Number(), -1.f, 1.f));
    } else if (word == "notes") {
      Repeat();
    } else if (word == "octave") {
      // Negative numbers are allowed, so -1 halves the frequency. The cutoff stays where it is,
      // unlike with "pitch".
      const float factor = std::exp2(Number());
      for (SoundLayer& layer : layers) Scale(layer.hz, factor);
    } else if (word == "pitch") {
      const float factor = Frequency(Next());
      for (SoundLayer& layer : layers) {
        Scale(layer.hz, factor);
        Scale(layer.cutoff, factor);
      }
    } else if (word == "delay") {
      const float seconds = Amount();
      for (SoundLayer& layer : layers) layer.delay += seconds;
    } else if (word == "gain") {
      Multiply({&SoundLayer::gain});
    } else if (word == "stretch") {
      // Delays stretch too, so that layers which start one after another keep their proportions.
      Multiply({&SoundLayer::delay, &SoundLayer::attack, &SoundLayer::hold, &SoundLayer::decay});
    } else {
      throw std::invalid_argument(fmt::format("unknown word \"{}\"", word));
    }
  }

  // Copies all layers once per semitone. "notes 0,4,7 0.1" makes copies with hz times 1, 1.26 and
  // 1.5 that start 0, 0.1 and 0.2 seconds later, so two layers become six. Words that follow
  // change all the copies.
  void Repeat() {
    const auto semitones = Strings::SplitNonEmpty(Next(), ",");
    const float step = Amount();
    const SoundRecipe once = std::exchange(layers, {});
    for (size_t i = 0; i < semitones.size(); ++i) {
      for (SoundLayer layer : once) {
        Scale(layer.hz, std::exp2(Parse<float>(semitones[i]) / 12));
        layer.delay += step * static_cast<float>(i);
        layers.push_back(layer);
      }
    }
  }

  template <class T>
  void Set(T SoundLayer::* field, T value) {
    for (SoundLayer& layer : layers) layer.*field = value;
  }

  void Multiply(std::initializer_list<Field> fields) {
    // Read once before the loop, as each call to Amount uses up a word.
    const float factor = Amount();
    for (SoundLayer& layer : layers) {
      for (Field field : fields) layer.*field *= factor;
    }
  }

  // The view points into `words`, so it holds only as long as the reader does.
  std::string_view Next() {
    if (position == words.size()) {
      throw std::invalid_argument(words.empty() ? "empty layer" : fmt::format("no value after \"{}\"", words.back()));
    }
    return words[position++];
  }

  float Number() { return Parse<float>(Next()); }

  float Amount() {
    const float amount = Number();
    // Written as a negation so that NaN is refused too.
    if (!(amount >= 0)) throw std::invalid_argument(fmt::format("{} is negative", amount));
    return amount;
  }

  static float Frequency(std::string_view word) {
    // A capital marks a note name, so "A4" and "440" mean the same.
    const float hz = std::isupper(word.front()) ? NoteFrequency(word) : Parse<float>(word);
    if (!(hz > 0)) throw std::invalid_argument(fmt::format("{} is not above 0", word));
    return hz;
  }

  Sweep NextSweep() {
    const std::string_view word = Next();
    const auto ends = Strings::SplitNonEmpty(word, ">");
    if (ends.empty() || ends.size() > 2) throw std::invalid_argument(fmt::format("\"{}\" is not a frequency", word));
    // "800>200" sweeps from 800 to 200; a lone "800" is both front and back, so the frequency
    // stays put.
    return {Frequency(ends.front()), Frequency(ends.back())};
  }

  std::vector<std::string> words;
  size_t position = 0;
  SoundRecipe layers;
};

}  // namespace

SoundRecipe ParseSoundRecipe(std::string_view line, const RecipeLookup& lookup) {
  SoundRecipe recipe;
  for (std::string_view term : Strings::SplitNonEmpty(line, "+")) {
    std::ranges::copy(TermReader(term).Read(lookup), std::back_inserter(recipe));
  }
  return recipe;
}

float NoteFrequency(std::string_view note) {
  // A letter's place in this string is its distance from C in semitones: E is at 4, F at 5.
  constexpr std::string_view kSemitones = "C D EF G A B";
  constexpr int kA4 = 4 * 12 + 9;
  const size_t letter = note.size() < 2 ? std::string_view::npos : kSemitones.find(note.front());
  if (letter == std::string_view::npos) throw std::invalid_argument(fmt::format("\"{}\" is not a note", note));
  const int accidental = note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
  const int octave = Parse<int>(note.substr(accidental == 0 ? 1 : 2));
  // For "C#5" this is 5 * 12 + 0 + 1 - 57, so 4 semitones above A4, about 554 Hz.
  return 440 * std::exp2(static_cast<float>(octave * 12 + static_cast<int>(letter) + accidental - kA4) / 12);
}
