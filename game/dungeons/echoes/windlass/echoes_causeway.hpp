// A causeway that lies sunken in a chasm in front of the exit. The hero winds up its spans, one windlass each, and
// harpies dive at him meanwhile.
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
  void StartSolved() override;  // works even after the room is set up: otherwise the chasm would stop the hero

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
  std::vector<Ref<Transform>> _spans;     // the room's scene has them in their raised position
  std::vector<Ref<NavObstacle>> _gaps;    // holes in the ground until the spans are up
  std::vector<Ref<SceneObject>> _guards;  // keep the hero from falling where a span is missing
  std::vector<Ref<Transform>> _perches;
  Ptr<DungeonEnemyGroupSettings> _harpies;
  Ptr<DungeonEnemySetting> _storm;  // on deep floors, leads the last wave of the last of `_windlasses`
  WindingStyle _winding{.SlipKey = "Dungeon Windlass Slips"};
  Ptr<AudioEffect> _raiseSfx;

  std::vector<Vec3> _home;  // where the raised spans lie
  std::vector<Ref<AI>> _divers;
  int _turning = -1;  // the windlass that the hero is winding; -1: none
};
