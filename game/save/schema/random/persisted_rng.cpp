/*
 * Makes random streams from saved seeds. Both functions pass SeededRng::CreateAndRotate a stored
 * seed, a domain, the owner's key and the salt of this installation.
 */
#include "game/save/schema/random/persisted_rng.hpp"

namespace {
// Returns a salt, so that two players get different random streams.
int64_t SaltTicks() {
  const DateTime firstOpenAt =
      PersistedRng::StorageProvider()->SharedStorage->PlayerCache.FirstGameOpenCache.FirstOpenAt;
  return SeededRng::TruncateToSeconds(firstOpenAt.Ticks());
}
}  // namespace

RandomStream PersistedRng::Take(std::string_view domainKey) {
  CharacterStorage& character = StorageProvider()->CurrentCharacterStorage();
  return SeededRng::CreateAndRotate(character.Progress.RngSeeds[domainKey].Seed, domainKey, character.Key(),
                                    SaltTicks());
}

// The seed lies in the item itself, so applying seals to one item doesn't use up another's
// numbers.
RandomStream PersistedRng::TakeForItem(InventoryItemEquipment& equipment) {
  return SeededRng::CreateAndRotate(equipment.SealRngSeed, DomainSeal, equipment.Key(), SaltTicks());
}
