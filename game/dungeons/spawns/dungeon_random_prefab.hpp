// A slot that holds one of several things, or nothing. Plans foresee which, so the order of the options counts.
#pragma once
#include "engine/assets/template.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"

class DungeonRandomPrefab : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  const Guid& SlotGuid() const { return _guid; }
  float Probability() const { return _probability; }
  const std::vector<Ptr<Template>>& Prefabs() const { return _prefabs; }

  void Initialize(const PlacedDungeonBlock& block) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Guid _guid;
  float _probability = 0.5f;  // that it holds anything
  std::vector<Ptr<Template>> _prefabs;
};
