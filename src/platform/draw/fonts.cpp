#include "platform/draw/fonts.h"

#include <SDL_ttf.h>

#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "platform/draw/rasteriser.h"
#include "platform/draw/surface.h"
#include "platform/storage/mapped_file.h"
#include "platform/text/utf8.h"

namespace {

/// Text is measured at one large size, so that its layout is the same on every screen.
constexpr int kMeasuringSize = 512;

/// A script whose letters must be shaped together, or run from right to left.
struct JoinedScript {
  char32_t first, last;
  const char* tag;
  bool rightToLeft;
};
constexpr JoinedScript kJoinedScripts[] = {{0x590, 0x5ff, "Hebr", true},
                                           {0x600, 0x6ff, "Arab", true},
                                           {0x900, 0x97f, "Deva", false},
                                           {0xe00, 0xe7f, "Thai", false}};

const JoinedScript* ScriptOf(char32_t letter) {
  for (const JoinedScript& script : kJoinedScripts) {
    if (letter >= script.first && letter <= script.last) return &script;
  }
  return nullptr;
}

/// Hebrew letters stand apart, and Thai puts no spaces between words, so these are cut before each letter that does not
/// sit on the one before.
bool Joins(const JoinedScript& script, char32_t letter) {
  if (ScriptOf(letter) != &script) return false;
  if (script.first == 0x590) return letter < 0x5d0;
  return script.first != 0xe00 || letter == 0xe31 || (letter >= 0xe33 && letter <= 0xe3a) ||
         (letter >= 0xe47 && letter <= 0xe4e);
}

}  // namespace

/// One font file, opened when a text first needs it.
class FontFace {
 public:
  explicit FontFace(std::filesystem::path file) : file(std::move(file)) { TTF_Init(); }
  FontFace(const FontFace&) = delete;
  ~FontFace() {
    for (TTF_Font* font : {measuring, drawing}) {
      if (font) TTF_CloseFont(font);
    }
    TTF_Quit();
  }

  bool Has(char32_t letter) { return TTF_GlyphIsProvided32(Open(measuring), letter); }

  float CapHeight() {
    if (!capHeight) {
      int top = 0;
      const bool known = Has('H') && TTF_GlyphMetrics32(measuring, 'H', nullptr, nullptr, nullptr, &top, nullptr) == 0;
      capHeight = known ? float(top) / kMeasuringSize : 0.7f;
    }
    return *capHeight;
  }

  float Advance(const std::u32string& text) {
    int width = 0;
    if (text.size() == 1) {
      TTF_GlyphMetrics32(Open(measuring), text[0], nullptr, nullptr, nullptr, nullptr, &width);
    } else {
      // Bars on both sides keep ink that overhangs out of the measure.
      TTF_SizeUTF8(Shaping(Open(measuring), text), Utf8::Encode(U"|" + text + U"|").c_str(), &width, nullptr);
      return float(width) / kMeasuringSize - 2 * Advance(U"|");
    }
    return float(width) / kMeasuringSize;
  }

  Picture::Raster Render(const std::u32string& text, float texelsPerEm, float outline) {
    const int size = std::lround(texelsPerEm);
    const int stroke = outline > 0 ? std::max<int>(std::lround(outline * size), 1) : 0;
    TTF_Font* font = Shaping(Open(drawing), text);
    TTF_SetFontOutline(font, 0);
    TTF_SetFontSize(font, size);
    // SDL_ttf grows its image for ink that overhangs and does not say by how much, so find the pen in it. A word's
    // overhang is known only after shaping: it gets room in front.
    const bool isWord = text.size() > 1;
    int pen = isWord ? static_cast<int>(Advance(U" ") * size) : 0, ascent = TTF_FontAscent(font);
    for (const char32_t letter : text) {
      int left = 0, top = 0;
      TTF_GlyphMetrics32(font, letter, &left, nullptr, nullptr, &top, nullptr);
      ascent = std::max(ascent, top);
      if (!isWord) pen = std::max(-left, 0);
    }
    const std::u32string padded = isWord ? U" " + text + U" " : text + U" ";
    TTF_SetFontOutline(font, stroke);
    const Bitmap line =
        ToBitmap(*OwnSurface(TTF_RenderUTF8_Blended(font, Utf8::Encode(padded).c_str(), {255, 255, 255, 255})));

    const PixelBox ink = Rasteriser::InkBox(line);
    if (ink.IsEmpty()) return {};
    Bitmap bitmap{ink.right - ink.left, ink.bottom - ink.top};
    for (int y = ink.top; y < ink.bottom; ++y) {
      const auto row = line.pixels.begin() + y * line.width;
      bitmap.pixels.insert(bitmap.pixels.end(), row + ink.left, row + ink.right);
    }
    const float em = size;
    const Rect area{(ink.left - pen - stroke) / em, (ascent + stroke - ink.bottom) / em, bitmap.width / em,
                    bitmap.height / em};
    return {std::move(bitmap), area};
  }

