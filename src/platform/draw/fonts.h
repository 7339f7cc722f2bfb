#pragma once

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/draw/picture.h"

class FontFace;

/// A letter, or a whole word of a script whose letters join or stack. Lengths are in ems, from the pen's position.
class Glyph : public Picture {
 public:
  Glyph(FontFace& face, std::u32string text, float outline = 0);

  const std::u32string& Text() const { return text; }
  float Advance() const { return advance; }
  float CapHeight() const;
  bool IsRightToLeft() const;
  /// What to add to the advance when `next` follows.
  float Kerning(const Glyph& next) const;
  /// The stroke that reaches `width` beyond its edge.
  const Glyph& Outlined(float width) const;

  Raster Rasterise(float texelsPerUnit) const override;
  float Resolution(float pixelsPerUnit) const override;

 private:
  FontFace& face;
  std::u32string text;
  float outline;
  float advance;
  mutable std::unordered_map<const Glyph*, float> kerning;
  mutable std::map<int, Glyph> outlines;
};

/// A font in one weight, with the fonts that stand in for letters it lacks. assets/draw/fonts.json lists them.
class Font {
 public:
  /// Throws when there is no such family.
  static Font& Get(const std::string& family, bool bold);

  Font(std::vector<FontFace*> faces, float lineHeight) : lineHeight(lineHeight), faces(std::move(faces)) {}

  /// Takes the next glyph off the front of `text`, which must not be empty.
  const Glyph& Take(std::u32string_view& text);
  float CapHeight() const;

  const float lineHeight;  // in ems

 private:
  std::vector<FontFace*> faces;
  std::map<std::u32string, Glyph, std::less<>> glyphs;
};
