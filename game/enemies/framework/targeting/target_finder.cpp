/*
 * Chooses and keeps the object that an enemy or ally fights. OnUpdate first tries to keep the
 * present target, then to return to a living _home, then to take the nearest candidate of a
 * physics search. Changes go through SetTarget, which refuses barred candidates and raises
 * TargetChanged; only the spawn overrides write _target directly. Target() lays Blindness and
 * redirects over _target without altering it. The static rules and the sneaker's values are shared
 * by all finders until ResetStatics clears them.
 */
#include "game/enemies/framework/targeting/target_finder.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(TargetFinder);
START_UP(ResetStatics, &TargetFinder::ResetStatics);

namespace {
constexpr size_t MostCandidates = 10;

// An object with no Health above it counts as not living, so a mere place is neither kept by
// KeepsTarget nor returned to by ReturnHome.
bool IsLiving(Ref<SceneObject> character) {
  const Ref<Health> health = character ? character->FindAbove<Health>() : nullptr;
  return health && health->IsAlive();
}
}  // namespace

void TargetFinder::ResetStatics() {
  SetSneaker(nullptr);
  Ignores.Clear();
  NoticeDelays.Clear();
  SpawnRooms.Clear();
}

void TargetFinder::Describe(Fields& f) {
  f("ai", _ai);
  f("range", _range);
  f("targetLayers", _targetLayers);
  f("picksGhostsByDamage", PicksGhostsByDamage);
}

void TargetFinder::OnCreated() { ListenToHits(); }

Ref<AI> TargetFinder::Owner() const { return _ai ? _ai : FindAbove<AI>(true); }

Ref<SceneObject> TargetFinder::Target() const {
  if (Blindness.IsActive()) return nullptr;
  const Ref<SceneObject> redirect = CurrentRedirect();
  return redirect ? redirect : _target;
}

void TargetFinder::SetTarget(Ref<SceneObject> target) {
  if (target.Get() == _target.Get()) return;
  // Null passes these checks, so SetTarget(nullptr) clears the target; a refused candidate leaves
  // the old one in place.
  if (IsAlly(target) || IsGhostItCannotHurt(target) || IsOffLimits(target) || IsIgnored(target)) return;
  _target = target;
  _taunter = nullptr;
  // Both clocks restart, so that a new target gets its full hold time before ShouldSwitch can give
  // it up.
  _heldSince = _engagedAt = Now();
  TargetChanged.RaiseGuarded(*this);
}

void TargetFinder::ForceTarget(Ref<SceneObject> target) {
  _home = target;
  _forceTarget = true;
  SetTarget(target);
}

bool TargetFinder::Hunts(Ref<SceneObject> target) const {
  return _target && target && _target->Tf().IsUnder(target->Tf());
}

bool TargetFinder::HoldsForcedTarget(Ref<SceneObject> target) const {
  // Without a _home, as after a lone "target" override, the flag holds whatever target there is;
  // with one, just that object is held.
  return _forceTarget && (!_home || target == _home);
}

bool TargetFinder::ReturnHome() {
  if (!IsLiving(_home)) return false;
  SetTarget(_home);
  return true;
}

void TargetFinder::SetFollowTarget(Ref<SceneObject> leader) {
  if (leader.Get() == _followTarget.Get()) return;
  _followTarget = leader;
  FollowTargetChanged.Raise(*this);
}

bool TargetFinder::IsAlly(Ref<SceneObject> candidate) const { return _ai && candidate && _ai->IsOwnSide(*candidate); }

bool TargetFinder::IsInSpawnRoom(Ref<CharacterBase> character) { return character && SpawnRooms.Any(*character); }

bool TargetFinder::KeepsOutOfSpawnRooms() const { return _ai && _ai->IsSummoned; }

bool TargetFinder::IsOffLimits(Ref<SceneObject> candidate) const {
  return candidate && KeepsOutOfSpawnRooms() &&
         (IsInSpawnRoom(_ai) || IsInSpawnRoom(candidate->FindAbove<CharacterBase>()));
}

bool TargetFinder::IsIgnored(Ref<SceneObject> candidate) { return candidate && Ignores.Any(*this, *candidate); }

bool TargetFinder::DelaysNotice(Ref<SceneObject> candidate) {
  return candidate && !_target && NoticeDelays.Any(*this, *candidate);
}

bool TargetFinder::IsInRange(const SceneObject& candidate) const {
  return Distance(candidate.Tf().Position(), Tf().Position()) < _range;
}

void TargetFinder::SetSneaker(Ref<SceneObject> sneaker, float noticeScale, float noticeLimit, float rearNoticeLimit) {
  Sneaker = sneaker;
  SneakerNoticeScale = sneaker ? noticeScale : 1;
  SneakerNoticeLimit = sneaker ? noticeLimit : Infinity;
  SneakerRearNoticeLimit = sneaker ? rearNoticeLimit : Infinity;
}

bool TargetFinder::IsSneaker(const SceneObject& candidate) { return Sneaker && candidate.Tf().IsUnder(Sneaker->Tf()); }

float TargetFinder::NoticeRange(float range, float noticeScale, float noticeLimit) {
  // With range 8, scale 0.5 and limit 3 the result is min(3, 4) = 3 metres.
  return std::min(noticeLimit, range * noticeScale);
}

float TargetFinder::NoticeRange(float range, float noticeScale, float noticeLimit, float rearNoticeLimit, Vec3 facing,
                                Vec3 offset, bool hasBack) {
  const float inFront = NoticeRange(range, noticeScale, noticeLimit);
  // The rear limit can only shorten the range: with 3 metres in front and a rear limit of 5 it
  // stays 3.
  return hasBack && IsInRear(facing, offset) ? std::min(inFront, rearNoticeLimit) : inFront;
}

