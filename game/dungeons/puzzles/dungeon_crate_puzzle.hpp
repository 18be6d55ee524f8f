// Crates that must be pushed into the hollows of the floor. Which crates and hollows take part is rolled; the others
// are hidden.
#pragma once
#include <vector>

#include "game/dungeons/logic/rooms/crate_puzzle.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class MovableCrateIntractable;
class MovableCrateSlot;

class DungeonCratePuzzle : public RolledDungeonPuzzle<CratePuzzle> {
 public:
  bool DebugPush(int crate, int slot);  // as if the hero had pushed the crate into the slot; false if it can't go there

  LocString TaskText() const override { return {"Master", _taskKey, Puzzle().Done(), Puzzle().Needed()}; }
  void Describe(Fields& f) override;

 private:
  struct Slot {
    Ref<SceneObject> Root;
    Ref<MovableCrateSlot> Hollow;
    Ref<SceneObject> Lit;   // shown once the hollow is filled
    Ref<SceneObject> Mark;  // shown until then
    void Describe(Fields& f);
  };

  CratePuzzle Roll(const Guid& block, std::string_view key, int floor) const override;
  void Solve() override { Puzzle().FillAll(); }
  void Arrange() override;
  bool WasTouched() const override { return !StartsSolved() && Puzzle().Done() > 0; }

  void ShowFilled(int slot);
  void OnSlotFilled(int slot, MovableCrateIntractable& crate);

  CrateLayoutKind _layout = CrateLayoutKind::Crypt;
  Name _taskKey = "Dungeon Crates Task";
  std::vector<Slot> _slots;  // this and _crates are in the order of the CrateLayout
  std::vector<Ref<MovableCrateIntractable>> _crates;
};
