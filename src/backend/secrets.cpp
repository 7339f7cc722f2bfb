/*
 * Turns a secret into text by which a table can be searched.
 */
#include "backend/secrets.h"

#include <fmt/format.h>
#include <openssl/sha.h>

#include <array>
#include <stdexcept>

std::string DigestOf(std::string_view secret) {
  std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
  if (!SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest.data())) {
    throw std::runtime_error("SHA-256 is not available");
  }
  // Two digits for each byte, zeros included, make 64 characters.
  return fmt::format("{:02x}", fmt::join(digest, ""));
}
