#include "game/dungeons/blocks/doorway_bar.hpp"

#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"

void DoorwayBar::Put(Connector& doorway, Ref<DungeonBlock> here, Ref<DungeonBlock> beyond) {
  constexpr Vec3 Size{5, 4, 0.5f};
  SceneObject& object = doorway.Object().InScene()->Create("bar", &doorway.Tf());
  object.SetLayer(Layers::Index("DungeonBlockCollider"));  // only collides with the hero and his allies
  auto& box = object.Add<BoxCollider>();
  box.SetCenter(Vec3::Up * (Size.Y / 2));
  box.SetSize(Size);
  auto& bar = object.Add<DoorwayBar>();
  bar._bar = &box;
  bar._here = here;
  bar._beyond = beyond;
}

void DoorwayBar::OnFrame() {
  const bool areBothThere = _here && _beyond && _here->LoadedScene() && _beyond->LoadedScene();
  _bar->SetEnabled(!areBothThere);
}
