// The random choices inside a placed block. Each has its own stream, seeded with the GUIDs of the block and the object
// and with its purpose. So a plan and the scene get the same results, in any order and on any thread.
#pragma once
#include <span>
#include <string_view>

#include "engine/core/guid.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"
#include "game/dungeons/logic/split_mix64.hpp"

namespace DungeonRolls {
SplitMix64 Stream(const Guid& blockGuid, std::string_view objectGuid, std::string_view purpose);
double Unit(const Guid& blockGuid, std::string_view objectGuid, std::string_view purpose);  // the stream's first number
int Index(double unit, int count);  // maps a number from 0 to 1 to an index below `count`; 0 if `count` is 0

bool Keep(const Guid& blockGuid, const KeepLink& link);
bool KeepChain(const Guid& blockGuid, std::span<const KeepLink> chain);  // whether every link is kept

bool SlotSpawns(const Guid& blockGuid, std::string_view slotGuid, double probability);
int PickOption(const Guid& blockGuid, std::string_view slotGuid, int optionCount);
bool SpearActive(const Guid& blockGuid, std::string_view randomizerGuid, double probability);
bool HarpySpot(const Guid& blockGuid, std::string_view randomizerGuid, double harpyChance);
DungeonElement HarpyElement(const Guid& blockGuid, std::string_view plateKey, std::span<const DungeonElement> elements);
int EnemyPick(const Guid& blockGuid, std::string_view spawnerGuid, int candidateCount);
double EnemyLevelUnit(const Guid& blockGuid, std::string_view spawnerGuid);
void PlateOrder(const Guid& blockGuid, std::string_view randomizerGuid, std::span<int> order);  // shuffles `order`
int VariantIndex(const Guid& blockGuid, std::string_view objectGuid, int variantCount);

// The GUID of a loot chest in a placed block. The rolls below take it.
Guid ChestGuid(const Guid& blockGuid, std::string_view chestOrSlotGuid);
bool CoffinTrapped(const Guid& chestGuid, double probability);
int CoffinElement(const Guid& chestGuid, int elementCount);
}  // namespace DungeonRolls
