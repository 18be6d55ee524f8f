// A beam of daylight that falls into a room. It is there only in stages that lie near enough to the surface.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class DungeonLightBeam : public Component, public IDungeonBlockInitializable {
 public:
  void Initialize(const PlacedDungeonBlock& placed) override;
};
