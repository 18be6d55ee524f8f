/*
 * Gathers the markers of one stage plan for the map. Collect walks the layout for doors and the
 * plan's spot lists for things to find. Those lists go through AddSpots, which gets the block's
 * metadata from MetadataOf and the position from the object that has the spot's GUID. Positions
 * are relative to the block, not to the stage. MapMemory later tells markers apart by block GUID
 * and spot key, so two markers in one block need different keys.
 */
#include "game/dungeons/logic/map/map_markers.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace {

// Adds a marker for each spot, at the object of its block that has the spot's GUID.
template <class Object> void AddSpots(std::vector<MapMarker>& markers, const Layout& layout, MapMarkerKind kind,
                                      const std::vector<KeySpot>& spots, std::vector<Object> BlockMetadata::* objects,
                                      Int3 Object::* position) {
  // A spot whose block or object isn't found is dropped without a message, so there can be fewer
  // markers than spots.
  for (const KeySpot& spot : spots) {
    const BlockMetadata* block = MapMarkers::MetadataOf(layout, spot);
    if (!block) continue;
    auto object = std::ranges::find(block->*objects, spot.SpotKey, &Object::Guid);
    if (object != (block->*objects).end()) markers.push_back({kind, spot, (*object).*position});
  }
}

// Each kind has its own count, so doors listed as pre-exit, boss, pre-exit get the keys
// pre-exit-door-0, boss-door-0 and pre-exit-door-1. Reordering a block's doors would hand a
// remembered key to another door.
void AddDoors(std::vector<MapMarker>& markers, const PlacedBlock& placed) {
  int preExitDoors = 0, bossDoors = 0;
  for (const MapDoorMeta& door : placed.Block->Doors) {
    int number = door.Kind == MapDoorKind::Boss ? bossDoors++ : preExitDoors++;
    markers.push_back({MapMarkers::KindOf(door.Kind),
                       {placed.Index, placed.Guid, MapMarkers::DoorKey(door.Kind, number)},
                       door.Position});
  }
}

}  // namespace

std::vector<MapMarker> MapMarkers::Collect(const StagePlan& plan, bool endTrialDone) {
  std::vector<MapMarker> markers;
  if (!plan.Layout()) return markers;
  const Layout& layout = *plan.Layout();

  if (const PlacedBlock* exit = layout.Exit(); exit && exit->Block && exit->Block->HasExitDoor)
    markers.push_back({MapMarkerKind::ExitDoor, {exit->Index, exit->Guid, "exit-door"}, exit->Block->ExitDoorPosition});
  for (const PlacedBlock& placed : layout.Blocks)
    if (placed.Block) AddDoors(markers, placed);

  // Both kinds lie at chests and are marked at the chest's PickupPosition, not at its
  // LocalPosition.
  if (!endTrialDone) {
    AddSpots(markers, layout, MapMarkerKind::Key, plan.Keys, &BlockMetadata::Chests, &ChestMeta::PickupPosition);
    AddSpots(markers, layout, MapMarkerKind::Fragment, plan.Fragments, &BlockMetadata::Chests,
             &ChestMeta::PickupPosition);
  }
  auto addSlots = [&](MapMarkerKind kind, const std::vector<KeySpot>& spots, auto slots) {
    AddSpots(markers, layout, kind, spots, slots, &ObjectiveSlotMeta::LocalPosition);
  };
  addSlots(MapMarkerKind::Relic, plan.Relics, &BlockMetadata::PickupSlots);
  addSlots(MapMarkerKind::Shrine, plan.Shrines, &BlockMetadata::ShrineSlots);
  addSlots(MapMarkerKind::Inscription, plan.Inscriptions, &BlockMetadata::InscriptionSlots);
  return markers;
}

std::string MapMarkers::DoorKey(MapDoorKind door, int index) {
  return fmt::format("{}-{}", door == MapDoorKind::Boss ? "boss-door" : "pre-exit-door", index);
}

const BlockMetadata* MapMarkers::MetadataOf(const Layout& layout, const KeySpot& spot) {
  // A negative index turns into a huge number here, so it fails the bounds check below and the
  // block is looked up by its GUID instead.
  auto index = size_t(spot.BlockIndex);
  if (index < layout.Blocks.size() && layout.Blocks[index].Guid == spot.BlockGuid) return layout.Blocks[index].Block;
  auto placed = std::ranges::find(layout.Blocks, spot.BlockGuid, &PlacedBlock::Guid);
  return placed == layout.Blocks.end() ? nullptr : placed->Block;
}
