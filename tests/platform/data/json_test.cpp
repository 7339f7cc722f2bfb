/*
 * Checks that JSON text and values survive being written and read, including numbers and strings
 * at the edge of what JSON can express, and that malformed text raises an error.
 */
#include "platform/data/json.h"

#include <gmock/gmock.h>

namespace {

TEST(Json, TextSurvivesARoundTrip) {
  // Holds the limits of 64-bit integers and a key order that is not alphabetical, both of which
  // must come back unchanged.
  const std::string text =
      R"({"z":-9223372036854775808,"a":18446744073709551615,"id":9007199254740993,"r":[0.1,2.0,1e+30],)"
      R"("s":"é\"\\\n\u0001","n":null,"b":true,"e":{}})";
  EXPECT_EQ(Json::Parse(text).Dump(), text);
  EXPECT_EQ(Json::Parse(Json::Parse(text).Dump(2)), Json::Parse(text));
}

TEST(Json, WhateverIsWrittenCanBeReadAgain) {
  // JSON has no number for NaN or infinity, and the string ends inside a UTF-8 sequence.
  const Json written = Json::Array({0.1f, std::nan(""), -INFINITY, std::string("cut \xE2\x82")});
  const Json read = Json::Parse(written.Dump());
  EXPECT_EQ(read.At(0).Dump(), "0.1");
  EXPECT_TRUE(std::isnan(read.At(1).AsFloat()));
  EXPECT_EQ(read.At(2).AsFloat(), -INFINITY);
  EXPECT_THAT(read.At(3).AsString(), testing::StartsWith("cut "));
}

TEST(Json, BadTextThrows) {
  // The long run of brackets must end in an error, not in an exhausted stack.
  for (const std::string& text :
       {std::string(), std::string("{\"a\":"), std::string("1 2"), std::string(100000, '[')}) {
    EXPECT_THROW(Json::Parse(text), JsonError) << text.substr(0, 10);
  }
  EXPECT_EQ(Json::Parse(R"({"a": 1, /* again */ "a": 2})").At("a").AsInt(), 2);
  EXPECT_THAT([] { Json::ParseStrict(R"({"list": [0, {"a": 1, "a": 2}]})"); },
              testing::ThrowsMessage<JsonError>(testing::StrEq(R"(list[1]: "a" is given twice)")));
}

}  // namespace
