#pragma once

#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/fields.h"
#include "platform/draw/painter.h"

class Glyph;

ENUM(TextAlign, Left, Center, Right)
ENUM(VerticalAlign, Top, Middle, Bottom)

/// How a text is set. Lengths are in the units it is drawn in.
struct TextStyle {
  std::string font = "text";  // a family of assets/draw/fonts.json: "text" or "title"
  float size = 28;
  float minSize = 0;  // above 0, the text shrinks as far as this to fit its box
  bool bold = false;
  Paint color;
  Color outline{0.051f, 0.043f, 0.102f, 1};
  float outlineWidth = 0;
  TextAlign align = TextAlign::Center;
  VerticalAlign verticalAlign = VerticalAlign::Middle;
  bool wrap = true;
  bool ellipsis = false;  // cuts off what still does not fit
  bool richText = true;   // reads <color=#rrggbb>, <size=32>, <size=150%> and <b>; off for what players type
  float lineSpacing = 1;
  FIELDS(TextStyle, font, size, minSize, bold, color, outline, outlineWidth, align, verticalAlign, wrap, ellipsis,
         richText, lineSpacing)

  bool operator==(const TextStyle&) const = default;
};

/// A text broken into lines for a box. Needs no renderer; keep it for as long as text, style and box stay the same.
class TextLayout {
 public:
  static constexpr float kUnbounded = std::numeric_limits<float>::infinity();

  struct PlacedGlyph {
    const Glyph* glyph;
    Vec2 position;  // on the baseline, from the top left of the text
    float size;
    std::optional<Color> color;  // of a tag
  };

  TextLayout() = default;
  TextLayout(std::string_view text, const TextStyle& style, Vec2 box = {kUnbounded, kUnbounded});

  /// The text without the tags that `richText` reads.
  static std::string StripTags(std::string_view text);

  /// The widest line and the height of all lines.
  Vec2 Size() const { return size; }
  int LineCount() const { return lineCount; }
  /// The style's size, or what it shrank to.
  float FontSize() const { return fontSize; }
  /// False when the text overflows its box or was cut off.
  bool Fits() const { return fits; }
  /// The top left of the text when it is aligned inside `rect`.
  Vec2 OriginIn(const Rect& rect) const;
  /// Where a caret after the last character stands: on the baseline, from the top left of the text.
  Vec2 End() const { return end; }

  const TextStyle& Style() const { return style; }
  const std::vector<PlacedGlyph>& Glyphs() const { return glyphs; }

 private:
  TextStyle style;
  std::vector<PlacedGlyph> glyphs;
  Vec2 size{0, 0};
  Vec2 end{0, 0};
  int lineCount = 0;
  float fontSize = 0;
  bool fits = true;
};
