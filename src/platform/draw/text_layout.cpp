/*
 * Turns text with optional tags into glyphs placed in a box. The constructor runs the whole path:
 * ReadItems makes items from runs of text, BreakLines divides them into lines, the font shrinks
 * while the lines do not fit, and an ellipsis may replace what still sticks out. Items and lines
 * are measured in font sizes, so they are read once and only broken again for a smaller font. The
 * layout's size and glyph positions are in the units of the box, from its text's top left corner
 * with y up.
 */
#include "platform/draw/text_layout.h"

#include <charconv>

#include "platform/assets/assets.h"
#include "platform/draw/fonts.h"
#include "platform/text/strings.h"
#include "platform/text/utf8.h"

namespace {

constexpr std::string_view kTonesKey = "draw/text_colors";

/// What the open tags make of the style.
struct Markup {
  std::optional<Color> color;
  float scale = 1;
  bool bold = false;
};

struct Run {
  std::string text;
  Markup markup;
};

/// Reads tags one by one. Each kind nests on its own, and a closing tag with nothing to close is dropped.
class TagReader {
 public:
  explicit TagReader(float baseSize) : baseSize(baseSize) {}

  /// False for anything that is not a tag, which then shows as text.
  bool Read(std::string_view tag) {
    const auto close = [](auto& open) {
      if (!open.empty()) open.pop_back();
      return true;
    };
    if (tag == "/color") return close(colors);
    if (tag == "/size") return close(scales);
    if (tag == "b" || tag == "/b") {
      // Counted, so that nested bold ends with its outermost tag. It stops at zero, or a stray
      // closing tag would cancel a later opening one.
      bold = std::max(bold + (tag == "b" ? 1 : -1), 0);
      return true;
    }
    const size_t equals = tag.find('=');
    if (equals == tag.npos) return false;
    std::string_view value = tag.substr(equals + 1);
    if (value.size() > 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    if (tag.starts_with("color=")) return ReadColor(value);
    return tag.starts_with("size=") && ReadSize(value);
  }

  Markup Current() const {
    return {colors.empty() ? std::nullopt : std::optional(colors.back()), scales.empty() ? 1 : scales.back(), bold > 0};
  }

 private:
  bool ReadColor(std::string_view value) {
    // A name from the table wins, in any case of letters; anything else must parse as an HTML
    // colour, or the tag shows as text.
    const Json* tone = Assets::LoadJson(kTonesKey).Find(Strings::ToLower(value));
    const std::optional<Color> color = Color::FromHtml(tone ? tone->AsString() : value);
    if (color) colors.push_back(*color);
    return color.has_value();
  }

  bool ReadSize(std::string_view value) {
    const bool relative = value.starts_with('+') || value.starts_with('-');
    // std::from_chars accepts a minus sign but no plus.
    if (value.starts_with('+')) value.remove_prefix(1);
    float number = 0;
    const auto [rest, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    const std::string_view unit(rest, value.data() + value.size());
    // std::from_chars also reads "inf" and "nan", which must not become a scale.
    if (error != std::errc() || !std::isfinite(number) || (!unit.empty() && unit != "%")) return false;
    // A signed value is a change from the base size, so `relative` adds 1. With a base of 20,
    // "30", "150%" and "+10" all give 1.5, and "-50%" gives 0.5. An enclosing size tag plays no
    // part.
    scales.push_back(std::clamp((unit == "%" ? number / 100 : number / baseSize) + relative, 0.05f, 20.0f));
    return true;
  }

  float baseSize;
  std::vector<Color> colors;
  std::vector<float> scales;
  int bold = 0;
};

std::vector<Run> ReadRuns(std::string_view text, float baseSize) {
  TagReader tags(baseSize);
  // Starts with one plain run, so that text before the first tag has somewhere to go.
  std::vector<Run> runs(1);
  for (size_t i = 0; i < text.size(); ++i) {
    const size_t close = text[i] == '<' ? text.find('>', i) : text.npos;
    if (close != text.npos && tags.Read(text.substr(i + 1, close - i - 1))) {
      runs.push_back({"", tags.Current()});
      i = close;
    } else {
      // When a "<" opens no tag, just that character is taken as text, and reading goes on right
      // behind it.
      runs.back().text += text[i];
    }
  }
  return runs;
}

/// A glyph before it has a place. Lengths are in font sizes.
struct Item {
  const Glyph* glyph;
  char32_t letter;
  Markup markup;
  float advance;

  bool IsBlank() const { return letter == ' ' || letter == '\n' || letter == 0xa0; }
};

std::vector<Item> ReadItems(std::string_view text, const TextStyle& style) {
  std::vector<Item> items;
  for (const Run& run : style.richText ? ReadRuns(text, style.size) : std::vector<Run>{{std::string(text)}}) {
    Font& font = Font::Get(style.font, style.bold || run.markup.bold);
    std::u32string letters = Utf8::Decode(run.text);
    std::ranges::replace(letters, U'\t', U' ');
    std::erase_if(letters, [](char32_t letter) { return letter < ' ' && letter != '\n'; });
    for (std::u32string_view rest = letters; !rest.empty();) {
      const char32_t letter = rest[0];
      // Take shortens `rest` by what the glyph covers, which is what ends this loop. That can be
      // more than one letter, and `letter` is then the first.
      const Glyph& glyph = font.Take(rest);
      if (!items.empty() && !items.back().IsBlank() && letter > ' ') {
        // Kerning goes into the advance of the glyph before, so breaking and cutting lines count
        // it without further care.
        items.back().advance += items.back().glyph->Kerning(glyph) * items.back().markup.scale;
      }
      items.push_back({&glyph, letter, run.markup, letter == '\n' ? 0 : glyph.Advance() * run.markup.scale});
    }
  }
  return items;
}

bool MayBreakBetween(char32_t before, char32_t after) {
  const auto unspaced = [](char32_t c) {
    // Chinese and Japanese characters, their full-width forms, and Thai, which are written without
    // spaces between words.
    return (c >= 0x2e80 && c < 0xa000) || (c >= 0xff00 && c < 0xfff0) || c >> 7 == 0x1c;
  };
  // Tested first, so it overrules the rest: closing punctuation never starts a line, and a space
  // stays at the end of the line before.
  if (std::u32string_view(U" .,!?:;)%、。，！？：）」ー").find(after) != std::u32string_view::npos) return false;
  // A hyphen before a digit may be a minus sign, so "-5" stays together.
  return before == ' ' || (before == '-' && !(after >= '0' && after <= '9')) || unspaced(before) || unspaced(after);
}

struct Line {
  size_t begin, end;
  float width = 0;  // without the blanks at its end
  float scale = 1;  // of its largest glyph
  bool splitsWord = false;
};

std::vector<Line> BreakLines(const std::vector<Item>& items, float maxWidth) {
  std::vector<Line> lines;
  // The scale starts at 0 so that a line of small letters gets their scale and not 1. `finish`
  // gives 1 to a line with no visible glyph, which keeps its height.
  Line line{0, 0, 0, 0};
  std::optional<Line> atLastBreak;
  float pen = 0;
  const auto finish = [&](Line finished) {
    if (finished.scale == 0) finished.scale = 1;
    lines.push_back(finished);
    line = {finished.end, finished.end, 0, 0};
    atLastBreak.reset();
    pen = 0;
  };
  while (line.end < items.size()) {
    const Item& item = items[line.end];
    // Remembers the line as it was before this item, to go back to if a later one does not fit.
    if (line.width > 0 && MayBreakBetween(items[line.end - 1].letter, item.letter)) atLastBreak = line;
    // Blanks may run over the edge. A visible item is always accepted on a line that has none yet,
    // however narrow the box, so the loop cannot stall.
    if (!item.IsBlank() && line.width > 0 && pen + item.advance > maxWidth) {
      line.splitsWord = true;
      // The next line starts at the end of the finished one, so items after the break are read
      // again. If five letters fit, "one two" overflows at "w", goes back to the break after the
      // space, and starts again at "t". The copy kept at a break was made before `splitsWord` was
      // set, so only a line with no break carries it.
      finish(atLastBreak.value_or(line));
      continue;
    }
    pen += item.advance;
    ++line.end;
    if (!item.IsBlank()) line.width = pen, line.scale = std::max(line.scale, item.markup.scale);
    if (item.letter == '\n') finish(line);
  }
  // Adds the last line even when it is empty, so empty text has one line and a final newline opens
  // another.
  finish(line);
  return lines;
}

/// Puts each stretch of right-to-left words, with the dots that cut it short, in the order in which it is seen.
void ReverseRightToLeft(std::span<Item> line) {
  const auto isRightToLeft = [](const Item& item) { return item.glyph->IsRightToLeft(); };
  for (auto first = line.begin(); (first = std::find_if(first, line.end(), isRightToLeft)) != line.end();) {
    auto last = std::find_if(first, line.end(), [&](const Item& item) {
      return !isRightToLeft(item) && !item.IsBlank() && item.letter != U'…';
    });
    while (last[-1].IsBlank()) --last;
    std::reverse(first, last);
    first = last;
  }
}

// The part of the spare room that goes before the text: 0, 0.5 or 1 for the values 0, 1 and 2.
float Share(auto alignment) { return static_cast<int>(alignment) / 2.0f; }

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style, Vec2 box) : style(style), fontSize(style.size) {
  if (style.size <= 0) return;
  std::vector<Item> items = ReadItems(text, style);
  Font& font = Font::Get(style.font, style.bold);
  const float lineHeight = font.lineHeight * style.lineSpacing;
  box += 0.01f;  // a box made to measure must hold its text

  std::vector<Line> lines;
  const auto measure = [&] {
    size = {0, 0};
    for (const Line& line : lines)
      size = {std::max(size.x, line.width * fontSize), size.y + line.scale * lineHeight * fontSize};
  };
  // The space above the first line and below the last may stick out of the box.
  const auto tooTall = [&] { return size.y - std::max(lineHeight - 1, 0.0f) * fontSize > box.y; };
  // Each smaller size lets more onto a line, so the breaks are made anew. From 20 with a minimum
  // of 18.5, the sizes tried are 20, 19 and 18.5. A split word also asks for a smaller font, even
  // when everything fits. `fits` keeps the answer from before any lines are dropped.
  for (;; fontSize = std::max(fontSize * 0.95f, style.minSize)) {
    lines = BreakLines(items, style.wrap ? box.x / fontSize : kUnbounded);
    measure();
    fits = size.x <= box.x && !tooTall();
    const bool canShrink = style.minSize > 0 && fontSize > style.minSize;
    if (!canShrink || (fits && std::ranges::none_of(lines, &Line::splitsWord))) break;
  }

  bool dropped = false;
  // Drops lines from the end until the rest fits, but keeps the first even if it is too tall.
  for (; style.ellipsis && tooTall() && lines.size() > 1; measure()) {
    lines.pop_back();
    dropped = true;
  }
  lineCount = static_cast<int>(lines.size());
  if (style.ellipsis) size.x = std::min(size.x, box.x);

  float top = 0;
  for (const Line& line : lines) {
    std::vector<Item> shown(items.begin() + line.begin, items.begin() + line.end);
    float width = line.width;
    if (style.ellipsis && (width * fontSize > box.x || (dropped && &line == &lines.back()))) {
      std::u32string_view dots = U"…";
      const Glyph& mark = font.Take(dots);
      width = mark.Advance();
      // Counts the blanks at the end as well, since the loop below takes their advances off again.
      for (const Item& item : shown) width += item.advance;
      while (!shown.empty() && (shown.back().IsBlank() || width * fontSize > box.x)) {
        Item& cut = shown.back();
        width -= cut.advance;
        std::u32string_view start = cut.glyph->Text();
        start.remove_suffix(1);
        if (start.empty()) {
          shown.pop_back();
        } else {  // a word in one piece, which loses its last letter
          // Looked up anew, because a shorter word is a different glyph with its own advance.
          cut.glyph = &font.Take(start);
          cut.advance = cut.glyph->Advance() * cut.markup.scale;
          width += cut.advance;
        }
      }
      shown.push_back({&mark, U'…', {}, mark.Advance()});
    }
    // Comes after the cut, which must take letters from the end in reading order, and after the
    // dots, which may belong to the stretch.
    ReverseRightToLeft(shown);

    // Capitals are centred in the line, whatever room the font keeps for accents.
    const float height = line.scale * fontSize;
    end = {(size.x - width * fontSize) * Share(style.align), top - (lineHeight + font.CapHeight()) / 2 * height};
    for (const Item& item : shown) {
      // Blanks move the pen but are not kept as glyphs.
      if (!item.IsBlank()) glyphs.push_back({item.glyph, end, item.markup.scale * fontSize, item.markup.color});
      end.x += item.advance * fontSize;
    }
    top -= lineHeight * height;
  }
}

std::string TextLayout::StripTags(std::string_view text) {
  std::string plain;
  // Any base size does here, as it changes the scales and not which tags are recognised.
  for (const Run& run : ReadRuns(text, 1)) plain += run.text;
  return plain;
}

// The top left corner of the text, since y is up: text 40 high, centred in a rectangle 100 high,
// starts 30 below its top.
Vec2 TextLayout::OriginIn(const Rect& rect) const {
  return {rect.x + (rect.width - size.x) * Share(style.align),
          rect.YMax() - (rect.height - size.y) * Share(style.verticalAlign)};
}
