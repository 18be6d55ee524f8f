// A raft lies at the pier before a dungeon's gates, which open once it has brought the hero to the far landing.
//
// He pulls it along its rope from stop to stop. Enemies climb aboard on the way, and stop it until they are gone. It
// comes back by itself for a hero who is left behind.
#pragma once
#include <map>
#include <optional>
#include <vector>

#include "game/dungeons/ferry/hewn_cave_ferry_route.hpp"
#include "game/dungeons/logic/rooms/hewn/hewn_cave_ferry_ride.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class AI;
class AudioEffect;
class DungeonEnemySetting;
class HewnCaveBoarder;
class HewnCaveFerryLock;
class HewnCaveRaft;
class Template;

// What outlasts the room until the run ends.
struct HewnCaveFerryRun {
  explicit HewnCaveFerryRun(int floor) : Ride(floor) {}

  HewnCaveFerryRide Ride;
  bool WasPassed = false;      // earlier, this week: the gates are open, and nobody troubles him
  std::map<int, int> Boarded;  // how many have come on each leg
  std::optional<float> Way;    // of the raft, from the pier, in metres
  bool GuardCame = false;

  bool IsSolved() const { return WasPassed || Ride.IsDone(); }
};

class HewnCaveFerry : public RolledDungeonPuzzle<HewnCaveFerryRun> {
 public:
  HewnCaveRaft& Raft() const { return *_raft; }
  const HewnCaveFerryRide& Ride() const { return Puzzle().Ride; }
  bool IsMoving() const { return _isMoving; }
  int Aboard();  // enemies, also those who are about to climb up

  bool CanPull() const;
  void BeginPull();
  bool CanFree(int place) const;
  void Free(int place);  // the rope, at one of the room's four places

  void StartSolved() override;
  LocString TaskText() const override { return {"Master", "Dungeon Ferry Task"}; }
  using RolledDungeonPuzzle::Validate;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  struct Place {
    int Point = 0;           // of the route, where the raft lies then
    Ref<Transform> Landing;  // where the hero steps off
    float Reach = 4.5f;      // from there he is seen
    Ref<HewnCaveFerryLock> Lock;
    bool IsNear(Vec3 hero) const;
    void Describe(Fields& f);
  };

  HewnCaveFerryRun Roll(const Guid&, std::string_view, int floor) const override { return HewnCaveFerryRun(floor); }
  void Solve() override;
  void Arrange() override;
  void OnAttached() override;

  const Place& At(int stop) const { return _places[size_t(Ride().Stops()[size_t(stop)])]; }
  float WayTo(int stop) const { return _way.LengthTo(At(stop).Point); }
  bool IsMooredAt(int stop) const;
  void ShowLocks();
  void PlaceRaft();
  void Moor();

  Task<> Watch();
  int StopToComeTo();  // for the hero; -1: he needs no raft
  int StopOf(Vec3 hero) const;
  bool ExcludesRevive(Vec3 point) const;
  Task<> Fetch(int stop);

  Task<> Pull();
  bool HeroKeepsPulling();
  void SetOff();
  bool Travel(float to, float speed);  // for one frame; whether it is there
  void Arrive(int stop);

  // Those who come out of the water (hewn_cave_ferry_boarders.cpp).
  void BoardIfDue(int leg, float share);
  void Board(int leg, int number);
  Ptr<DungeonEnemySetting> PickBoarder(std::string_view key) const;
  Task<> Climb(Ref<AI> boarder, int side, Vec3 landing, double startedAt);
  void SpawnIsletGuard();

  Task<> TakeFollowersAboard();
  Task<> LeapAboard(Ref<AI> follower);

  Ref<HewnCaveRaft> _raft;
  std::vector<Ref<Transform>> _route;
  std::vector<Place> _places;  // pier, both islets, landing
  Ptr<AudioEffect> _ropeSfx, _boardSfx;
  Ptr<DungeonEnemySetting> _boarder, _boarderArcher, _isletGuard;
  Ref<Transform> _isletGuardPoint;
  Ptr<Template> _splash;

  HewnCaveFerryRoute _way;
  bool _isMoving = false;
  std::vector<Ref<HewnCaveBoarder>> _aboard;
  std::vector<double> _coming;  // when each of those started who aren't aboard yet
};
