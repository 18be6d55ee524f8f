// Shades that were never buried wander about the room. Once the hero has caught them all, the gates unlock.
#pragma once
#include <vector>

#include "game/dungeons/logic/rooms/shade_rite.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class DungeonShade;

class DungeonShadeRite : public RolledDungeonPuzzle<ShadeRite> {
 public:
  Vec3 HomePoint() const { return _home->Position(); }
  bool InRoom(Vec3 point) const;  // whatever its height
  void ShadeHome(int shade);

  LocString TaskText() const override { return Progress("Dungeon Shades Task"); }
  using RolledDungeonPuzzle::Validate;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  ShadeRite Roll(const Guid& block, std::string_view key, int floor) const override;
  Guid RunKey() const override { return Placed().BlockGuid; }  // a room has one rite
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;
  void OnAttached() override;

  LocString Progress(Name key) const { return {"Master", key, Puzzle().Home(), Puzzle().Count()}; }

  Ref<Transform> _home;
  std::vector<Ref<DungeonShade>> _shades;
  std::vector<Ref<Transform>> _spots;
};
