// Three statues that can be turned, of which one unlocks the gates of their room. A hint shows which.
#pragma once
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class Gates;
class RotateStatueGatesLock;

class DungeonStatueGallery : public Component, public IDungeonBlockInitializable {
 public:
  void Initialize(const PlacedDungeonBlock& block) override;
  void Describe(Fields& f) override;

 private:
  struct Statue {
    Ref<RotateStatueGatesLock> Lock;
    Ref<SceneObject> Hint;
    void Describe(Fields& f);
  };

  Guid _guid;
  Ref<Gates> _gates;
  std::vector<Statue> _statues;
};
