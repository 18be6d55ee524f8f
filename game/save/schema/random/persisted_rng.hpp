// Random streams for what must come out the same after a reload, as the contents of a chest.
#pragma once
#include "game/core/seeded_rng.hpp"
#include "game/save/schema/storage.hpp"

// Each draw moves the stored seed on. As long as that isn't saved, a reload brings the same numbers again.
namespace PersistedRng {
inline constexpr std::string_view DomainDonateChest = "donate-chest", DomainLootChest = "loot-chest",
                                  DomainCrafting = "crafting", DomainRepairHammer = "repair-hammer",
                                  DomainKillDrops = "kill-drops", DomainBossRewards = "boss-rewards",
                                  DomainSeal = "seal", DomainDungeonChest = "dungeon-chest",
                                  DomainDungeonEndless = "dungeon-endless", DomainLootClaim = "loot-claim";

inline Ref<Storage> (*StorageProvider)() = [] { return Ref<Storage>(); };  // the game puts its own here

// For a kind of draw by the hero who is played. A domain, or one with more after a "/": each is a stream of its own.
RandomStream Take(std::string_view domainKey);
RandomStream TakeForItem(InventoryItemEquipment& equipment);  // for the seals on it
}  // namespace PersistedRng
