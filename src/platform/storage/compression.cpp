/*
 * Packs and unpacks strings held whole in memory. Gzip and Gunzip only set up a zlib stream and
 * leave the loop, the size limit and the cleanup to Pump. The base64 pair moves bits through a
 * small accumulator, and CompressString and DecompressString chain the two layers in opposite
 * order.
 */
#include "platform/storage/compression.h"

#define ZLIB_CONST
#include <zlib.h>

#include "platform/text/strings.h"

namespace Compression {
namespace {

constexpr std::string_view kBase64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
// Adding 16 to the window bits makes zlib write, and expect, a gzip header and trailer instead of
// its own.
constexpr int kGzipWindowBits = MAX_WBITS + 16;
constexpr int kMemoryLevel = 8;

/// Runs all of `input` through a started stream with `step`, and ends the stream.
std::string Pump(z_stream& stream, int (*step)(z_streamp, int), int (*end)(z_streamp), std::string_view input,
                 size_t maxSize) {
  // Set up before the first throw, so the stream's memory is released on every way out.
  const std::unique_ptr<z_stream, int (*)(z_streamp)> ending(&stream, end);
  // zlib counts its input in a uInt, and a larger size would be cut off by the cast below.
  if (!std::in_range<uInt>(input.size())) throw std::invalid_argument("The data is too large");
  stream.next_in = reinterpret_cast<const Bytef*>(input.data());
  stream.avail_in = static_cast<uInt>(input.size());

  std::string output;
  for (;;) {
    char block[1 << 14];
    stream.next_out = reinterpret_cast<Bytef*>(block);
    stream.avail_out = sizeof block;
    const int status = step(&stream, Z_FINISH);
    output.append(block, sizeof block - stream.avail_out);
    // Checked after each block, so the output exceeds the limit by at most one block of 16 KiB
    // before this throws.
    if (output.size() > maxSize) throw std::invalid_argument("The compressed data unpacks to more than is allowed");
    if (status == Z_STREAM_END) return output;
    // A full block means that more output may be waiting, so the loop goes on. Room left over
    // without the end of the stream means that the input ran out or is broken.
    const bool needsRoom = (status == Z_OK || status == Z_BUF_ERROR) && stream.avail_out == 0;
    if (!needsRoom) throw std::invalid_argument("The compressed data is damaged or cut short");
  }
}

}  // namespace

std::string Gzip(std::string_view bytes) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzipWindowBits, kMemoryLevel, Z_DEFAULT_STRATEGY)) {
    throw std::bad_alloc();
  }
  return Pump(stream, deflate, deflateEnd, bytes, SIZE_MAX);
}

std::string Gunzip(std::string_view packed, size_t maxSize) {
  z_stream stream{};
  if (inflateInit2(&stream, kGzipWindowBits)) throw std::bad_alloc();
  return Pump(stream, inflate, inflateEnd, packed, maxSize);
}

std::string ToBase64(std::string_view bytes) {
  std::string text;
  uint32_t bits = 0;
  int pending = 0;
  for (const unsigned char byte : bytes) {
    bits = bits << 8 | byte;
    // Digits are taken from the top of the pending bits; the mask drops those already used. "M" is
    // 77: 77 >> 2 gives digit 19, "T", and two bits stay pending.
    for (pending += 8; pending >= 6; pending -= 6) text += kBase64Digits[bits >> (pending - 6) & 63];
  }
  // The last bits are filled up with zeros on the right. For "M", 77 << 4 & 63 is 16, "Q", and the
  // padding below makes it "TQ==".
  if (pending > 0) text += kBase64Digits[bits << (6 - pending) & 63];
  // The outer % 4 turns a padding of 4 into 0 when the length already fits.
  return text.append((4 - text.size() % 4) % 4, '=');
}

std::string FromBase64(std::string_view text) {
  const std::string digits = Strings::TrimEnd(text, "=");
  // Only the end was trimmed, so a "=" in the middle is still there and is refused as a foreign
  // character.
  if (text.size() % 4 != 0 || text.size() - digits.size() > 2 || digits.find_first_not_of(kBase64Digits) != text.npos) {
    throw std::invalid_argument("The text is not base64");
  }
  std::string bytes;
  uint32_t bits = 0;
  int pending = 0;
  for (const char digit : digits) {
    bits = bits << 6 | static_cast<uint32_t>(kBase64Digits.find(digit));
    // "TQ" gives 19 << 6 | 16 = 1232 with 12 bits pending; 1232 >> 4 is 77, "M" again. The 4 bits
    // left at the end are filling and are dropped.
    for (pending += 6; pending >= 8; pending -= 8) bytes += static_cast<char>(bits >> (pending - 8));
  }
  return bytes;
}

std::string CompressString(std::string_view text) { return ToBase64(Gzip(text)); }

std::string DecompressString(std::string_view compressed, size_t maxSize) {
  return Gunzip(FromBase64(compressed), maxSize);
}

}  // namespace Compression
