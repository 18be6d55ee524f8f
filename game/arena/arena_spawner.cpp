#include "game/arena/arena_spawner.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/collider.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

REGISTER_TYPE(ArenaSpawner);

bool ArenaSpawner::IsInSpawnRoom(Ref<CharacterBase> character) { return TargetFinder::IsInSpawnRoom(character); }

bool ArenaSpawner::Holds(const CharacterBase& character) const {
  return std::ranges::any_of(_inside, [&](Ref<Collider> collider) {
    return collider && collider->FindAbove<CharacterBase>().Get() == &character;
  });
}

void ArenaSpawner::OnEnabled() { TargetFinder::SpawnRooms.Set(this, &ArenaSpawner::Holds); }
void ArenaSpawner::OnDisabled() { TargetFinder::SpawnRooms.Remove(this); }

void ArenaSpawner::OnTriggerExit(Collider& other) {
  std::erase_if(_inside, [&](Ref<Collider> collider) { return !collider || collider.Get() == &other; });
}
