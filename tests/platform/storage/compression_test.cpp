/*
 * Checks Base64 and gzip against fixed texts, by round trips and with damaged input. What cannot
 * be decoded in full must throw, never give a partial result.
 */
#include "platform/storage/compression.h"

#include <gtest/gtest.h>

namespace {

using namespace Compression;

TEST(Compression, Base64MatchesTheStandard) {
  for (const auto& [bytes, text] :
       {std::pair("", ""), {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}, {"\xfb\xff\xfe", "+//+"}}) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  // These lack padding, have too much of it, go on after it, or use the URL alphabet.
  for (const char* text : {"Zg", "Z===", "Zg=a", "Zg-_"}) EXPECT_THROW(FromBase64(text), std::invalid_argument) << text;
}

TEST(Compression, ReadsGzipFromElsewhereAndItsOwn) {
  EXPECT_EQ(DecompressString("H4sIAAAAAAAAA8tIzcnJBwCGphA2BQAAAA=="), "hello");
  std::string large;
  for (int number = 0; number < 50'000; ++number) large += std::to_string(number * 7919);
  for (const std::string& text : {std::string(), large}) EXPECT_EQ(DecompressString(CompressString(text)), text);
}

TEST(Compression, RefusesDamagedAndOversizedData) {
  std::string packed = Gzip(std::string(100'000, 'a'));
  EXPECT_EQ(Gunzip(packed, 100'000).size(), 100'000u);
  // The limit is inclusive: 100,000 bytes pass at 100,000 and fail at one less.
  EXPECT_THROW(Gunzip(packed, 99'999), std::invalid_argument);
  EXPECT_THROW(Gunzip(packed.substr(0, packed.size() - 1)), std::invalid_argument);
  EXPECT_THROW(Gunzip(""), std::invalid_argument);
  // Gzip ends with a 4-byte checksum and a 4-byte length, so this flips a bit of the checksum.
  packed[packed.size() - 6] ^= 1;
  EXPECT_THROW(Gunzip(packed), std::invalid_argument);
}

}  // namespace
