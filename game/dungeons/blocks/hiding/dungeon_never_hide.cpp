#include "game/dungeons/blocks/hiding/dungeon_never_hide.hpp"

#include "game/world/gates/auto_controlled_gates.hpp"
#include "game/world/gates/gates.hpp"

REGISTER_TYPE(DungeonNeverHide);

template <class... Doors> static bool IsUnderAny(const Component& component) {
  return (component.FindAbove<Doors>(true) || ...);
}

bool DungeonNeverHide::IsDoor(const Component& component) {
  return IsUnderAny<DungeonNeverHide, Gates, AutoControlledGates>(component);
}
