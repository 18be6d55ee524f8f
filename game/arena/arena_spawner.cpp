#include "game/arena/arena_spawner.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/collider.hpp"
#include "game/combat/character/character_base.hpp"

REGISTER_TYPE(ArenaSpawner);

namespace {
std::vector<Ref<ArenaSpawner>> rooms;
}
START_UP(ResetStatics, [] { rooms.clear(); });

bool ArenaSpawner::IsInSpawnRoom(Ref<CharacterBase> character) {
  auto isHis = [&](Ref<Collider> collider) { return collider && collider->FindAbove<CharacterBase>() == character; };
  auto holdsHim = [&](Ref<ArenaSpawner> room) { return room && std::ranges::any_of(room->_inside, isHis); };
  return character && std::ranges::any_of(rooms, holdsHim);
}

void ArenaSpawner::OnEnabled() { rooms.push_back(this); }
void ArenaSpawner::OnDisabled() { std::erase(rooms, Ref<ArenaSpawner>(this)); }

void ArenaSpawner::OnTriggerExit(Collider& other) {
  std::erase_if(_inside, [&](Ref<Collider> collider) { return !collider || collider.Get() == &other; });
}
