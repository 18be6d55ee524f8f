// The fields of block metadata in files. Their order matters, since content is identified by a hash of this text.
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

// Reads into a list first so that the length can be checked. With any length but three, `to` keeps
// its old value and the reader is told what was expected.
void ReadValue(Int3& to, const JsonNode& from, DataReader& reader) {
  std::vector<int> values;
  reader.Read(values, from);
  if (values.size() == 3)
    to = {values[0], values[1], values[2]};
  else
    reader.Expected("three whole numbers");
}

// Uses the list form that ReadValue needs: X 1, Y 2, Z 3 becomes the list 1, 2, 3.
void WriteValue(const Int3& from, DataWriter& writer) { writer.Write(std::vector<int>{from.X, from.Y, from.Z}); }

// A connector's number isn't stored, as it is the place in the block's list. Reordering that list
// would break the parent and entry connectors of layouts.
void LayoutConnector::Describe(Fields& f) {
  f("position", Position);
  f("facing", Facing);
  f("flags", Flags);
  f("hierarchyIndex", HierarchyIndex);
  f("serializedIndex", SerializedIndex);
}

void LayoutBox::Describe(Fields& f) {
  f("min", Min);
  f("max", Max);
}

// DungeonRolls::Keep hashes the GUID text, so another GUID can change which objects stay even at
// the same probability.
void KeepLink::Describe(Fields& f) {
  f("guid", Guid);
  f("probability", Probability);
}

void SpawnerSlotMeta::Describe(Fields& f) {
  f("guid", Guid);
  f("slotType", SlotType);
  f("fixedGroup", FixedGroup);
  f("keepChain", KeepChain);
  f("localPosition", LocalPosition);
}

void RandomPrefabOptionMeta::Describe(Fields& f) {
  f("name", Name);
  f("isLootChest", IsLootChest);
  f("trapProbability", TrapProbability);
  f("explosionElements", ExplosionElements);
  f("urns", Urns);
}

void RandomPrefabSlotMeta::Describe(Fields& f) {
  f("guid", Guid);
  f("keepChain", KeepChain);
  f("probability", Probability);
  // DungeonRolls::PickOption returns a bare index, so moving an option changes what a given index
  // means.
  f("options", Options);
}

void ChestMeta::Describe(Fields& f) {
  f("guid", Guid);
  f("kind", Kind);
  f("keepChain", KeepChain);
  f("woodenChance", WoodenChance);
  f("silverChance", SilverChance);
  f("localPosition", LocalPosition);
  f("pickupPosition", PickupPosition);
}

void TrapMeta::Describe(Fields& f) {
  f("guid", Guid);
  f("kind", Kind);
  // SpearActive and HarpySpot both take a randomizer's GUID. Their purpose words differ, so one
  // GUID still gives each its own roll.
  f("randomizerGuid", RandomizerGuid);
  f("randomizerProbability", RandomizerProbability);
  f("harpyChance", HarpyChance);
  f("keepChain", KeepChain);
  f("element", Element);
  f("elements", Elements);
  f("damages", Damages);
  f("repeatable", Repeatable);
  f("hitsEnemies", HitsEnemies);
  f("plateCount", PlateCount);
  f("isEndChallenge", IsEndChallenge);
}

// A destructible has no GUID of its own; rolls on its keep chain use the GUIDs of the links.
void DestructibleMeta::Describe(Fields& f) {
  f("kind", Kind);
  f("keepChain", KeepChain);
}

void MapDoorMeta::Describe(Fields& f) {
  f("kind", Kind);
  f("position", Position);
}

void ObjectiveSlotMeta::Describe(Fields& f) {
  f("guid", Guid);
  f("keepChain", KeepChain);
  f("localPosition", LocalPosition);
}

// `Name` and `BeastDen` are left out: they come from the template.
void BlockMetadata::Describe(Fields& f) {
  // The order differs from that of the struct's members: the cap flag, exit door, doors and spacer
  // boxes come last. Sorting the lines to match the struct would change the text and so the hash.
  f("metadataVersion", MetadataVersion);
  f("prefabGuid", PrefabGuid);
  f("sceneGuid", SceneGuid);
  f("sceneHash", SceneHash);
  f("family", Family);
  f("role", Role);
  f("passage", Passage);
  f("endChallenge", EndChallenge);
  f("challengeBudgetSeconds", ChallengeBudgetSeconds);
  f("hasBlockScene", HasBlockScene);
  f("nullInitializables", NullInitializables);
  f("hasNavMesh", HasNavMesh);
  f("killVolumes", KillVolumes);
  f("connectors", Connectors);
  f("boxes", Boxes);
  // A flat list, row by row, with one value for each ordered pair: 3 connectors need 9 values.
  // DistanceBetween treats another size as unknown.
  f("connectorDistances", ConnectorDistances);
  f("spawners", Spawners);
  f("randomPrefabs", RandomPrefabs);
  f("chests", Chests);
  f("traps", Traps);
  f("destructibles", Destructibles);
  f("pickupSlots", PickupSlots);
  f("shrineSlots", ShrineSlots);
  f("inscriptionSlots", InscriptionSlots);
  f("isCap", IsCap);
  f("hasExitDoor", HasExitDoor);
  f("exitDoorPosition", ExitDoorPosition);
  f("doors", Doors);
  f("spacerBoxes", SpacerBoxes);
}
