// A raft that brings the hero from a pier to the far landing. The room's gates unlock when he arrives there.
//
// He pulls the raft along its rope from stop to stop. Enemies climb aboard on the way, and stop it until they are gone.
// It comes back by itself for a hero who is left behind.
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

// The state that is kept until the run ends, even while the room is unloaded.
struct HewnCaveFerryRun {
  explicit HewnCaveFerryRun(int floor) : Ride(floor) {}

  HewnCaveFerryRide Ride;
  bool WasPassed = false;      // earlier this week: the gates are open, and no enemies come
  std::map<int, int> Boarded;  // how many enemies have come on each leg
  std::optional<float> Way;    // how far the raft is from the pier, in metres along its route
  bool GuardCame = false;

  bool IsSolved() const { return WasPassed || Ride.IsDone(); }
};

class HewnCaveFerry : public RolledDungeonPuzzle<HewnCaveFerryRun> {
 public:
  HewnCaveRaft& Raft() const { return *_raft; }
  const HewnCaveFerryRide& Ride() const { return Puzzle().Ride; }
  bool IsMoving() const { return _isMoving; }
  int Aboard();  // how many enemies, including those who are about to climb up

  bool CanPull() const;
  void BeginPull();
  bool CanFree(int place) const;
  void Free(int place);  // unlocks the rope at HewnCaveFerryRide::Islet1 or Islet2

  void StartSolved() override;
  LocString TaskText() const override { return {"Master", "Dungeon Ferry Task"}; }
  using RolledDungeonPuzzle::Validate;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  struct Place {
    int Point = 0;           // index of the point of the route where the raft lies
    Ref<Transform> Landing;  // where the hero steps off
    float Reach = 4.5f;      // metres from the landing within which he counts as there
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
  int StopToComeTo();  // the stop where the raft has to fetch the hero; -1: none
  int StopOf(Vec3 hero) const;
  bool ExcludesRevive(Vec3 point) const;
  Task<> Fetch(int stop);

  Task<> Pull();
  bool HeroKeepsPulling();
  void SetOff();
  bool Travel(float to, float speed);  // for one frame; returns whether it has arrived
  void Arrive(int stop);

  // Enemies, and the hero's followers (hewn_cave_ferry_boarders.cpp).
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
  std::vector<double> _coming;  // when each enemy that isn't aboard yet was sent
};
