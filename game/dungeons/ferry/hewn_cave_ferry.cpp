/*
 * Moves a raft along a route, as one distance from the pier from which its position follows. The
 * hero's pull takes it forward, and a watch that runs four times a second brings it back to him.
 * `_isMoving` keeps the two apart. The ride decides what is allowed and which stop counts as
 * reached, while this code moves the raft, opens its sides and tells the hero. Distance and ride
 * are part of the run's state, so Arrange can put the raft back where it was.
 */
#include "game/dungeons/ferry/hewn_cave_ferry.hpp"

#include "engine/data/checker.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/ferry/hewn_cave_boarder.hpp"
#include "game/dungeons/ferry/hewn_cave_ferry_lock.hpp"
#include "game/dungeons/ferry/hewn_cave_ferry_winch.hpp"
#include "game/dungeons/ferry/hewn_cave_raft.hpp"
#include "game/dungeons/hooks/dungeon_revive_point.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(HewnCaveFerry);

namespace {
constexpr int Nowhere = -1;
constexpr float Close = 0.001f;  // metres along the route

void SoundProgress(Vec3 place) { SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), place).Detach(); }
bool IsHeroAlive() { return Facade::Player && Facade::Player->Health()->IsAlive(); }
}  // namespace

void HewnCaveFerry::StartSolved() {
  RolledDungeonPuzzle::StartSolved();
  // Without a rolled puzzle there is no state yet that could be marked as solved.
  if (!IsRolled()) return;
  Solve();
  ShowLocks();
}

void HewnCaveFerry::Solve() {
  Puzzle().WasPassed = true;
  Puzzle().Ride.FreeAll();
}

void HewnCaveFerry::Arrange() {
  _way.LeadThrough(_route);
  // Only a new run gets its distance from the current stop. Otherwise the raft stays where it was
  // left, even between two stops.
  if (!Puzzle().Way) Puzzle().Way = WayTo(Ride().At());
  _raft->Winch().Bind(*this);
  ShowLocks();
  PlaceRaft();
  Moor();
  SpawnIsletGuard();
}

void HewnCaveFerry::ShowLocks() {
  for (int place = 0; place < int(_places.size()); ++place) {
    const auto& lock = _places[size_t(place)].Lock;
    if (!lock) continue;
    const int stop = Ride().IndexOf(place);
    // Stop 0 is the start and has no lock to free, and a negative index means that this ride
    // doesn't stop at the place. Both hide the lock.
    lock->Object().SetActive(stop > 0);
    if (stop > 0) lock->Bind(*this, place, !Ride().IsLocked(stop));
  }
}

void HewnCaveFerry::PlaceRaft() {
  // The route gives only X and Z. The raft keeps its own height.
  const Vec3 place = _way.At(*Puzzle().Way);
  _raft->Tf().SetPosition({place.X, _raft->Tf().Position().Y, place.Z});
}

bool HewnCaveFerry::IsMooredAt(int stop) const {
  constexpr float near = 0.05f;
  // The ride's stop changes only on arrival, so during a leg it still names the one behind. The
  // distance tells whether the raft really lies there: at 12 m, it isn't moored at a stop at 10 m.
  return stop == Ride().At() && std::abs(*Puzzle().Way - WayTo(stop)) <= near;
}

void HewnCaveFerry::Moor() {
  if (IsMooredAt(Ride().At()))
    _raft->OpenToward(At(Ride().At()).Landing->Position());
  else
    _raft->CloseAll();
}

void HewnCaveFerry::OnAttached() {
  DungeonRevivePoint::Zones.Add(this, &HewnCaveFerry::ExcludesRevive);
  Watch().Detach();
}

Task<> HewnCaveFerry::Watch() {
  constexpr double WatchSeconds = 0.25;
  for (;;) {
    co_await Wait::Seconds(WatchSeconds, this);
    // Fetch is awaited, so the next check comes only after the raft has arrived.
    if (const int stop = StopToComeTo(); stop != Nowhere) co_await Fetch(stop);
  }
}

int HewnCaveFerry::StopToComeTo() {
  if (!IsHeroAlive()) return Nowhere;
  const Vec3 hero = Facade::Player->Tf().Position();
  const int stop = StopOf(hero);
  // If the hero is at no stop, IsMooredAt returns false at its first comparison and doesn't look
  // up a place for -1.
  return Ride().ShouldFetch(stop, IsMooredAt(stop), _raft->IsAboard(hero), _isMoving, Aboard()) ? stop : Nowhere;
}

int HewnCaveFerry::StopOf(Vec3 hero) const {
  for (int stop = 0; stop <= Ride().Last(); ++stop)
    if (At(stop).IsNear(hero)) return stop;
  return Nowhere;
}

// A hero who dies on deck is revived on the ground nearby. On an islet that the raft hasn't reached yet, he would wait
// for the raft for ever.
bool HewnCaveFerry::ExcludesRevive(Vec3 point) const {
  for (int place = 0; place < int(_places.size()); ++place) {
    const int stop = Ride().IndexOf(place);
    // Places that this ride leaves out are excluded as well, since the raft doesn't stop there.
    const bool isKnown = stop >= 0 && stop <= Ride().Reached();
    if (!isKnown && _places[size_t(place)].IsNear(point)) return true;
  }
  return false;
}