 private:
  TTF_Font* Open(TTF_Font*& font) {
    if (font) return font;
    // Each glyph is read when it is first used, and from a file that would take several calls to the system.
    if (!content) content.emplace(file);
    const std::span<const std::byte> bytes = content->Content();
    font = TTF_OpenFontRW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, kMeasuringSize);
    if (!font) throw std::runtime_error(fmt::format("Cannot open the font {}: {}", file.string(), SDL_GetError()));
    TTF_SetFontHinting(font, TTF_HINTING_NONE);
    return font;
  }

  static TTF_Font* Shaping(TTF_Font* font, const std::u32string& text) {
    const JoinedScript* script = ScriptOf(text[0]);
    TTF_SetFontScriptName(font, script ? script->tag : "Latn");
    TTF_SetFontDirection(font, script && script->rightToLeft ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
    return font;
  }

  std::filesystem::path file;
  std::optional<MappedFile> content;
  TTF_Font* measuring = nullptr;
  TTF_Font* drawing = nullptr;
  std::optional<float> capHeight;
};

namespace {

struct FontFamily {
  std::vector<std::string> regular, bold;
  float lineHeight = 1.25f;
  FIELDS(FontFamily, regular, bold, lineHeight)
};

struct FontList {
  std::vector<std::string> folders;
  std::map<std::string, FontFamily> families;
  std::vector<std::string> fallback;
  FIELDS(FontList, folders, families, fallback)
};

struct FontLibrary {
  /// Null when the font is not installed.
  FontFace* FindFace(const std::string& name) {
    for (const std::string& folder : list.folders) {
      const std::filesystem::path file = std::filesystem::path(folder) / name;
      if (std::filesystem::exists(file)) return &faces.try_emplace(name, file).first->second;
    }
    return nullptr;
  }

  FontList list = *Assets::Load<FontList>("draw/fonts");
  std::map<std::string, FontFace> faces;
  std::map<std::pair<std::string, bool>, Font> fonts;
};

}  // namespace

Glyph::Glyph(FontFace& face, std::u32string text, float outline)
    : face(face), text(std::move(text)), outline(outline), advance(face.Advance(this->text)) {}

float Glyph::CapHeight() const { return face.CapHeight(); }

bool Glyph::IsRightToLeft() const { return ScriptOf(text[0]) && ScriptOf(text[0])->rightToLeft; }

float Glyph::Kerning(const Glyph& next) const {
  constexpr char32_t kLastKerned = 0x52f;  // Latin, Greek and Cyrillic
  if (&next.face != &face || text[0] > kLastKerned || next.text[0] > kLastKerned) return 0;
  if (text[0] == 'f') return 0;  // measured together, the two may form a ligature
  const auto [entry, isNew] = kerning.try_emplace(&next, 0.0f);
  if (isNew) entry->second = face.Advance(text + next.text) - advance - next.advance;
  return entry->second;
}

const Glyph& Glyph::Outlined(float width) const {
  constexpr float kSteps = 64;  // to an em: styles that differ by less share their glyphs
  const int steps = static_cast<int>(std::clamp(std::round(width * kSteps), 1.0f, kSteps / 2));
  return outlines.try_emplace(steps, face, text, steps / kSteps).first->second;
}

float Glyph::Resolution(float pixelsPerUnit) const {
  const float limit = 256 / std::max(advance / 8, 1.0f);
  return std::min(std::max(pixelsPerUnit * (pixelsPerUnit < 48 ? 1.6f : 1.1f), 12.0f), limit);
}

Picture::Raster Glyph::Rasterise(float texelsPerUnit) const { return face.Render(text, texelsPerUnit, outline); }

Font& Font::Get(const std::string& family, bool bold) {
  FontLibrary& library = Global<FontLibrary>();
  if (const auto found = library.fonts.find({family, bold}); found != library.fonts.end()) return found->second;

  const auto entry = library.list.families.find(family);
  if (entry == library.list.families.end()) throw std::runtime_error(fmt::format("There is no font \"{}\"", family));
  std::vector<FontFace*> faces;
  for (const auto* names : {bold ? &entry->second.bold : &entry->second.regular, &library.list.fallback}) {
    for (const std::string& name : *names) {
      if (FontFace* face = library.FindFace(name)) faces.push_back(face);
    }
  }
  if (faces.empty()) throw std::runtime_error(fmt::format("No file of the font \"{}\" is installed", family));
  return library.fonts.try_emplace({family, bold}, std::move(faces), entry->second.lineHeight).first->second;
}

const Glyph& Font::Take(std::u32string_view& text) {
  constexpr size_t kLongestWord = 32;
  size_t length = 1;
  if (const JoinedScript* script = ScriptOf(text[0])) {
    while (length < std::min(text.size(), kLongestWord) && Joins(*script, text[length])) ++length;
  }
  const std::u32string_view letters = text.substr(0, length);
  text.remove_prefix(length);
  if (const auto found = glyphs.find(letters); found != glyphs.end()) return found->second;

  // No font has a line break, and asking them all would open every file.
  const auto face = letters[0] < ' '
                        ? faces.begin()
                        : std::ranges::find_if(faces, [&](FontFace* candidate) { return candidate->Has(letters[0]); });
  const std::u32string key(letters);
  return glyphs.try_emplace(key, face == faces.end() ? *faces.front() : **face, key).first->second;
}

float Font::CapHeight() const { return faces.front()->CapHeight(); }
