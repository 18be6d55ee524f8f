#include "engine/animation/animator.hpp"
#include "engine/core/random.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/enemies/bosses/hydra/hydra_head_states.hpp"
#include "game/props/cached_bounds.hpp"

namespace {
constexpr Name CalmHead = "hydra-idle";
constexpr float CalmHeadFade = 0.2f;
constexpr float StumpForgetsFaster = 5;

// Like Lerp, but it rotates the direction and interpolates the length.
Vec3 TurnInto(Vec3 from, Vec3 to, float share) {
  const Vec3 start = Normalized(from), end = Normalized(to);
  const float t = Clamp01(share), length = Lerp(Length(from), Length(to), t);
  if (start == Vec3::Zero || end == Vec3::Zero) return Lerp(from, to, t);
  return Slerp(Quat::Identity, Quat::FromTo(start, end), t) * start * length;
}
}  // namespace

Quat HydraHead::State_Base::CalmRotation() const { return _head->_idle.HeadMoveArea->Rotation(); }
Vec3 HydraHead::State_Base::CalmHeadPlace() const { return _head->_idle.HeadMoveArea->RandomInside(); }
Vec3 HydraHead::State_Base::CalmNeckPlace() const { return _head->_idle.NeckMoveArea->RandomInside(); }

void HydraHead::State_Wander::Wander() {
  Move(Head(), _headDrift, *_settings.HeadMoveArea);
  Head().SetRotation(
      RotateTowards(Head().Rotation(), _settings.HeadMoveArea->Rotation(), _settings.MoveSpeed * float(Time::Delta())));
  Move(Neck(), _neckDrift, *_settings.NeckMoveArea);
}

// MoveSpeed is applied twice, to the velocity and to the step, so the real speed is its square.
void HydraHead::State_Wander::Move(Transform& goal, Drift& drift, const CachedBounds& area) const {
  const float seconds = float(Time::Delta());
  const Vec3 at = goal.Position();
  if (!drift.Destination || Distance(at, *drift.Destination) < _settings.ReachTargetThresholdDistance)
    drift.Destination = area.RandomInside();
  const Vec3 wanted = Normalized(*drift.Destination - at) * _settings.MoveSpeed;
  drift.Velocity = TurnInto(drift.Velocity, wanted, _settings.Acceleration * seconds);
  goal.SetPosition(at + drift.Velocity * (seconds * _settings.MoveSpeed));
}

void HydraHead::State_Idle::Enter(StateBase*) {
  Hydra().Animator().CrossFade(CalmHead, CalmHeadFade, 0, Random::Value());
}

StateBase* HydraHead::State_Idle::Update() {
  Hydra().FadeLook(1, Hydra()._lookAtSpeed);
  Hydra().MoveLookPoint();
  Wander();
  if (!Hydra().Health().IsAlive()) return Machine().GetState<State_DeadIdle>();
  return this;
}

// A neck that sinks must not strike any more. So if the head is cut off during a sweep, the neck first finishes the
// sweep, which then enters this state again.
void HydraHead::State_DeadIdle::Enter(StateBase*) {
  _idle = false;
  if (Hydra()._isSweeping) return;
  Sink(Head(), _settings.HeadPath).OnDone(this, [this] { _idle = true; });
  Sink(Neck(), _settings.NeckPath);
}

Tween HydraHead::State_DeadIdle::Sink(Transform& goal, const std::vector<Ref<CachedBounds>>& path) {
  std::vector<Vec3> points;
  for (auto area : path) points.push_back(area->RandomInside());
  return Tweens::Follow(goal, std::move(points), _settings.PathDuration).Of(&Hydra());
}

StateBase* HydraHead::State_DeadIdle::Update() {
  Hydra().FadeLook(0, StumpForgetsFaster * Hydra()._lookAtSpeed);
  if (!_idle) return this;
  Hydra().MoveLookPoint();
  Wander();
  return this;
}
