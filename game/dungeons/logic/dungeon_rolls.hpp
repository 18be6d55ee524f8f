// The random choices inside a placed block. Each has a stream of its own, made from the GUIDs of block and object and
// from its purpose: a plan and the scene roll the same, in any order and on any thread.
#pragma once
#include <span>
#include <string_view>

#include "engine/core/guid.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"
#include "game/dungeons/logic/split_mix64.hpp"

namespace DungeonRolls {
SplitMix64 Stream(const Guid& blockGuid, std::string_view objectGuid, std::string_view purpose);
double Unit(const Guid& blockGuid, std::string_view objectGuid, std::string_view purpose);  // the stream's first number
int Index(double unit, int count);  // which of so many things a number from 0 to 1 falls on; 0 when there are none

bool Keep(const Guid& blockGuid, const KeepLink& link);
bool KeepChain(const Guid& blockGuid, std::span<const KeepLink> chain);  // whether every link holds

bool SlotSpawns(const Guid& blockGuid, std::string_view slotGuid, double probability);
int PickOption(const Guid& blockGuid, std::string_view slotGuid, int optionCount);
bool SpearActive(const Guid& blockGuid, std::string_view randomizerGuid, double probability);
bool HarpySpot(const Guid& blockGuid, std::string_view randomizerGuid, double harpyChance);
DungeonElement HarpyElement(const Guid& blockGuid, std::string_view plateKey, std::span<const DungeonElement> elements);
int EnemyPick(const Guid& blockGuid, std::string_view spawnerGuid, int candidateCount);
double EnemyLevelUnit(const Guid& blockGuid, std::string_view spawnerGuid);
void PlateOrder(const Guid& blockGuid, std::string_view randomizerGuid, std::span<int> order);  // shuffles it
int VariantIndex(const Guid& blockGuid, std::string_view objectGuid, int variantCount);

Guid ChestGuid(const Guid& blockGuid, std::string_view chestOrSlotGuid);  // what the coffin rolls ask for
bool CoffinTrapped(const Guid& chestGuid, double probability);
int CoffinElement(const Guid& chestGuid, int elementCount);
}  // namespace DungeonRolls
