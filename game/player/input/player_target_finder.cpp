#include "game/player/input/player_target_finder.hpp"

#include "engine/physics/simple_colliders.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/targeting/target_markers.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/player/input/mouse_ray.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/target_health_bar.hpp"
#include "game/player/interaction/hide_detecting_target.hpp"
#include "game/player/interaction/interactable_indicator.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerTargetFinder);

namespace {
constexpr float FollowSpeed = 5;
constexpr float LeastAlignment = 0.5f;  // a cosine: targets within 60 degrees of the picked direction

Ref<Health> HealthOf(Ref<Collider> collider) { return collider ? collider->FindAbove<Health>() : nullptr; }
bool IsLiving(Ref<Health> health) { return health && health->IsAlive(); }

// Returns the first collider with the smallest score, or null if every score is infinite.
template <class F> Ref<Collider> Best(const std::vector<Ref<Collider>>& colliders, F scoreOf) {
  Ref<Collider> best;
  float least = Infinity;
  for (auto collider : colliders)
    if (const float score = scoreOf(*collider); score < least) {
      least = score;
      best = collider;
    }
  return best;
}

Ref<InteractableIndicator> Mark(const Ptr<Template>& model, Transform& target, Health& health) {
  if (!model) return nullptr;
  InteractableIndicator& marker = Clone(*model->Get<InteractableIndicator>());
  marker.Initialize(target);
  if (auto bar = marker.FindBelow<TargetHealthBar>(true)) bar->Follow(health);
  return &marker;
}

void Unmark(Ref<InteractableIndicator> marker) {
  if (marker) marker->Object().Destroy();
}
}  // namespace

void PlayerTargetFinder::Describe(Fields& f) {
  f("collider", _collider, Fill::Self);
  f("player", _player, Fill::Parent);
  f("swordRadius", _swordRadius);
  f("spearRadius", _spearRadius);
  f("bowRadius", _bowRadius);
  f("knifeThrowRadius", _knifeThrowRadius);
  f("leapStrikeRadius", _leapStrikeRadius);
  f("mouseAimRadius", _mouseAimRadius);
  f("targetPosition", _targetPosition, Fill::Required);
  f("detectedIndicator", _detectedIndicatorTemplate);
  f("selectedIndicator", _selectedIndicatorTemplate);
}

void PlayerTargetFinder::OnEnabled() {
  _collider->SetEnabled(true);
  UpdateRadius();
}

void PlayerTargetFinder::OnDisabled() {
  _collider->SetEnabled(false);
  while (!_colliders.empty()) RemoveInteractable(_colliders.back());
  SetCurrentTarget(nullptr, nullptr);
}

void PlayerTargetFinder::Restore() {
  _focus = Tf().Position();
  _targetPosition->SetPosition(_focus);
  UpdateRadius();
}

void PlayerTargetFinder::OnFirstFrame() {
  WatchSkills();
  Restore();
  _player->Mover().Warped.Add(this, &PlayerTargetFinder::Restore);
}

void PlayerTargetFinder::OnFrame() {
  const PlayerHands hands = _player->Equipment().ActiveHands();
  if (hands.Right != _radiusRight || hands.Left != _radiusLeft || _isRadiusStale) UpdateRadiusFor(hands);

  if (LockTarget && !IsLiving(_currentTarget)) ForceUnlockTarget();
  RemoveDeadTargets();
  if (AutoLockTarget) AutoFindClosestTarget();
  FollowTarget();
}

void PlayerTargetFinder::FollowTarget() {
  const Vec3 interest = _currentTargetCollider ? _currentTargetCollider->WorldBounds().Center()
                        : _currentTarget       ? _currentTarget->Tf().Position()
                                               : Tf().Position();
  _focus = Lerp(_focus, interest, float(Time::Delta()) * FollowSpeed);
  _targetPosition->SetPosition(_focus);
}

void PlayerTargetFinder::OnTriggerEnter(Collider& other) {
  const Ref<Health> health = HealthOf(&other);
  if (!Running() || other.Find<SkipDetectingTarget>() || !IsLiving(health) || health == _player->Health()) return;
  if (!AddUnique(_colliders, Ref<Collider>(&other))) return;
  if (!HeroHooks::HasBarElsewhere.Any(*health) && !health->Find<IHideTargetIndicator>())
    _indicators[&other] = Mark(_detectedIndicatorTemplate, other.Tf(), *health);
}

