// The keys of a stage, and the gates before its exit that each take one.
#pragma once
#include "game/dungeons/keys/scattered_pickups.hpp"
#include "game/dungeons/logic/plan/key_doors.hpp"

// Gates are known by a text, and by their place among the locked ones. Without a plan all of them are open.
class DungeonKeys : public ScatteredPickups<&StagePlan::Keys> {
 public:
  static void SpawnAt(Transform& anchor, const Guid& block, std::string_view spotKey) {
    ScatteredPickups::SpawnAt(anchor, block, spotKey, "dungeon-key");
  }
  static int Held() { return _doors->Held(Found()); }

  static bool NeedsKey(std::string_view doorId, int order);
  static KeyDoorAnswer TryPass(std::string_view doorId, int order);  // may spend a key
  static bool IsOpened(std::string_view doorId);
  static void MarkOpened(std::string_view doorId);

 private:
  static inline PerRunStore<KeyDoors> _doors;
};
