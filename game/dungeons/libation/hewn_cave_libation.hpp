// The gates unlock once the hero has carried water from the spring to all basins of the room. After each basin except
// the last, enemies rise from the room's water.
#pragma once
#include <vector>

#include "game/dungeons/logic/rooms/hewn/hewn_cave_libation_rite.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class AudioEffect;
class HewnCaveBasin;
class HewnCaveHydria;
class HewnCaveRisingSpot;

class HewnCaveLibation : public RolledDungeonPuzzle<HewnCaveLibationRite> {
 public:
  const Ref<HewnCaveHydria>& Hydria() const { return _hydria; }
  const std::vector<Ref<HewnCaveBasin>>& Basins() const { return _basins; }
  std::string NextBasin() const;  // the name of a basin that is still empty, or ""

  bool CanPour(int basin) const;
  void TryPour(int basin, PlayerInteractor& interactor);

  LocString TaskText() const override { return Progress("Dungeon Libation Task"); }
  using RolledDungeonPuzzle::Validate;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  HewnCaveLibationRite Roll(const Guid&, std::string_view, int floor) const override {
    return HewnCaveLibationRite(floor);
  }
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;

  LocString Progress(Name key) const { return {"Master", key, Puzzle().Filled(), Puzzle().Basins()}; }
  void OnSpilled();
  Task<> PourAsync(int basin, Ref<PlayerInteractor> interactor);
  void CallRisers();
  void Open();

  Ref<HewnCaveHydria> _hydria;
  Ref<Transform> _spring;
  std::vector<Ref<HewnCaveBasin>> _basins;
  std::vector<Ref<HewnCaveRisingSpot>> _risers;  // woken in turn
  Ref<SceneObject> _relief;                      // shown once all basins are full
  Ptr<AudioEffect> _pourSfx;
};
