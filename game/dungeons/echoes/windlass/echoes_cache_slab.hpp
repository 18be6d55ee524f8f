// A slab that lies on a chest. It breaks when a heavy block falls on it.
#pragma once
#include "game/dungeons/puzzles/dungeon_puzzle.hpp"

class AudioEffect;
class DungeonChestSpawner;
class EchoesRollerBlock;

class EchoesCacheSlab : public DungeonPuzzle {
 public:
  bool IsOpen() const { return _open; }

  LocString TaskText() const override { return {"Master", "Dungeon Cache Sealed"}; }
  void Describe(Fields& f) override;

 private:
  void SetUp(const PlacedDungeonBlock& placed) override;
  bool IsSolved() const override { return _open; }
  void OnAttached() override;
  void OnRollerLanded(EchoesRollerBlock& roller);
  void Show(bool open);

  Guid _guid;
  Ref<EchoesRollerBlock> _roller;
  Ref<DungeonChestSpawner> _chest;
  Ref<SceneObject> _sealed, _broken;
  Vec2 _size{3, 2.6f};  // along its x and z
  Ptr<AudioEffect> _breakSfx;

  Guid _key;
  bool _open = false;
};
