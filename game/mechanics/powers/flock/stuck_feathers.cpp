/*
 * Keeps feathers attached to the enemies they hit until they fall out or are torn out. Stick poses
 * a feather and adds an entry to _stuck; DropFallenOut and TearOut remove entries and pass the
 * feathers on to _loose or back to _pool. The quiver's count decides how long an entry stays, so a
 * feather must be counted there before DropFallenOut next runs, or it falls out at once.
 */
#include "game/mechanics/powers/flock/stuck_feathers.hpp"

#include "engine/core/random.hpp"
#include "game/mechanics/enemies/enemy_capsule.hpp"
#include "game/mechanics/powers/flock/flock_feather.hpp"

namespace {
constexpr float LeastWaySquared = 1e-6f;
}

void StuckFeathers::Stick(AI& enemy, SceneObject& feather, Transform& bone, Vec3 at, Vec3 flight) {
  const float most = _power->StickTilt;
  const float x = Random::Float(-most, most), y = Random::Float(-most, most), roll = Random::Float(0, 360);
  const bool hasWay = LengthSquared(flight) > LeastWaySquared;
  const Quat aim = hasWay ? Quat::Look(flight) : feather.Tf().Rotation();
  const Quat turn = aim * Quat::Euler(x, y, roll);
  const Vec3 way = hasWay ? Normalized(flight) : aim * Vec3::Forward;

  // A feather parented to an inactive bone would be inactive too. It hangs on the enemy instead,
  // and FollowBones copies the bone's motion to it.
  const bool canCarry = bone.Object().ActiveInTree();
  feather.Tf().SetPose(at, turn);
  feather.Tf().SetParent(canCarry ? &bone : &enemy.Tf());
  if (const auto look = feather.Find<FlockFeather>()) look->Settle();
  // Back is taken through the inverse of the tilted rotation, so that TossOf can turn it with the
  // feather and get the right side even after the body has moved.
  _stuck.push_back({.Enemy = &enemy,
                    .Feather = &feather,
                    .Back = -(Inverse(turn) * way),
                    .Followed = canCarry ? nullptr : &bone,
                    .Local = bone.ToLocal(at),
                    .Turn = Inverse(bone.Rotation()) * turn});
}

void StuckFeathers::FollowBones() {
  for (const Stuck& stuck : _stuck)
    if (stuck.Feather && stuck.Followed)
      stuck.Feather->Tf().SetPose(stuck.Followed->ToWorld(stuck.Local), stuck.Followed->Rotation() * stuck.Turn);
}

void StuckFeathers::DropFallenOut() {
  std::erase_if(_stuck, [this](const Stuck& stuck) {
    // Forgetting an enemy that is no longer active makes the count below fail, so its feathers are
    // let go in this same pass.
    if (stuck.Enemy && !stuck.Enemy->Object().ActiveInTree()) _quiver.Forget(stuck.Enemy);
    if (stuck.Feather && _quiver.CountIn(stuck.Enemy) > 0) return false;
    LetGo(stuck);
    return true;
  });
}

void StuckFeathers::LetGo(const Stuck& stuck) const {
  const bool isUnseen = stuck.Enemy && !stuck.Enemy->Object().ActiveInTree();
  if (!stuck.Feather) return;
  // Nothing would be seen falling from an inactive enemy, so the feather skips the fall and
  // returns to the pool.
  if (isUnseen)
    _pool.Release(stuck.Feather);
  else
    _loose.Drop(*stuck.Feather);
}

void StuckFeathers::TearOut(AI& enemy) {
  std::erase_if(_stuck, [&](const Stuck& stuck) {
    if (stuck.Enemy != &enemy) return false;
    if (stuck.Feather) _loose.Toss(*stuck.Feather, TossOf(stuck));
    return true;
  });
}

Vec3 StuckFeathers::TossOf(const Stuck& stuck) const {
  const Transform& feather = stuck.Feather->Tf();
  Vec3 back = Flat(feather.Rotation() * stuck.Back);
  // A feather that came almost straight from above or below leaves no level direction to
  // normalize, so it is thrown away from the body's middle.
  if (LengthSquared(back) < LeastWaySquared) back = Flat(feather.Position() - EnemyCapsule::MiddleOf(*stuck.Enemy));
  const float turn = Random::Float(-_power->RipFan, _power->RipFan);
  return Quat::AngleAxis(turn, Vec3::Up) * Normalized(back) * _power->RipThrow.X + Vec3::Up * _power->RipThrow.Y;
}
