#include "game/dungeons/blocks/hiding/dungeon_camera_side_hider.hpp"

#include "game/world/views/renderers_disabler.hpp"

REGISTER_TYPE(DungeonCameraSideHider);

void DungeonCameraSideHider::Describe(Fields& f) {
  f("sides", _sides);
  f("reversedSides", _reversedSides);
}

void DungeonCameraSideHider::OnTriggerEnter(Collider& other) {
  if (!other.Find<Player>()) return;
  for (auto side : _sides)
    if (side && FacesCamera(side->Tf().Forward())) side->Deactivator.Activate(this);
  for (auto side : _reversedSides)
    if (side && FacesCamera(-side->Tf().Forward())) side->Deactivator.Activate(this);
}

void DungeonCameraSideHider::OnTriggerExit(Collider& other) {
  if (!other.Find<Player>()) return;
  for (auto* list : {&_sides, &_reversedSides})
    for (auto side : *list)
      if (side) side->Deactivator.TryDeactivate(this);
}
