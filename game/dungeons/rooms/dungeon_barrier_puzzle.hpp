// Three pylons hold up a barrier in front of the gates. The hero puts one out by staying with it, unhurt. His first
// touch wakes its guards, and on deeper floors more of the dead come for each pylon that goes out.
#pragma once
#include <vector>

#include "game/dungeons/logic/rooms/barrier_puzzle.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class DungeonBarrierPylon;
class DungeonEnemyGroupSettings;

class DungeonBarrierPuzzle : public RolledDungeonPuzzle<BarrierPuzzle> {
 public:
  bool CanStart(int pylon) const { return IsAttached() && Puzzle().CanStart(pylon); }
  void BeginHold(int pylon);
  void ForceOff(int pylon);

  LocString TaskText() const override { return {"Master", "Dungeon Barrier Task", Puzzle().Off(), Puzzle().Pylons}; }
  using RolledDungeonPuzzle::Validate;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  BarrierPuzzle Roll(const Guid& block, std::string_view key, int floor) const override;
  Guid RunKey() const override { return Placed().BlockGuid; }  // a room has one barrier
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;
  void OnAttached() override;

  Task<> Hold(int pylon);
  void SwitchedOff(int pylon);
  void WakeGuards(int pylon);
  Task<> SendExtraWaves(int pylon);
  void SendExtra(int pylon, int wave, int index);

  std::vector<Ref<DungeonBarrierPylon>> _pylons;
  std::vector<Ref<GenericPlayerTrigger>> _guards;  // by pylon: its guards' spawners wait for this trigger
  Ref<SceneObject> _barrier;
  Ptr<DungeonEnemyGroupSettings> _waveGroup;
  float _waveDelay = 1, _waveRadius = 1.8f;
};
