// A puzzle with a river in front of the gates. The hero moves the masons' blocks to it, one after the other; each sinks
// into the next bay and becomes the floor for the following ones. A block that falls in elsewhere returns to its start.
#pragma once
#include <vector>

#include "game/dungeons/logic/rooms/hewn/hewn_cave_causeway_puzzle.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class AudioEffect;
class HewnCaveCausewayBay;
class HewnCaveRisingSpot;
class MovableCrateIntractable;
class Template;

class HewnCaveCauseway : public RolledDungeonPuzzle<HewnCaveCausewayPuzzle> {
 public:
  using Blocks = std::vector<Ref<MovableCrateIntractable>>;  // indexed by their spots

  const std::vector<Ref<HewnCaveCausewayBay>>& Bays() const { return _bays; }
  const Blocks& EasyBlocks() const { return _easyBlocks; }
  const Blocks& HardBlocks() const { return _hardBlocks; }

  std::string NextBlock() const;  // returns the name of a block that the hero can bring now
  bool DebugBring();              // moves that block to the edge of the open bay

  // If the room is loaded already, also fills the bays at once, since nobody could cross the river otherwise.
  void StartSolved() override;
  LocString TaskText() const override { return Progress("Dungeon Causeway Task"); }
  void OnFrame() override;
  using RolledDungeonPuzzle::Validate;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  HewnCaveCausewayPuzzle Roll(const Guid& block, std::string_view key, int floor) const override;
  void Solve() override { Puzzle().SolveAll(); }
  void Arrange() override;

  LocString Progress(Name key) const { return {"Master", key, Puzzle().Filled(), HewnCaveCausewayPuzzle::Bays}; }
  float OpenEdge() const { return float(Puzzle().Filled()) * HewnCaveCausewayPuzzle::Cell; }  // metres along the lane
  bool IsLost(const Transform& block) const;
  bool IsAtOpenBay(const Transform& block) const;

  void ShowBlocks();
  void Seat(int index, int bay);  // for a block that sank before the room was loaded
  void Restart(int index);        // for a block that has fallen into the river
  const Pose& FreeStart(int index) const;
  Task<> Sink(int index);
  void OnSunk(HewnCaveCausewayBay& bay);
  void CallRiser();

  Ref<Transform> _lane;  // its z axis is the lane, which starts at the edge of the first bay
  std::vector<Ref<HewnCaveCausewayBay>> _bays;
  Blocks _easyBlocks, _hardBlocks;
  std::vector<Ref<HewnCaveRisingSpot>> _risers;  // each block that sinks wakes one of them, in turn
  Ref<SceneObject> _farBankGuards;
  int _farBankGuardsFromFloor = 4;
  float _laneHalfWidth = 1.4f, _tipBefore = 0.6f, _sinkDepth = 1.5f, _lostBelow = -1.2f;
  float _alignSeconds = 0.35f, _sinkSeconds = 0.45f;
  Ptr<Template> _splash;
  Ptr<AudioEffect> _sinkSfx;
  Ref<SceneObject> _relief;  // shown once the river can be crossed

  Blocks _blocks;  // the easy or the hard ones, depending on the floor
  std::vector<Pose> _starts;
  bool _sinking = false;
  size_t _splashes = 0;
};
