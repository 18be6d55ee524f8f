// A trial in front of the gates: a pool that the hero has to drain. The water sinks with every sluice wheel that he
// turns in the right order. After a wrong wheel it rises, and enemies may come out.
#pragma once
#include <vector>

#include "game/dungeons/logic/rooms/hewn/hewn_cave_tide_puzzle.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class AudioEffect;
class HewnCaveRisingSpot;
class HewnCaveSluiceWheel;
class Template;

class HewnCaveTide : public RolledDungeonPuzzle<HewnCaveTidePuzzle> {
 public:
  const std::vector<Ref<HewnCaveSluiceWheel>>& Wheels() const { return _wheels; }
  std::string NextWheel(int later) const;  // the name of the wheel whose turn it is, or comes `later` turns after that
  float SurfacesY() const;                 // height that the water has or moves to, within its scene

  bool CanTurn(int wheel) const;
  Task<> Hold(int wheel);  // the hero turns it, and must stay there meanwhile

  LocString TaskText() const override { return Progress("Dungeon Tide Task"); }
  using RolledDungeonPuzzle::Validate;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  using Levels = std::vector<Ref<SceneObject>>;  // what belongs to each height of the water, the full one first

  HewnCaveTidePuzzle Roll(const Guid& block, std::string_view key, int floor) const override;
  std::string RollKey() const override { return Key(); }
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;

  LocString Progress(Name key) const { return {"Master", key, Puzzle().Progress(), Puzzle().Wheels()}; }
  void TakeWater();
  void PlaceSurfaces();
  void ShowLevel();
  void Apply(TideTurn turn, HewnCaveSluiceWheel& wheel);
  void Drain(HewnCaveSluiceWheel& wheel);
  void Surge(HewnCaveSluiceWheel& wheel);
  Task<> MoveAsync(double seconds, bool opens);

  std::vector<Ref<HewnCaveSluiceWheel>> _wheels;
  Ref<Transform> _surfaces;
  Levels _levels3, _levels4;  // with three and with four wheels
  std::vector<Ref<HewnCaveRisingSpot>> _surge;
  Ptr<Template> _surgeFx;
  Ptr<AudioEffect> _wheelSfx, _drainSfx, _surgeSfx;

  float _surfacesTop = 0;
  bool _isHolding = false, _isMoving = false;
  size_t _surges = 0;
};
