#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// gzip (RFC 1952) and base64 (RFC 4648). What is unpacked may come from anywhere: broken input, or input that would
/// grow beyond `maxSize` bytes, throws std::invalid_argument.
namespace Compression {

inline constexpr size_t kMaxUnpackedSize = 64 << 20;

std::string Gzip(std::string_view bytes);
std::string Gunzip(std::string_view packed, size_t maxSize = kMaxUnpackedSize);

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);

/// gzip, then base64; and the way back.
std::string CompressString(std::string_view text);
std::string DecompressString(std::string_view compressed, size_t maxSize = kMaxUnpackedSize);

}  // namespace Compression
