// A great wheel that the hero treads until the slab behind the gates is up. An enemy who climbs on it with him jams it.
#pragma once
#include "game/dungeons/echoes/echoes_wave.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_treadwheel_trial.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class AudioEffect;
class BoxCollider;
class Collider;
class EchoesPlinthStatue;
class Health;
class LineRenderer;

class EchoesTreadwheel : public RolledDungeonPuzzle<EchoesTreadwheelTrial> {
 public:
  const EchoesTreadwheelTrial& Trial() const { return Puzzle(); }
  void StartSolved() override;  // works even after the room is set up: otherwise the slab would stay in the hero's way

  LocString TaskText() const override { return {"Master", "Dungeon Treadwheel Task", Puzzle().SecondsLeft()}; }
  void Describe(Fields& f) override;

 private:
  EchoesTreadwheelTrial Roll(const Guid& block, std::string_view key, int floor) const override;
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;
  void OnAttached() override;

  Task<> TreadUntilRaised();
  bool IsOnTread(Vec3 place) const;
  bool IsHeroOn() const;
  bool IsEnemyOn() const;
  void Turn();
  void Jam();
  void OnRaised();

  Task<> SendWaves();
  Task<> Send(EchoesWaveEnemy enemy);

  void ShowLift();
  void DrawOutline() const;

  Ref<BoxCollider> _tread;
  Ref<Transform> _wheel;
  Vec3 _wheelAxis = Vec3::Forward;
  float _wheelDegreesPerSecond = 30;
  Ref<LineRenderer> _ring;  // a line around the tread, which is complete once the slab is up
  Ref<Transform> _slab;
  Ref<Collider> _slabBlock;  // solid until the slab is up
  float _slabLift = 5;       // metres
  Ptr<DungeonEnemyGroupSettings> _waveGroup;
  std::vector<Ref<Transform>> _heaps;    // out of which the wave group rises
  std::vector<Ref<Transform>> _portals;  // where enemies of the block's group appear
  Ref<EchoesPlinthStatue> _overseer;
  Ptr<AudioEffect> _turnSfx, _jamSfx, _raisedSfx;
  float _turnSfxEvery = 1.6f, _jamPopupEvery = 4;  // seconds

  std::vector<Ref<Health>> _alive;  // enemies of the waves
  std::optional<Vec3> _slabDown;
  double _nextTurnSfx = 0, _nextJamPopup = 0;
  bool _waves = false;
};
