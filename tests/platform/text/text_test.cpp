/*
 * Checks how numbers, patterns and strings turn into text and back, mostly with tables of inputs
 * and exact results. Number styles are tested first, since the numbered places of Format accept
 * them too. The wrong inputs matter as much as the right ones: parsing gives an empty result or
 * throws, patterns throw, and broken UTF-8 is replaced and not refused.
 */
#include <gtest/gtest.h>

#include "platform/data/enum.h"
#include "platform/text/format.h"
#include "platform/text/strings.h"
#include "platform/text/utf8.h"

namespace {

// Apple is 0 and Pear 5, so 9 has no name and is written as a number.
ENUM(Fruit, Apple, Pear = 5)

TEST(NumberText, WritesEachStyle) {
  // Rounding works on the decimal digits as written, with halves going away from zero: 2.675 gives
  // 2.68, although the nearest double lies just below it. A result that rounds to zero loses its
  // minus sign. A percent sign multiplies by 100 first, so 1.2345 becomes 123.45 and then 123.5. A
  // # leaves out a digit that is not needed, even the zero before the point.
  const std::tuple<double, const char*, const char*> cases[] = {{40, "", "40"},
                                                                {-0.0, "", "0"},
                                                                {0.1 + 0.2, "", "0.3"},
                                                                {0.00025, "", "0.00025"},
                                                                {1.5e30, "", "1.5E+30"},
                                                                {2.675, "F2", "2.68"},
                                                                {9.96, "F1", "10.0"},
                                                                {-0.04, "F1", "0.0"},
                                                                {0.004, "F1", "0.0"},
                                                                {0.05, "F1", "0.1"},
                                                                {-1234567.5, "N0", "-1,234,568"},
                                                                {1000, "n", "1,000.00"},
                                                                {0.256, "P0", "26%"},
                                                                {7, "00", "07"},
                                                                {123, "00", "123"},
                                                                {1.5, "0.##", "1.5"},
                                                                {1.999, "0.##", "2"},
                                                                {1.5, " 0.##", " 1.5"},
                                                                {0.005, "##0.##%", "0.5%"},
                                                                {1.2345, "###.#%", "123.5%"},
                                                                {0.5, "####.##", ".5"},
                                                                {0, "##0.##%", "0%"},
                                                                {12345, "#,##0.0#", "12,345.0"},
                                                                {NAN, "F1", "NaN"}};
  for (const auto& [value, style, text] : cases) EXPECT_EQ(ToText(value, style), text) << value << " as " << style;

  // As a float the product is slightly above 15. The plain style hides that, and R shows it.
  EXPECT_EQ(ToText(0.15f * 100), "15");
  EXPECT_EQ(ToText(0.15f * 100, "R"), "15.000001");
  EXPECT_EQ(ToText(16777216.0f), "16777216");
  // This number has no positive counterpart in 64 bits, so turning the sign around first would
  // overflow.
  EXPECT_EQ(ToText(INT64_MIN), "-9223372036854775808");
  // A double cannot hold all these digits, so whole numbers must not pass through one.
  EXPECT_EQ(ToText(UINT64_MAX, "N0"), "18,446,744,073,709,551,615");
  // The width counts digits, not the sign.
  EXPECT_EQ(ToText(-5, "D2"), "-05");
  EXPECT_EQ(ToText(10, "X2"), "0A");
  EXPECT_THROW(ToText(1.5, "D2"), std::invalid_argument);
}

TEST(NumberText, ParsesOnlyWholeTextsInRange) {
  EXPECT_EQ(TryParse<int>(" +42\n"), 42);
  EXPECT_EQ(TryParse<int64_t>("-3000000000"), -3000000000);
  EXPECT_EQ(TryParse<float>("2.5e-1"), 0.25f);
  // The result must hold false, which is not the same as being empty.
  EXPECT_EQ(TryParse<bool>("False"), false);
  // Space around a number is accepted, but an unread rest, a second sign or a value too large for
  // the type is not.
  for (const char* text : {"", "+", "+-1", "1.5", "12a", "3000000000"}) EXPECT_FALSE(TryParse<int>(text)) << text;
  for (const char* text : {"nan", "inf", "1e99", "1,5"}) EXPECT_FALSE(TryParse<float>(text)) << text;
  EXPECT_THROW(Parse<int>("x"), std::invalid_argument);
}

TEST(Format, FillsNumberedPlaces) {
  EXPECT_EQ(Format("{1:00}m:{0:00}s {1}", 5, 12, "spare"), "12m:05s 12");
  // Doubled braces stand for single ones, and an inserted {1} is not filled in again. The width
  // counts characters, so é, two bytes long, gets two spaces to reach 3.
  EXPECT_EQ(Format("{{{0}}} [{1,3}|{1,-3}]", "{1}", std::string("é")), "{{1}} [  é|é  ]");
  // An empty optional writes nothing, which leaves the space before the full stop.
  EXPECT_EQ(Format("{0} {1} {2} {3}.", true, Fruit::Pear, Fruit(9), std::optional<int>()), "True Pear 9 .");
  // A list in place of the arguments fills the places by index.
  EXPECT_EQ(Format("{1}{0}", std::vector<std::string>{"a", "b"}), "ba");
  EXPECT_EQ(Format("plain"), "plain");
  for (const char* pattern : {"{1}", "{0", "}", "{}", "{x}", "{-1}", "{0,}"}) {
    EXPECT_THROW(Format(pattern, 1), std::invalid_argument) << pattern;
  }
}

TEST(Strings, SplitsTrimsAndReplaces) {
  EXPECT_EQ(Strings::Split(";a;;b", ";"), (std::vector<std::string>{"", "a", "", "b"}));
  EXPECT_EQ(Strings::SplitNonEmpty(", a, , b", ", "), (std::vector<std::string>{"a", "b"}));
  // Inserted text is not searched again, or this would never end. An empty search text changes
  // nothing.
  EXPECT_EQ(Strings::Replace("aaa", "a", "aa"), "aaaaaa");
  EXPECT_EQ(Strings::Replace("abc", "", "x"), "abc");
  EXPECT_EQ(Strings::Trim(" \t\n"), "");
  // Letters outside ASCII stay as they are.
  EXPECT_EQ(Strings::ToUpper("café"), "CAFé");
}

TEST(Utf8, CountsCharactersAndSurvivesMalformedBytes) {
  EXPECT_EQ(Utf8::Decode("aé剣🗡"), U"aé剣🗡");
  // A count that goes past the end stops at the end.
  EXPECT_EQ(Utf8::Substring("aé剣🗡", 1, 9), "é剣🗡");
  // Cut short, overlong, a surrogate, a stray continuation.
  for (const std::string text : {"\xe5\x89", "\xc0\xaf", "\xed\xa0\x80", "\x80"}) {
    // Each bad byte becomes one replacement, so two bad bytes give two, and decoding picks up
    // again at the a.
    EXPECT_EQ(Utf8::Decode(text + "a"), std::u32string(text.size(), Utf8::kReplacement) + U"a");
    EXPECT_EQ(Utf8::Length(text), text.size());
  }
}

}  // namespace
