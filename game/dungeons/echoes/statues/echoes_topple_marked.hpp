// Some of the hall's statues are marked. The gates unlock once they are down: the hero cuts their ropes, or strikes
// them awake and slays them. If he cuts a wrong one, it wakes.
#pragma once
#include "game/dungeons/logic/rooms/echoes/echoes_topple_marks.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class EchoesPlinthStatue;

class EchoesToppleMarked : public RolledDungeonPuzzle<EchoesToppleMarks> {
 public:
  const EchoesToppleMarks& Marks() const { return Puzzle(); }
  int NextMarked() const { return FirstStanding(true); }  // a marked statue that still stands; -1: none
  int NextUnmarked() const { return FirstStanding(false); }

  LocString TaskText() const override { return Progress("Dungeon Topple Task"); }
  void ShowTask() override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  EchoesToppleMarks Roll(const Guid& block, std::string_view key, int floor) const override {
    return EchoesToppleMarks::Roll(block, key, floor);
  }
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;
  void OnAttached() override;

  int FirstStanding(bool isMarked) const;
  LocString Progress(Name key) const;
  void ShowClues() const;
  void SetInert() const;

  void OnCut(int statue);
  void OnStruck(int statue);
  void OnSlain(int statue);
  void OnDown();

  std::vector<Ref<EchoesPlinthStatue>> _statues;  // indexed by statue number, like the clues
  std::vector<Ref<SceneObject>> _clueLit, _clueDark;
};
