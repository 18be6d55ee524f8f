// The room before the gates is under water. It sinks with every sluice wheel that the hero turns in its turn, and what
// it has hidden can be walked on; after a wrong one it rises, and not alone.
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
  std::string NextWheel(int later) const;  // the name of the one whose turn it is, or comes after so many others
  float SurfacesY() const;                 // where the water belongs now, within its scene

  bool CanTurn(int wheel) const;
  Task<> Hold(int wheel);  // by the hero, who has to stay there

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
  Levels _levels3, _levels4;  // with so many wheels
  std::vector<Ref<HewnCaveRisingSpot>> _surge;
  Ptr<Template> _surgeFx;
  Ptr<AudioEffect> _wheelSfx, _drainSfx, _surgeSfx;

  float _surfacesTop = 0;
  bool _isHolding = false, _isMoving = false;
  size_t _surges = 0;
};