Task<> HewnCaveFerry::Fetch(int stop) {
  // Keeps the hero from starting a pull until the raft is there.
  _isMoving = true;
  Finally done{[&] { _isMoving = false; }};
  SetOff();
  do co_await Wait::NextFrame(this);
  while (!Travel(WayTo(stop), HewnCaveFerryRide::FetchSpeed));
  // The ride must know the stop first, because Moor opens the raft only at the ride's current
  // stop.
  Puzzle().Ride.Arrive(stop);
  Moor();
}

bool HewnCaveFerry::CanPull() const { return !_isMoving && Ride().At() < Ride().Last(); }

void HewnCaveFerry::BeginPull() {
  if (!CanPull()) return;
  if (!Ride().CanDepart())
    Refuse({"Master", "Dungeon Ferry Rope Locked"}, _raft->Tf().Position());
  else if (Aboard() > 0)
    TellHero("Dungeon Ferry Jammed");
  else
    Pull().Detach();
}

// Once the trial is solved, the raft goes to the far landing without a stop.
Task<> HewnCaveFerry::Pull() {
  const bool isTried = HasTask();
  // The next stop is one further while the task is open, and the last one afterwards.
  const int leg = Ride().At(), next = isTried ? leg + 1 : Ride().Last();
  const float from = WayTo(leg), to = WayTo(next);
  // Set before the followers leap, so that neither the watch nor a second pull moves the raft
  // meanwhile.
  _isMoving = true;
  // Runs however the pull ends. If the hero stops halfway, Moor finds no stop and keeps the sides
  // closed. The raft may be gone by then, hence the check.
  Finally done{[&] {
    _isMoving = false;
    if (Alive() && _raft) Moor();
  }};
  co_await TakeFollowersAboard();
  SetOff();
  for (;;) {
    co_await Wait::NextFrame(this);
    if (!HeroKeepsPulling()) co_return;
    const bool isThere = Travel(to, HewnCaveFerryRide::PullSpeed);
    // The share counts from the last stop, not from where this pull began, so a pull that was
    // broken off goes on with the same schedule. On a leg from 10 to 30 m, 15 m gives 0.25.
    if (isTried) BoardIfDue(leg, Clamp01((*Puzzle().Way - from) / (to - from)));
    if (!isThere) continue;
    Arrive(next);
    co_return;
  }
}

bool HewnCaveFerry::HeroKeepsPulling() {
  if (!Facade::Player) return false;
  const float distance = Length(Flat(Facade::Player->Tf().Position() - _raft->Winch().Tf().Position()));
  // Enemies who are still climbing up count too, just as in BeginPull.
  return HewnCaveFerryRide::KeepsPulling(distance, Aboard(), IsHeroAlive());
}

void HewnCaveFerry::SetOff() {
  SoundManager::PlaySfx(_raft->Tf().Position(), _ropeSfx);
  _raft->CloseAll();
}

bool HewnCaveFerry::Travel(float to, float speed) {
  float& way = *Puzzle().Way;
  const float before = way;
  const Vec3 place = _raft->Tf().Position();
  // A reference into the run's state, so each step is kept at once. MoveTowards doesn't go past
  // `to`, and works in both directions.
  way = MoveTowards(way, to, speed * float(Time::Delta()));
  PlaceRaft();
  // Passes on the distance really covered, which is shorter in the last frame.
  _raft->Carry(_raft->Tf().Position() - place, Facade::Player);
  _raft->Winch().Spin(way - before);
  return std::abs(way - to) <= Close;
}

void HewnCaveFerry::Arrive(int stop) {
  // Asked before the ride arrives, because arriving may solve the puzzle. Only the change from
  // open to solved is announced, so later crossings stay quiet.
  const bool isTried = HasTask();
  Puzzle().Ride.Arrive(stop);
  if (isTried && !HasTask()) {
    SoundProgress(_raft->Tf().Position());
    TellHero("Dungeon Ferry Landed");
    Updated.RaiseLogged();
  } else if (Ride().IsLocked(stop)) {
    TellHero("Dungeon Ferry Rope Locked");
  }
}

bool HewnCaveFerry::CanFree(int place) const { return Ride().CanFree(Ride().IndexOf(place)); }

void HewnCaveFerry::Free(int place) {
  // The ride refuses a place that can't be freed, and then nothing is shown or heard.
  if (!Puzzle().Ride.Free(Ride().IndexOf(place))) return;
  _places[size_t(place)].Lock->SwingOver();
  SoundProgress(Tf().Position());
  TellHero("Dungeon Ferry Freed");
}

void HewnCaveFerry::Validate(Checker& check) const {
  check.Expect(_places.size() == HewnCaveFerryRide::Landing + 1, "needs its four places");
  check.Expect(_route.size() > 1, "needs a way over the water");
}

bool HewnCaveFerry::Place::IsNear(Vec3 hero) const {
  constexpr float StopHeight = 2;
  // Distance and height are checked apart, so a hero far above or below the landing doesn't count
  // as there.
  const Vec3 way = hero - Landing->Position();
  return Length(Flat(way)) <= Reach && std::abs(way.Y) <= StopHeight;
}

void HewnCaveFerry::Place::Describe(Fields& f) {
  f("point", Point);
  f("landing", Landing, Fill::Required);
  f("reach", Reach);
  f("lock", Lock);
}

void HewnCaveFerry::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("raft", _raft, Fill::Required);
  f("route", _route);
  f("places", _places);
  f("boarder", _boarder);
  f("boarderArcher", _boarderArcher);
  f("isletGuard", _isletGuard);
  f("isletGuardPoint", _isletGuardPoint);
  f("splash", _splash);
  f("ropeSfx", _ropeSfx);
  f("boardSfx", _boardSfx);
}
