// A river lies before the gates. The hero brings the masons' blocks to it, one after the other; each sinks into the
// next bay and is the floor for those that follow. One that falls in beside them is back where it lay.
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
  using Blocks = std::vector<Ref<MovableCrateIntractable>>;  // by their spots

  const std::vector<Ref<HewnCaveCausewayBay>>& Bays() const { return _bays; }
  const Blocks& EasyBlocks() const { return _easyBlocks; }
  const Blocks& HardBlocks() const { return _hardBlocks; }

  std::string NextBlock() const;  // the name of one that the hero can bring now
  bool DebugBring();              // the same one, to the edge of the open bay

  void StartSolved() override;  // at once, if the room is there already: nobody could cross the river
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
  float OpenEdge() const { return float(Puzzle().Filled()) * HewnCaveCausewayPuzzle::Cell; }  // along the lane
  bool IsLost(const Transform& block) const;
  bool IsAtOpenBay(const Transform& block) const;

  void ShowBlocks();
  void Seat(int index, int bay);  // it lay there before the room was loaded
  void Restart(int index);        // it has fallen into the river
  const Pose& FreeStart(int index) const;
  Task<> Sink(int index);
  void OnSunk(HewnCaveCausewayBay& bay);
  void CallRiser();

  Ref<Transform> _lane;  // z leads along it from the edge of the first bay
  std::vector<Ref<HewnCaveCausewayBay>> _bays;
  Blocks _easyBlocks, _hardBlocks;
  std::vector<Ref<HewnCaveRisingSpot>> _risers;  // each block that sinks wakes the next one
  Ref<SceneObject> _farBankGuards;
  int _farBankGuardsFromFloor = 4;
  float _laneHalfWidth = 1.4f, _tipBefore = 0.6f, _sinkDepth = 1.5f, _lostBelow = -1.2f;
  float _alignSeconds = 0.35f, _sinkSeconds = 0.45f;
  Ptr<Template> _splash;
  Ptr<AudioEffect> _sinkSfx;
  Ref<SceneObject> _relief;  // shown once the river can be crossed

  Blocks _blocks;  // of this floor
  std::vector<Pose> _starts;
  bool _sinking = false;
  size_t _splashes = 0;
};
