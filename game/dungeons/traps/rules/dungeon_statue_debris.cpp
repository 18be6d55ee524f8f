// The hero walks through what is left of marble statues, which could otherwise wall him into a narrow room.
#include "engine/core/start_up.hpp"
#include "engine/physics/collider.hpp"
#include "game/enemies/giants/marble_statue_debris.hpp"
#include "game/services/facade.hpp"

static void LetThrough(SceneObject& debris) {
  if (!Facade::InDungeon()) return;
  constexpr bool AlsoInactive = true;
  for (const auto& collider : debris.FindAllBelow<Collider>(AlsoInactive))
    collider->Object().SetLayer(Layers::Index("interactable-non-collide"));
}

START_UP(ResetStatics, [] {
  MarbleStatueDebris::Spawned.Clear();
  MarbleStatueDebris::Spawned.Add(&LetThrough);
});
