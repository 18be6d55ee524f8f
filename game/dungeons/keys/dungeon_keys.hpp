// The keys of a stage, and the locks on the gates in front of its exit, which each take one.
#pragma once
#include "game/dungeons/keys/scattered_pickups.hpp"
#include "game/dungeons/logic/plan/key_doors.hpp"

// `doorId` identifies a lock, and `order` is its position among the locks that the gates may have. Without a plan no
// lock needs a key.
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
