// Stepping stones over deep water. A few of them sink; which ones depends on the block.
#pragma once
#include "engine/scene/component.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class HewnCaveSinkingStone;

class HewnCaveStoneCrossing : public Component, public IDungeonBlockInitializable {
 public:
  using Stones = std::vector<Ref<HewnCaveSinkingStone>>;
  const Stones& Seeded() const { return _seeded; }
  const Stones& AlwaysSinking() const { return _alwaysSinking; }

  void Initialize(const PlacedDungeonBlock& placed) override;
  bool ExcludesRevive(Vec3 point) const;  // the hero must not be revived on a stone
  void Describe(Fields& f) override;

 private:
  bool Near(const Stones& stones, Vec3 point) const;

  Guid _guid;
  Stones _seeded, _alwaysSinking;
  float _reviveClearance = 1.4f;  // horizontal distance in metres
  bool _registered = false;
};
