/*
 * Makes, recognises and hashes secrets of 32 hexadecimal digits, drawing on the system's random
 * device unless time is virtual.
 */
#include "platform/text/secrets.h"

#include <fmt/format.h>
#include <openssl/sha.h>

#include <array>
#include <random>
#include <stdexcept>

#include "platform/math/random.h"
#include "platform/scene/engine.h"
#include "platform/text/strings.h"

std::string NewSecret() {
  // Without its hyphens, a GUID has the form that IsSecret accepts.
  if (Engine::Options().virtualStartTicks) return Strings::Replace(Random::NewGuid(), "-", "");
  std::random_device entropy;
  std::string secret;
  // Four values of eight digits make 32. Without the zero padding, a small value would leave the
  // secret too short for IsSecret.
  for (int part = 0; part < 4; ++part) secret += fmt::format("{:08x}", entropy());
  return secret;
}

bool IsSecret(std::string_view text) {
  constexpr size_t kLength = 32;
  return text.size() == kLength && text.find_first_not_of("0123456789abcdefABCDEF") == text.npos;
}

std::string DigestOf(std::string_view secret) {
  std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
  if (!SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest.data())) {
    throw std::runtime_error("SHA-256 is not available");
  }
  // Two digits for each byte make 64 characters.
  return fmt::format("{:02x}", fmt::join(digest, ""));
}
