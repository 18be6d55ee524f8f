// A puzzle that is rolled for each room. It stays as the hero left it until the run ends.
#pragma once
#include <map>
#include <memory>

#include "engine/data/checker.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/puzzles/dungeon_puzzle.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/dungeons/run/per_run_store.hpp"

// Rules is the puzzle without its scene, usually a class of game/dungeons/logic/rooms.
template <class Rules> class RolledDungeonPuzzle : public DungeonPuzzle, public IDungeonEndTrial {
 public:
  void StartSolved() override { _startsSolved = true; }

  void Describe(Fields& f) override {
    DungeonPuzzle::Describe(f);
    f("guid", _guid, Fill::Required);
  }
  using DungeonPuzzle::Validate;
  void Validate(Checker& check) const override { check.Expect(HasExit(), "has no exit, so it locks nothing"); }

 protected:
  virtual Rules Roll(const Guid& block, std::string_view key, int floor) const = 0;
  virtual void Solve() = 0;
  virtual void Arrange() = 0;  // shows the state of the rules in the room

  virtual std::string RollKey() const { return _guid.ToDigits(); }
  std::string Key() const { return this->Placed().IdOf(_guid).ToString(); }  // of this copy, within the room
  virtual Guid RunKey() const { return BlockGuids::Scoped(this->Placed().BlockGuid, Key()); }

  bool IsRolled() const { return _rules != nullptr; }
  Rules& Puzzle() const { return *_rules; }
  bool StartsSolved() const { return _startsSolved; }

 private:
  void SetUp(const PlacedDungeonBlock& block) final {
    auto& known = (*_ofThisRun)[RunKey()];
    if (!known) known = std::make_shared<Rules>(Roll(block.BlockGuid, RollKey(), CurrentStage::Floor()));
    _rules = known;
    if (_startsSolved) Solve();
    Arrange();
  }
  bool IsSolved() const final { return _rules->IsSolved(); }

  static inline PerRunStore<std::map<Guid, std::shared_ptr<Rules>>> _ofThisRun;  // by run key

  Guid _guid;
  std::shared_ptr<Rules> _rules;
  bool _startsSolved = false;
};
