// What a dungeon's chest gave, and which of it the hero has had: all else lies there again when he comes back. It is kept
// beside the flag of the chest, and forgotten with it.
#pragma once
#include <optional>

#include "engine/core/random.hpp"
#include "game/items/drops/loot_claim.hpp"
#include "game/save/schema/world/object_states.hpp"

class ChestRoll {
 public:
  static void Make(ObjectStates<>& kept, const Guid& chest);  // in the frame in which it opens
  static std::optional<ChestRoll> Find(Ref<ObjectStates<>> kept, const Guid& chest);

  RandomStream Seeds() const { return RandomStream(_seed); }  // the same things each time
  int HeroLevel() const { return _heroLevel; }                // when he opened it

  std::string NextThing() { return fmt::format("{}/{}/{}", _chest, _seed, _things++); }
  bool WasTaken(const std::string& thing) const { return _kept->TryGetItem(thing); }
  void MarkTaken(const std::string& thing) const { (*_kept)[thing].State = true; }
  void EndWhenTaken(const LootClaim& thing, InteractablePickUp& pickUp) const;

 private:
  Ref<ObjectStates<>> _kept;
  std::string _chest;
  int _seed = 0, _heroLevel = 0, _things = 0;
};