bool TargetFinder::HasBack() const { return !_ai || _ai->HasBack(); }

bool TargetFinder::CanNotice(const SceneObject& candidate) const {
  if (!IsSneaker(candidate)) return true;
  const Ref<Collider> body = candidate.Find<Collider>();
  return CanNotice(candidate, body ? body->ClosestPoint(Tf().Position()) : candidate.Tf().Position());
}

bool TargetFinder::CanNotice(const SceneObject& candidate, Vec3 point) const {
  // Whoever isn't the sneaker passes at any distance; in NearestCandidate the search sphere has
  // already limited him.
  if (!IsSneaker(candidate)) return true;
  const Vec3 offset = point - Tf().Position();
  const float range = NoticeRange(_range, SneakerNoticeScale, SneakerNoticeLimit, SneakerRearNoticeLimit,
                                  Tf().Forward(), offset, HasBack());
  return LengthSquared(offset) <= range * range;
}

void TargetFinder::OnUpdate() {
  if (Blindness.IsActive()) return;
  // A summoned owner inside a spawn room drops even a forced target, so this comes before
  // KeepsTarget.
  if (KeepsOutOfSpawnRooms() && IsInSpawnRoom(_ai)) {
    SetTarget(nullptr);
    return;
  }
  if (KeepsTarget()) {
    TrackEngagement();
    return;
  }
  if (ReturnHome()) return;

  if (const Ref<SceneObject> nearest = NearestCandidate()) {
    // A delay applies just while there is no target, so it leaves the finder without one until a
    // later tick.
    if (!DelaysNotice(nearest)) SetTarget(nearest);
  } else if (!IsLiving(_target)) {  // a living target that is merely out of range stays
    SetTarget(nullptr);
  }
  // Without a target the force ends, or the next one found would be held at any distance when
  // _home is null.
  if (!_target) _forceTarget = false;
}

bool TargetFinder::KeepsTarget() { return IsLiving(_target) && (HoldsForcedTarget(_target) || IsInRange(*_target)); }

// Weighs at most ten colliders by the distance to their closest point, not to their centre, so a
// large body counts as near when its edge is. A range of 0 or less turns the search off.
Ref<SceneObject> TargetFinder::NearestCandidate() {
  if (_range <= 0) return nullptr;
  const Vec3 here = Tf().Position();
  const LayerMask layers = (_ai ? _ai->Faction().EnemyControllerLayersMask() : _targetLayers) | GhostLayers();
  std::array<Ref<Collider>, MostCandidates> found;
  const int count = Physics::Overlap(Shape::Sphere(_range), here, std::span(found), layers, Triggers::Ignore);

  Ref<SceneObject> nearest;
  float least = Infinity;
  for (Ref<Collider> collider : std::span(found).first(size_t(count))) {
    const Ref<Health> health = collider ? collider->FindAbove<Health>() : nullptr;
    if (!health || !health->IsAlive()) continue;
    SceneObject& candidate = health->Object();
    const Vec3 point = collider->ClosestPoint(here);
    // Barred candidates are skipped here and not left to SetTarget, or a near one would hide a
    // permitted one farther off.
    if (IsGhostItCannotHurt(&candidate) || IsOffLimits(&candidate)) continue;
    if (!CanNotice(candidate, point) || IsIgnored(&candidate)) continue;
    if (const float squared = LengthSquared(point - here); squared < least) {
      least = squared;
      nearest = &candidate;
    }
  }
  return nearest;
}

// Writes the targets into the fields directly, so neither SetTarget's refusals nor TargetChanged
// come into play for them.
void TargetFinder::Initialize(const SpawnOverrides& overrides) {
  if (auto* range = overrides.Find("target-range")) _range = range->Float;
  WaitForState(overrides);
  if (overrides.Has("target-player") && Facade::Player) {
    _forceTarget = true;
    _target = _home = &Facade::Player->Object();
  }
  if (const Ref<SceneObject> target = overrides.SceneObjectOf("target")) {
    if (auto spawner = target->Find<AsyncObjectSpawner>()) {
      // The object to fight may not exist yet: the coroutine waits for the spawner while
      // Initialize goes on.
      SetTargetFrom(spawner).Detach();
    } else {
      _forceTarget = true;
      _target = target;
    }
  }
  if (const Ref<SceneObject> leader = overrides.SceneObjectOf("follow")) SetFollowTarget(leader);
}

// While the named state is false the finder is disabled, which takes it off the UpdateManager, so
// OnUpdate doesn't run. The persistent name wins if both are given.
void TargetFinder::WaitForState(const SpawnOverrides& overrides) {
  const SpawnOverride *saved = overrides.Find("wait-state-persistent"), *passing = overrides.Find("wait-state");
  if (!saved && !passing) return;
  Progress& progress = Facade::Storage->CurrentCharacterStorage().Progress;
  auto& state = (saved ? progress.ObjectStates[saved->String] : progress.RuntimeObjectStates[passing->String]).State;
  if (state) return;
  SetEnabled(false);
  state.ValueChanged.Add(this, [this](const ObservablePropertyChangedEventArgs<bool>& change) {
    // An owner that died while waiting is not enabled again.
    if (change.NewValue && (!_ai || _ai->Health()->IsAlive())) SetEnabled(true);
  });
}

Task<> TargetFinder::SetTargetFrom(Ref<AsyncObjectSpawner> spawner) {
  const Ref<SceneObject> spawned = co_await spawner->WhenCompleted();
  _forceTarget = true;
  if (spawned) _target = spawned;
}
