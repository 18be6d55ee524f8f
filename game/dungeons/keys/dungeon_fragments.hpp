// The shards of a stage's broken seal, and the sockets of the altar that take them.
#pragma once
#include "game/dungeons/keys/scattered_pickups.hpp"

class DungeonFragments : public ScatteredPickups<&StagePlan::Fragments> {
 public:
  static void SpawnAt(Transform& anchor, const Guid& block, std::string_view spotKey) {
    ScatteredPickups::SpawnAt(anchor, block, spotKey, "dungeon-fragment");
  }
  static int Held() { return std::max(0, Found() - int(_placed->size())); }

  static bool IsPlaced(const std::string& socket) { return _placed->contains(socket); }
  static bool TryPlace(const std::string& socket);  // false if the hero holds none, or the socket is full

 private:
  static inline PerRunStore<std::set<std::string>> _placed;
};
