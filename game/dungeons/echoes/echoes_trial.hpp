// The base of those end trials of the quarry that wake when the hero comes in. Each is rolled for its room, and goes
// on where he left it when the room is loaded again.
//
//   class EchoesChordPuzzle : public EchoesTrial<EchoesChord> {
//     EchoesChord Roll(const Guid& block, std::string_view key, int floor) const override;
//     void Arrange() override;              // the room still sleeps: show what the rules say
//     void OnAttached() override;           // the room is awake; the trial may be woken or solved already
//     void OnWoken() override;              // the hero has come in: once a run
//   };                                      // Updated.RaiseLogged() when it is solved, SpawnWave when he errs
#pragma once
#include <set>

#include "game/dungeons/echoes/echoes_wave.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

// `Rules` must have IsSolved() and Solve().
template <class Rules> class EchoesTrial : public RolledDungeonPuzzle<Rules> {
  using Frame = RolledDungeonPuzzle<Rules>;

 public:
  void OnCreated() override {
    Frame::OnCreated();
    if (_wake) _wake->Activator.Activated.Add(this, [this] { OnHeroEntered(); });
  }
  void Describe(Fields& f) override {
    Frame::Describe(f);
    f("wake", _wake, Fill::Required);
    _waves.Describe(f);
  }

 protected:
  virtual void OnHeroEntered() { Wake(); }
  virtual void OnWoken() {}
  void Solve() override { this->Puzzle().Solve(); }
  std::string RollKey() const final { return this->Key(); }

  bool IsAwake() const { return _awake->contains(this->RunKey()); }
  void Wake() {
    if (this->HasTask() && _awake->insert(this->RunKey()).second) OnWoken();
  }

  // `name` becomes part of the spawners' names, for example "chord".
  EchoesWaveSource WaveSource(std::string_view name) const {
    return {.Trial = &this->Tf(), .Placed = this->Placed(), .Key = this->Key(), .Name = name};
  }
  std::vector<Ref<AsyncObjectSpawner>> SpawnWave(std::string_view name, std::string_view label, int wave) const {
    return _waves.Spawn(WaveSource(name), label, wave);
  }

 private:
  static inline PerRunStore<std::set<Guid>> _awake;

  Ref<GenericPlayerTrigger> _wake;
  EchoesPortalWaves _waves;
};
