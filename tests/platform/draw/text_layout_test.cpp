/*
 * Checks how text is broken into lines, shrunk, cut, coloured by tags and matched with fonts. Most
 * cases build a TextLayout from a text, a style and a box and read its results directly. Where the
 * ink itself matters, DrawText puts the layout into a shot frame and Ink() measures that frame.
 * Many expected widths and glyphs come from a second layout rather than from constants, so they
 * follow the font in use.
 */
#include "platform/draw/text_layout.h"

#include "platform/draw/draw_test.h"
#include "platform/draw/fonts.h"
#include "platform/storage/files.h"
#include "platform/storage/temporary_folder.h"

namespace {

using TextLayoutTest = DrawTest;
constexpr float kAny = TextLayout::kUnbounded;

TEST_F(TextLayoutTest, WrapsBetweenWordsAndSplitsOnlyWhatCannotFit) {
  // The width of the unbounded layout is the box of the cases below: the text must fit into
  // exactly that width and break at one less.
  const float width = TextLayout("hello world", {}).Size().x;
  // Spaces at the end of a line take no room, so the padded text stays on one line. The blank line
  // between two breaks counts, and so does the single line of an empty text. A box narrower than a
  // letter still gets one letter per line. The last box is 98 wide: three characters of 28 take 84
  // and a fourth would need 112, so six make two lines.
  const std::tuple<const char*, float, int> cases[] = {{"hello world", width, 1},
                                                       {"hello world", width - 1, 2},
                                                       {"hello world     ", width, 1},
                                                       {"hello\n\nworld", kAny, 3},
                                                       {"hello world hello", width, 2},
                                                       {"abc", 1, 3},
                                                       {"", 10, 1},
                                                       {"一二三四五六", 28 * 3.5f, 2}};
  for (const auto& [text, box, lines] : cases) EXPECT_EQ(TextLayout(text, {}, {box, kAny}).LineCount(), lines) << text;
  EXPECT_EQ(TextLayout("hello world", {.wrap = false}, {10, kAny}).LineCount(), 1);
}

TEST_F(TextLayoutTest, ShrinksOrCutsToFit) {
  // The word must shrink until it fits unsplit, but no further than needed: 135 is nine tenths of
  // the box.
  const TextLayout shrunk("Unbreakable", {.size = 60, .minSize = 10}, {150, 500});
  EXPECT_TRUE(shrunk.Fits());
  EXPECT_EQ(shrunk.LineCount(), 1);
  EXPECT_GT(shrunk.Size().x, 135);

  const char* story = "A long story that goes on and on";
  // At the smallest size the story is still too big. The size stops at minSize and Fits() reports
  // the failure.
  const TextLayout floored(story, {.size = 60, .minSize = 40}, {150, 50});
  EXPECT_FALSE(floored.Fits());
  EXPECT_EQ(floored.FontSize(), 40);

  const TextLayout cut(story, {.ellipsis = true}, {150, 40});
  EXPECT_EQ(cut.LineCount(), 1);
  // Layouts share their glyphs, so the pointer of the dots can be compared with that of a layout
  // holding nothing else.
  EXPECT_EQ(cut.Glyphs().back().glyph, TextLayout("…", {}).Glyphs().at(0).glyph);
  EXPECT_LE(cut.End().x, 150);
}

TEST_F(TextLayoutTest, TagsNestAndCanBeSwitchedOff) {
  // Closing the inner colour returns to the outer one, so "c" is cyan again, at 200% of 20 = 40.
  // The surplus closing tag before "d" adds no glyph and does no harm.
  const char* text = "<color=#00ffff>a<size=200%><color=blue>b</color>c</size></color></color>d";
  const auto glyphs = TextLayout(text, {.size = 20}).Glyphs();
  ASSERT_EQ(glyphs.size(), 4);
  EXPECT_EQ(glyphs[1].color, Color::kBlue);
  EXPECT_EQ(glyphs[2].color, Color::FromHtml("#00ffff"));
  EXPECT_EQ(glyphs[2].size, 40);
  EXPECT_EQ(glyphs[3].color, std::nullopt);
  EXPECT_EQ(glyphs[3].size, 20);
  // For this value a tag gives another colour than FromHtml, unlike the cyan above.
  EXPECT_NE(TextLayout("<color=#4EC734>a</color>", {}).Glyphs().at(0).color, Color::FromHtml("#4EC734"));
  // The text is plain ASCII, so its bytes and its glyphs are equal in number.
  EXPECT_EQ(TextLayout(text, {.richText = false}).Glyphs().size(), std::strlen(text));
  // A lone "<" and a size that is no number are not tags and stay in the text.
  EXPECT_EQ(TextLayout::StripTags("1 < 2 <b>x</b> <size=big> <"), "1 < 2 x <size=big> <");
}

TEST_F(TextLayoutTest, CapitalsAreCentredAndTheirOutlineSurroundsThem) {
  for (const char* font : {"text", "title"}) {
    const auto ink = [&](float outline) {
      const TextLayout text("H", {.font = font, .size = 60, .outline = Color::kRed, .outlineWidth = outline});
      Shoot([&](Painter& painter) { painter.DrawText(text, {0, 0, 100, 100}); });
      return Ink();
    };
    const Rect plain = ink(0), outlined = ink(6);
    EXPECT_LE(glm::distance(plain.Center(), Vec2(50)), 1.2f) << font;
    EXPECT_LE(glm::distance(outlined.Center(), plain.Center()), 0.8f) << font;
    // An outline of 6 on both sides adds 12 to the width.
    EXPECT_NEAR(outlined.width, plain.width + 12, 1.5f) << font;
  }
}

TEST_F(TextLayoutTest, OtherScriptsComeFromFallBackFonts) {
  // Returns a copy of the frame, which the next shot draws over.
  const auto shoot = [&](const char* text) {
    Shoot([&](Painter& painter) { painter.DrawText(TextLayout(text, {.font = "title"}), {0, 0, 100, 100}); });
    return frame;
  };
  // A private-use character, for which no font here should have a glyph. Its picture is what a
  // letter without a font would look like.
  const Bitmap missing = shoot("\U0010fffd");
  for (const char* letter : {"Ж", "ệ", "剣", "검", "ก", "क", "ع", "א", "★"}) {
    EXPECT_FALSE(shoot(letter) == missing) << letter;
    EXPECT_FALSE(Ink().IsEmpty()) << letter;
  }
  // The first word of right-to-left text is the rightmost.
  EXPECT_EQ(TextLayout("سيف طويل", {}).Glyphs().back().glyph, TextLayout("سيف", {}).Glyphs().at(0).glyph);
  // Glyphs are stored from left to right, so the first Hebrew letter comes last.
  EXPECT_EQ(TextLayout("שלום", {}).Glyphs().back().glyph, TextLayout("ש", {}).Glyphs().at(0).glyph);

  // A long name in one joined word keeps its beginning, to the right of the dots.
  const TextLayout cut("محمدعبدالرحمنالمستكشف", {.size = 30, .wrap = false, .ellipsis = true}, {120, 50});
  // The joined letters form a single glyph that carries its own text, hence two glyphs with the
  // dots.
  ASSERT_EQ(cut.Glyphs().size(), 2);
  EXPECT_EQ(cut.Glyphs()[0].glyph, TextLayout("…", {}).Glyphs().at(0).glyph);
  EXPECT_TRUE(cut.Glyphs()[1].glyph->Text().starts_with(U"محمد"));
}

TEST_F(TextLayoutTest, ALineBreakOpensNoFallBackFont) {
  const TemporaryFolder folder;
  Files::WriteAtomically(folder.Path() / "broken.ttf", "no font");
  // Doubled braces are literal ones to fmt; only the single pair takes the folder's path.
  AddAsset("draw/fonts.json", fmt::format(R"({{"folders": ["/usr/share/fonts/truetype/noto", "{}"],
                                               "families": {{"text": {{"regular": ["NotoSans-Regular.ttf"]}}}},
                                               "fallback": ["broken.ttf"]}})",
                                          folder.Path().string()));
  // Opening the broken font throws, so this line passes only if the break is never looked up
  // there. The next one shows that a character missing from the first font does reach it.
  EXPECT_EQ(TextLayout("a\nb", {}).LineCount(), 2);
  EXPECT_ANY_THROW(TextLayout("剣", {}));
}

}  // namespace
