// The gates unlock once the hero has lit all the altars of the room. He can only light one while he is wet, for example
// from the room's spring.
#pragma once
#include <vector>

#include "game/dungeons/logic/rooms/hewn/hewn_cave_lustration_rite.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class AudioEffect;
class HewnCaveLustralAltar;

class HewnCaveLustration : public RolledDungeonPuzzle<HewnCaveLustrationRite> {
 public:
  const std::vector<Ref<HewnCaveLustralAltar>>& Altars() const { return _altars; }  // one for each spot, used or not

  bool CanOffer(int altar) const;
  void TryOffer(int altar, PlayerInteractor& interactor);
  std::string NextAltar() const;  // the name of an altar that is still dark, or ""

  LocString TaskText() const override { return Progress("Dungeon Lustration Task"); }
  using RolledDungeonPuzzle::Validate;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  HewnCaveLustrationRite Roll(const Guid& block, std::string_view key, int floor) const override;
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;

  LocString Progress(Name key) const { return {"Master", key, Puzzle().Lit(), Puzzle().Altars()}; }
  void Light(int altar);

  std::vector<Ref<HewnCaveLustralAltar>> _altars;
  Ref<SceneObject> _relief;  // shown once all altars burn
  Ptr<AudioEffect> _offerSfx;
};
