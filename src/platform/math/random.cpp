/*
 * Keeps two generators, seeded with the engine's seed and with its bitwise complement, so that
 * their streams differ. New generators and identifiers draw on the independent one, which leaves
 * the shared sequence undisturbed. The engine's options must hold the intended seed before the
 * first draw.
 */
#include "platform/math/random.h"

#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/scene/engine.h"

namespace {

struct RandomStreams {
  RandomGenerator shared{Engine::Options().seed};
  RandomGenerator independent{~Engine::Options().seed};
};

}  // namespace

RandomGenerator& Random::Shared() { return Global<RandomStreams>().shared; }

RandomGenerator& Random::Independent() { return Global<RandomStreams>().independent; }

RandomGenerator Random::Fresh() { return RandomGenerator(Independent().NextBits()); }

std::string Random::NewGuid() {
  RandomGenerator dated(Independent().NextBits() ^ static_cast<uint64_t>(Clock::UtcTicks()));
  const uint64_t high = dated.NextBits();
  // Shifting `low` right by 50 leaves 14 bits, so the fourth group runs from 8000 to bfff.
  const uint64_t low = dated.NextBits() ^ Independent().NextBits();
  // The 4 and the leading bits of the fourth group mark it as a random identifier (RFC 4122).
  return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:012x}", high >> 32, high >> 16 & 0xffff, high & 0xfff,
                     0x8000 | low >> 50, low & 0xffff'ffff'ffff);
}
