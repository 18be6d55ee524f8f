// A causeway that lies sunken in a chasm before the exit. The hero winds up its spans, one windlass each, and harpies
// dive at him meanwhile.
#pragma once
#include "game/dungeons/echoes/echoes_winder.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_causeway_rite.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class AI;
class AudioEffect;
class Collider;
class DungeonEnemyGroupSettings;
class DungeonEnemySetting;
class EchoesWinch;
class NavObstacle;

class EchoesCauseway : public RolledDungeonPuzzle<EchoesCausewayRite> {
 public:
  const std::vector<Ref<EchoesWinch>>& Windlasses() const { return _windlasses; }
  const EchoesCausewayRite& Rite() const { return Puzzle(); }
  int AliveDivers();
  void StartSolved() override;  // also once the hero is there: he would stand before the chasm

  LocString TaskText() const override;
  void ShowTask() override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  EchoesCausewayRite Roll(const Guid&, std::string_view, int floor) const override { return EchoesCausewayRite(floor); }
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;
  void OnAttached() override;
  void ShowAll() const;
  void LiftSpan(int span) const;
  void ShowWalkable(int span) const;
  void ArmWindlasses() const;

  Task<> OnWindlassPressed(int windlass);
  bool Wind(float seconds);
  void OnRaised();
  void SpawnWave(int wave);
  void SpawnDiver(int wave, int diver);
  Task<> Dive(Ref<AI> diver, int index);

  std::vector<Ref<EchoesWinch>> _windlasses;
  std::vector<Ref<Transform>> _spans;     // where they lie once they are up
  std::vector<Ref<NavObstacle>> _gaps;    // in the ground that each span will be
  std::vector<Ref<SceneObject>> _guards;  // keep him from walking off where a span is still missing
  std::vector<Ref<Transform>> _perches;
  Ptr<DungeonEnemyGroupSettings> _harpies;
  Ptr<DungeonEnemySetting> _storm;  // leads the last wave far below
  WindingStyle _winding{.SlipKey = "Dungeon Windlass Slips"};
  Ptr<AudioEffect> _raiseSfx;

  std::vector<Vec3> _home;  // of the spans
  std::vector<Ref<AI>> _divers;
  int _turning = -1;  // the windlass at which he is
};
