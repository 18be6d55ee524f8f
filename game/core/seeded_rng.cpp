/*
 * Derives seeds by hashing the caller's keys, and hands out a stream while it stores the seed for
 * the next one. The same stored seed, keys and salt lead to the same stream.
 */
#include "game/core/seeded_rng.hpp"

#include "engine/platform/codec.hpp"

int32_t SeededRng::Fnv1a(int32_t seed, std::string_view domainKey, std::string_view stableId, int64_t saltTicks) {
  uint32_t hash = 0x811C9DC5;
  auto mix = [&](uint64_t value, int bytes) {  // the lowest byte first
    for (; bytes > 0; --bytes, value >>= 8) hash = (hash ^ uint8_t(value)) * 0x01000193;
  };
  // Each UTF-16 unit counts as two bytes, even for ASCII text.
  auto mixText = [&](std::string_view text) {
    for (char16_t unit : Codec::ToUtf16(text)) mix(unit, 2);
  };
  mix(uint32_t(seed), 4);
  mixText(domainKey);
  mixText(stableId);
  mix(uint64_t(saltTicks), 8);
  return int32_t(hash);
}

int32_t SeededRng::DeterministicSeed(std::string_view domainKey, std::string_view stableId, int64_t saltTicks) {
  int32_t seed = Fnv1a(0x5EED, domainKey, stableId, saltTicks);
  return seed == 0 ? 1 : seed;
}

RandomStream SeededRng::CreateAndRotate(IObservableProperty<int>& seedProp, std::string_view domainKey,
                                        std::string_view stableId, int64_t saltTicks) {
  int32_t seed = seedProp;
  if (seed == 0) seed = DeterministicSeed(domainKey, stableId, saltTicks);
  RandomStream stream(Fnv1a(seed, domainKey, stableId, saltTicks));
  // The new seed is drawn from the stream before the caller gets it, so the caller starts with the
  // second number. Zero and negative draws become 1.
  seedProp = std::max(1, stream.Next());
  return stream;
}
