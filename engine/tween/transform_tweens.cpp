/*
 * Builds ready-made movements of a Transform. Each function supplies a shape, which turns the
 * starting value and the eased progress t into the value to set; Change joins it with a getter and
 * a setter into a tween. Punches and shakes are back at the start at t = 1.
 */
#include "engine/tween/transform_tweens.hpp"

#include "engine/math/smooth_path.hpp"

namespace {
// The functions hold a plain reference to `what`, so it is also passed as the owner, which a tween
// checks before it shows a value.
template <auto Get, auto Set, class Shape> Tween Change(Transform& what, double seconds, Shape shape) {
  return Tweens::Make(
      &what, seconds, [&what] { return (what.*Get)(); }, std::move(shape), [&what](auto value) { (what.*Set)(value); });
}
// Unclamped, because Back and Elastic curves leave the range from 0 to 1 and have to carry the
// value past its ends.
template <class V> auto Towards(V to) {
  return [to](V start, float t) { return LerpUnclamped(start, to, t); };
}
constexpr auto Position = &Transform::Position;
constexpr auto LocalPosition = &Transform::LocalPosition;
constexpr auto Rotation = &Transform::Rotation;
constexpr auto LocalRotation = &Transform::LocalRotation;
constexpr auto LocalScale = &Transform::LocalScale;
constexpr auto SetPosition = &Transform::SetPosition;
constexpr auto SetLocalPosition = &Transform::SetLocalPosition;
constexpr auto SetRotation = &Transform::SetRotation;
constexpr auto SetLocalRotation = &Transform::SetLocalRotation;
constexpr auto SetLocalScale = &Transform::SetLocalScale;
}  // namespace

Tween Tweens::Move(Transform& what, Vec3 to, double seconds) {
  return Change<Position, SetPosition>(what, seconds, Towards(to));
}
Tween Tweens::MoveLocal(Transform& what, Vec3 to, double seconds) {
  return Change<LocalPosition, SetLocalPosition>(what, seconds, Towards(to));
}
Tween Tweens::Turn(Transform& what, Quat to, double seconds) {
  return Change<Rotation, SetRotation>(what, seconds, Towards(to));
}
Tween Tweens::TurnLocal(Transform& what, Quat to, double seconds) {
  return Change<LocalRotation, SetLocalRotation>(what, seconds, Towards(to));
}
Tween Tweens::TurnBy(Transform& what, Vec3 degrees, double seconds) {
  // Scales the angles before making a rotation. Between two rotations, a turn by 720 degrees would
  // vanish, as it ends where it starts; here t = 0.25 gives 180.
  return Change<LocalRotation, SetLocalRotation>(
      what, seconds, [degrees](Quat start, float t) { return start * Quat::Euler(degrees * t); });
}
Tween Tweens::Scale(Transform& what, Vec3 to, double seconds) {
  return Change<LocalScale, SetLocalScale>(what, seconds, Towards(to));
}

Tween Tweens::Jump(Transform& what, Vec3 to, float height, int hops, double seconds) {
  return Change<Position, SetPosition>(what, seconds, [=](Vec3 start, float t) {
    // The parabola below peaks at hop = 0.5: with 2 hops, t = 0.25 reaches the full height. From t
    // = 1 on nothing is added, even if the curve overshoots.
    float hop = t < 1 ? Repeat(t * float(hops), 1) : 0;
    return LerpUnclamped(start, to, t) + Vec3::Up * (4 * height * hop * (1 - hop));
  });
}
Tween Tweens::Follow(Transform& what, std::vector<Vec3> points, double seconds) {
  // Read at this call, not when the tween begins, so an object that moves during a delay jumps
  // back to this point.
  points.insert(points.begin(), what.Position());
  return Change<Position, SetPosition>(what, seconds,
                                       [path = SmoothPath(std::move(points))](Vec3, float t) { return path.At(t); });
}

Tween Tweens::PunchTurn(Transform& what, Vec3 degrees, double seconds, int swings, float elasticity) {
  auto swing = [=](Quat start, float t) { return start * Quat::Euler(degrees * Punched(t, swings, elasticity)); };
  // Punched has its own rhythm in t, so the progress has to run evenly.
  return Change<LocalRotation, SetLocalRotation>(what, seconds, swing).Ease(Ease::Linear);
}
Tween Tweens::PunchScale(Transform& what, Vec3 by, double seconds, int swings, float elasticity) {
  auto swing = [=](Vec3 start, float t) { return start + by * Punched(t, swings, elasticity); };
  return Change<LocalScale, SetLocalScale>(what, seconds, swing).Ease(Ease::Linear);
}
Tween Tweens::ShakePosition(Transform& what, Vec3 strength, double seconds, Tremor tremor) {
  // The tremor is copied with its seed, so playing backwards retraces the same shake.
  auto shaken = [=](Vec3 start, float t) { return start + tremor.At(t, strength); };
  return Change<LocalPosition, SetLocalPosition>(what, seconds, shaken).Ease(Ease::Linear);
}
Tween Tweens::ShakeRotation(Transform& what, Vec3 degrees, double seconds, Tremor tremor) {
  auto shaken = [=](Quat start, float t) { return start * Quat::Euler(tremor.At(t, degrees)); };
  return Change<LocalRotation, SetLocalRotation>(what, seconds, shaken).Ease(Ease::Linear);
}
