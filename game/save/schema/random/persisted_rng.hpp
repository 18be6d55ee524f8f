// Random streams for what must come out the same after a reload, such as the contents of a chest.
#pragma once
#include "game/core/seeded_rng.hpp"
#include "game/save/schema/storage.hpp"

// Taking a stream replaces the stored seed. Until the new seed is saved, a reload gives the same numbers again.
namespace PersistedRng {
inline constexpr std::string_view DomainDonateChest = "donate-chest", DomainLootChest = "loot-chest",
                                  DomainCrafting = "crafting", DomainRepairHammer = "repair-hammer",
                                  DomainKillDrops = "kill-drops", DomainBossRewards = "boss-rewards",
                                  DomainSeal = "seal", DomainDungeonChest = "dungeon-chest",
                                  DomainDungeonEndless = "dungeon-endless", DomainLootClaim = "loot-claim";

inline Ref<Storage> (*StorageProvider)() = [] { return Ref<Storage>(); };  // set at the start of the game

// Returns the next stream of the hero who is played. The key is a domain, optionally followed by "/" and more text.
// Each key has its own seed.
RandomStream Take(std::string_view domainKey);
RandomStream TakeForItem(InventoryItemEquipment& equipment);  // for applying seals to the item
}  // namespace PersistedRng
