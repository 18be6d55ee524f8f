// What a block loads while the hero is near: ground, walls, and all that its plan places there.
#pragma once
#include "tools/baking/baked_room.hpp"
#include "tools/baking/record.hpp"

class RoomScene {
 public:
  explicit RoomScene(const BakedRoom& room) : _room(room) {}
  // `before` is the scene's text from the last baking.
  Record For(int turn, std::string before, std::vector<std::string>& problems) const;
  Record WaterFor(int turn, std::string before, std::vector<std::string>& problems) const;

 private:
  Record Block(int turn) const;
  void AddGround(Record::List& children, int turn) const;
  void AddWater(Record::List& children, int turn) const;
  Record HiderOf(int turn) const;
  void TellClosedMeshes(Record& piece) const;
  Record MarkAt(BlockCell cell, const PlanMark& mark, int turn) const;
  Record ObjectAt(const JsonNode& object, int index, int turn) const;

  const BakedRoom& _room;
};