void PlayerTargetFinder::OnTriggerExit(Collider& other) { RemoveInteractable(&other); }

void PlayerTargetFinder::RemoveInteractable(Ref<Collider> other) {
  if (auto found = std::ranges::find(_colliders, other); found != _colliders.end()) {
    *found = _colliders.back();
    _colliders.pop_back();
  }
  if (auto* marker = _indicators.Find(other)) Unmark(*marker);
  _indicators.Remove(other);
}

// A collider that is switched off inside a trigger causes no OnTriggerExit.
void PlayerTargetFinder::RemoveDeadTargets() {
  for (size_t i = 0; i < _colliders.size();)
    if (const auto collider = _colliders[i]; collider && collider->Running() && IsLiving(HealthOf(collider)))
      ++i;
    else
      RemoveInteractable(collider);
}

void PlayerTargetFinder::AutoFindClosestTarget() {
  auto distance = [here = Tf().Position()](const Collider& collider) {
    return LengthSquared(collider.ClosestPoint(here) - here);
  };
  Ref<Collider> target = _player->Input().IsMouseAimActive() ? ClosestToMouse() : Preferred();
  if (!target && !_player->Input().IsMouseAimActive()) target = Best(_colliders, distance);
  SetCurrentTarget(HealthOf(target), target);
}

Ref<Collider> PlayerTargetFinder::ClosestToMouse() const {
  const std::optional<Ray> ray = MouseRay::Current();
  if (!ray) return nullptr;
  return Best(_colliders, [&](const Collider& collider) {
    const Vec3 way = collider.WorldBounds().Center() - ray->Origin;
    const float aside = Length(Cross(ray->Direction, way));
    return Dot(way, ray->Direction) > 0 && aside <= _mouseAimRadius ? aside : Infinity;
  });
}

Ref<Collider> PlayerTargetFinder::Preferred() const {
  for (auto collider : _colliders)
    if (collider && PreferredTargets.Any(*collider)) return collider;
  return nullptr;
}

void PlayerTargetFinder::SelectLockedTarget(Vec2 direction) {
  const auto camera = Camera::Main();
  if (!camera) return;
  const Vec3 origin =
      _currentTargetCollider && LockTarget ? _currentTargetCollider->WorldBounds().Center() : Tf().Position();
  const Vec3 right = camera->Tf().Right();
  const Vec3 way = Normalized(Cross(right, Vec3::Up) * direction.Y + right * direction.X);

  RemoveDeadTargets();
  const Ref<Collider> picked = Best(_colliders, [&](const Collider& collider) {
    const bool liesThere = Dot(way, Normalized(collider.WorldBounds().Center() - origin)) >= LeastAlignment;
    return liesThere ? LengthSquared(collider.ClosestPoint(origin) - origin) : Infinity;
  });
  if (picked) SetLock(false, true);
  SetCurrentTarget(HealthOf(picked), picked);
}

PlayerTargetFinder::LockStates PlayerTargetFinder::LockState() const {
  return AutoLockTarget ? LockStates::AutoLock : LockTarget ? LockStates::Locked : LockStates::Disabled;
}

void PlayerTargetFinder::SetLock(bool autoLock, bool locked) {
  const LockStates before = LockState();
  AutoLockTarget = autoLock;
  LockTarget = locked;
  if (LockState() != before) LockStateChanged.RaiseLogged(*this);
}

void PlayerTargetFinder::ToggleAutoLock() {
  if (AutoLockTarget)
    ForceUnlockTarget();
  else
    ForceLockTarget();
}

void PlayerTargetFinder::ForceUnlockTarget() {
  SetLock(false, false);
  SetCurrentTarget(nullptr, nullptr);
}

void PlayerTargetFinder::SetCurrentTarget(Ref<Health> closest, Ref<Collider> closestCollider) {
  const bool isAnother = closest.Get() != _currentTarget.Get();
  _currentTarget = closest;
  _currentTargetCollider = closestCollider;
  if (isAnother || !closest) Unmark(std::exchange(_currentIndicator, nullptr));
  if (!isAnother || !closest || closest->Find<IHideTargetIndicator>()) return;
  if (auto hiding = closest->Find<HideDetectingTarget>(); !hiding || hiding->Deactivator.IsActive())
    _currentIndicator = Mark(_selectedIndicatorTemplate, closest->Tf(), *closest);
}
