/*
 * Turns a block GUID, an object GUID and a purpose word into one repeatable random result. Unit
 * takes the first number of a fresh stream; the yes-or-no rolls compare it with a probability, and
 * the picks scale it with Index. PlateOrder draws from the stream itself. No state is kept between
 * calls, so changing a purpose word changes that roll for the same GUIDs.
 */
#include "game/dungeons/logic/dungeon_rolls.hpp"

#include <algorithm>

#include "game/dungeons/logic/layout/block_guids.hpp"

namespace DungeonRolls {
// With a count of 4, 0.6 gives int(2.4) = 2. The minimum keeps a unit of exactly 1 from giving
// `count` itself, one past the end.
int Index(double unit, int count) { return count < 2 ? 0 : std::min(count - 1, int(count * unit)); }

SplitMix64 Stream(const Guid& blockGuid, std::string_view objectGuid, std::string_view purpose) {
  return SplitMix64(Hash64::Of(blockGuid, objectGuid, purpose));
}
double Unit(const Guid& blockGuid, std::string_view objectGuid, std::string_view purpose) {
  return Stream(blockGuid, objectGuid, purpose).NextDouble();
}

// The comparison is strict, so a probability of 0 never keeps the object.
bool Keep(const Guid& blockGuid, const KeepLink& link) { return Unit(blockGuid, link.Guid, "keep") < link.Probability; }
// An empty chain counts as kept. Objects of one block that share a link's GUID share its roll too.
bool KeepChain(const Guid& blockGuid, std::span<const KeepLink> chain) {
  return std::ranges::all_of(chain, [&](const KeepLink& link) { return Keep(blockGuid, link); });
}

bool SlotSpawns(const Guid& blockGuid, std::string_view slotGuid, double probability) {
  return Unit(blockGuid, slotGuid, "slot-spawns") < probability;
}
int PickOption(const Guid& blockGuid, std::string_view slotGuid, int optionCount) {
  return Index(Unit(blockGuid, slotGuid, "pick-option"), optionCount);
}
bool SpearActive(const Guid& blockGuid, std::string_view randomizerGuid, double probability) {
  return Unit(blockGuid, randomizerGuid, "spear-active") < probability;
}
bool HarpySpot(const Guid& blockGuid, std::string_view randomizerGuid, double harpyChance) {
  return Unit(blockGuid, randomizerGuid, "harpy-spot") < harpyChance;
}
DungeonElement HarpyElement(const Guid& blockGuid, std::string_view plateKey,
                            std::span<const DungeonElement> elements) {
  // Index returns 0 for a count of 0, which would read past the end of an empty span.
  if (elements.empty()) return DungeonElement::None;
  return elements[size_t(Index(Unit(blockGuid, plateKey, "harpy-element"), int(elements.size())))];
}
int EnemyPick(const Guid& blockGuid, std::string_view spawnerGuid, int candidateCount) {
  return Index(Unit(blockGuid, spawnerGuid, "enemy-pick"), candidateCount);
}
double EnemyLevelUnit(const Guid& blockGuid, std::string_view spawnerGuid) {
  return Unit(blockGuid, spawnerGuid, "enemy-level");
}
void PlateOrder(const Guid& blockGuid, std::string_view randomizerGuid, std::span<int> order) {
  // The result depends on the order passed in, so callers must start from the same one to get the
  // same plates.
  Stream(blockGuid, randomizerGuid, "plate-order").Shuffle(order);
}
int VariantIndex(const Guid& blockGuid, std::string_view objectGuid, int variantCount) {
  return Index(Unit(blockGuid, objectGuid, "variant"), variantCount);
}

Guid ChestGuid(const Guid& blockGuid, std::string_view chestOrSlotGuid) {
  return BlockGuids::Scoped(blockGuid, chestOrSlotGuid);
}
// The GUID from ChestGuid already combines block and chest, so it takes the block's place in the
// hash.
bool CoffinTrapped(const Guid& chestGuid, double probability) {
  return Unit(chestGuid, "", "coffin-trapped") < probability;
}
int CoffinElement(const Guid& chestGuid, int elementCount) {
  return Index(Unit(chestGuid, "", "coffin-element"), elementCount);
}
}  // namespace DungeonRolls
