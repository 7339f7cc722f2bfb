/*
 * Checks the JSON forms of colours, rectangles, bounds and curves, including short ones and
 * malformed ones that must throw.
 */
#include <gtest/gtest.h>

#include "platform/data/fields.h"
#include "platform/math/color.h"
#include "platform/math/curve.h"
#include "platform/math/rect.h"

namespace {

// Reads the asset form, then writes the value and reads it back in the default style, so each call
// also checks the round trip.
template <class T>
T Read(const char* text) {
  const T value = FromJson<T>(Json::Parse(text), JsonStyle::Asset);
  EXPECT_EQ(FromJson<T>(Json::Parse(ToJson(value).Dump())), value) << text;
  return value;
}

TEST(MathJson, ReadsTheShortFormsAndWhatItWrote) {
  EXPECT_EQ(Read<Color>(R"("#ff000080")"), Color::FromBytes(255, 0, 0, 128));
  EXPECT_EQ(Read<Color>("[2, 0.3, 0]"), (Color{2, 0.3f, 0, 1}));
  EXPECT_EQ(Read<Rect>("[1, 2, 3, 4]"), (Rect{1, 2, 3, 4}));
  // Half the size is added to the centre: 1 + 2 and 2 + 2. The missing z is 0.
  EXPECT_EQ(Read<Bounds>(R"({"center": [1, 2], "size": [4, 4]})").Max(), Vec3(3, 4, 0));
  EXPECT_EQ(Read<Curve>("3").Evaluate(9), 3);
  EXPECT_EQ(Read<Curve>(R"("ease")"), Read<Curve>("[[0, 0], [1, 1]]"));
  // A third number serves as the tangent on both sides of the key.
  EXPECT_EQ(Read<Curve>("[[0, 1, 2], [1, 2, 3, 4]]"), (Curve{{0, 1, 2, 2}, {1, 2, 3, 4}}));
  // Halfway from 1 to 2 on a line falling by 2 per unit: 4 - 0.5 * 2 = 3.
  EXPECT_FLOAT_EQ(Read<Curve>(R"({"linear": [[0, 0], [1, 4], [3, 0]]})").Evaluate(1.5f), 3);

  EXPECT_THROW(Read<Color>(R"("#12")"), JsonError);
  EXPECT_THROW(Read<Rect>(R"({"w": 1})"), JsonError);
  EXPECT_THROW(Read<Curve>("[0, 1]"), JsonError);
}

}  // namespace
