/*
 * Stores a chest's roll as text in the keys of the flags' own store: Make writes seed and hero
 * level into a key, Find reads them back, and each taken thing gets a key of its own. NextThing
 * numbers the things, so they must be asked for in the same order each time.
 */
#include "game/economy/chests/chest_roll.hpp"

#include <cstdio>

#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static std::string RollKey(const std::string& chest) { return chest + "/roll/"; }

void ChestRoll::Make(ObjectStates<>& kept, const Guid& chest) {
  const int seed = PersistedRng::Take(PersistedRng::DomainDungeonChest).Next();
  const int level = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level();
  // With seed 71 and level 9 the key is `<chest>/roll/71/9`.
  kept[fmt::format("{}{}/{}", RollKey(chest.ToString()), seed, level)].State = true;
}

std::optional<ChestRoll> ChestRoll::Find(Ref<ObjectStates<>> kept, const Guid& chest) {
  if (!kept) return std::nullopt;
  ChestRoll roll;
  roll._kept = kept;
  roll._chest = chest.ToString();
  const std::string start = RollKey(roll._chest);
  for (auto& state : kept->Items()) {
    const std::string key(state.Key());
    if (key.starts_with(start) && std::sscanf(key.c_str() + start.size(), "%d/%d", &roll._seed, &roll._heroLevel) == 2)
      return roll;
  }
  return std::nullopt;
}

void ChestRoll::EndWhenTaken(const LootClaim& thing, InteractablePickUp& pickUp) const {
  thing.BroughtBy(pickUp);
  // Holds a copy of the roll, as the original may be gone by then.
  pickUp.Interacted.Add(Facade::Storage.Get(), [roll = *this, key = thing.Key] {
    if (roll._kept) roll.MarkTaken(key);
  });
}
