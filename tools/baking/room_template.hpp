// The root of a placed block: doorways, boxes, the outline on the map, and the room's metadata.
#pragma once
#include "tools/baking/baked_room.hpp"
#include "tools/baking/record.hpp"

class RoomTemplate {
 public:
  explicit RoomTemplate(const BakedRoom& room) : _room(room) {}

  BlockMetadata MetadataFor(int turn) const;  // what follows from plan and theme; BlockMeasurer adds the rest
  Record For(int turn, const Record& metadata) const;

 private:
  Bounds BoundsOf(const RectInt& cells) const;
  std::string MapGridFor(int turn) const;

  const BakedRoom& _room;
};
