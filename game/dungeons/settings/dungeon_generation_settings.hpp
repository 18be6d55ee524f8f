// From which blocks, and under which limits, the stages of a dungeon are laid out. In files a room stands for all its
// copies, which are turned another way: "Crypt-Nave" also means "Crypt-Nave-2" and so on.
#pragma once
#include <vector>

#include "engine/assets/asset.hpp"
#include "game/dungeons/logic/layout/generation_rules.hpp"

class DungeonBlock;

class DungeonGenerationSettings : public Asset {
 public:
  using Blocks = std::vector<Ref<DungeonBlock>>;  // the roots of templates

  struct SpecialRoom {  // copies of one room, of which a stage may get one
    Blocks Copies;
    float Chance = 0;
    void Describe(Fields& f);
  };
  static constexpr int DefaultOverlapToleranceMm = 10, DefaultAttemptCap = 200;

  bool HasBlocks() const;  // whether there are any for the start, the end and the exit
  Blocks AllBlocks() const;
  const Blocks& EndBlocks() const { return _endBlocks; }
  const Blocks& ExitBlocks() const { return _exitBlocks; }

  GenerationRules ToRules(StageKey key) const;

  void Describe(Fields& f) override;
  void OnLoaded() override;

 private:
  Blocks _startBlocks, _endBlocks, _exitBlocks, _blocks, _deadEndBlocks;
  std::vector<SpecialRoom> _specialRooms;
  int _pathBlocksLength = 5;
  int _minDungeonBlocksCount = 13, _maxDungeonBlocksCount = 0;
  int _attemptCap = DefaultAttemptCap, _overlapToleranceMm = DefaultOverlapToleranceMm;
  bool _noStacking = false;
  int _maxDeadEndRepeats = 0;
  bool _spreadWalkThroughs = false;
  int _keys = 0, _fragments = 0;
};
