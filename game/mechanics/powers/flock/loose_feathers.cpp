/*
 * Moves feathers that have come loose, from their release until they return to the pool. Drop and
 * Toss both go through Loosen, which adds an entry to _loose; Move then advances each entry, first
 * through Fall and, once Settle has set LiesSince, through Lie. A feather that finds no ground
 * vanishes in the air when its AirTime is over.
 */
#include "game/mechanics/powers/flock/loose_feathers.hpp"

#include "engine/core/random.hpp"
#include "engine/physics/physics.hpp"
#include "game/masteries/mastery_targeting_body.hpp"
#include "game/mechanics/powers/flock/flock_feather.hpp"
#include "game/player/player.hpp"

LooseFeathers::LooseFeathers(const Player& hero, const UM_FlockFeathers_TheFlock& power, EffectPool& pool)
    : _hero(&hero), _power(&power), _pool(pool) {}

void LooseFeathers::Drop(SceneObject& feather) { Loosen(feather, {}, _power->FallTime, _power->FallGravity); }
void LooseFeathers::Toss(SceneObject& feather, Vec3 velocity) {
  Loosen(feather, velocity, _power->RipAirTime, _power->RipGravity);
}

void LooseFeathers::Loosen(SceneObject& feather, Vec3 velocity, float airTime, float gravity) {
  constexpr float SlowestSpin = 180, FastestSpin = 540;
  // Detached before its local scale is stored below, so that the stored scale doesn't depend on
  // the body it stuck in.
  feather.Tf().SetParent(nullptr);
  if (const auto look = feather.Find<FlockFeather>()) look->Settle();
  const Vec3 axis = Random::OnSphere();
  _loose.push_back({.Feather = &feather,
                    .Velocity = velocity,
                    .SpinAxis = axis,
                    .Spin = Random::Float(SlowestSpin, FastestSpin),
                    .Gravity = gravity,
                    .AirTime = airTime,
                    .Since = Time::Now(),
                    .Scale = feather.Tf().LocalScale()});
}

void LooseFeathers::Move() {
  constexpr float LongestStep = 0.1f;
  // After a long frame the feather moves by at most 0.1 s, which avoids a great leap. Its age
  // still follows the real clock.
  const float seconds = std::min(float(Time::Delta()), LongestStep);
  std::erase_if(_loose, [&](Loose& loose) {
    if (loose.Feather && Advance(loose, seconds)) return false;
    _pool.Release(loose.Feather);
    return true;
  });
}

bool LooseFeathers::Advance(Loose& loose, float seconds) const {
  return loose.LiesSince ? Lie(loose) : Fall(loose, seconds);
}

bool LooseFeathers::Lie(const Loose& loose) const {
  // Negative while the feather simply lies there. With a LieTime of 2 and a LieShrinkTime of 0.5,
  // it has half its size 2.25 s after settling and is gone at 2.5 s.
  const float shrinking = float(Time::Now() - *loose.LiesSince) - _power->LieTime;
  if (shrinking >= _power->LieShrinkTime) return false;
  if (shrinking > 0) loose.Feather->Tf().SetLocalScale(loose.Scale * (1 - shrinking / _power->LieShrinkTime));
  return true;
}

bool LooseFeathers::Fall(Loose& loose, float seconds) const {
  constexpr float ShrinkShare = 0.4f;  // of its time in the air, at the end
  const float share = float(Time::Now() - loose.Since) / loose.AirTime;
  if (share >= 1) return false;
  loose.Velocity -= Vec3::Up * (loose.Gravity * seconds);
  const Vec3 way = loose.Velocity * seconds;
  Transform& feather = loose.Feather->Tf();
  // The ray covers the very step that would be taken next, so a fast feather can't skip through
  // thin ground.
  if (const auto ground = TryGround(feather.Position(), way)) {
    Settle(loose, *ground);
    return true;
  }
  feather.SetPose(feather.Position() + way, Quat::AngleAxis(loose.Spin * seconds, loose.SpinAxis) * feather.Rotation());
  // Full size until 60% of the air time, then shrinking evenly: at 80% the factor is 0.2 / 0.4, or
  // one half.
  feather.SetLocalScale(loose.Scale * Clamp01((1 - share) / ShrinkShare));
  return true;
}

void LooseFeathers::Settle(Loose& loose, const CastHit& ground) const {
  constexpr float Least = 1e-6f;
  Transform& feather = loose.Feather->Tf();
  Vec3 along = ProjectOnPlane(feather.Forward(), ground.Normal);
  // A feather that points straight into the ground has no direction along it, so its velocity
  // decides. If that is perpendicular too, the feather is only tilted to the slope.
  if (LengthSquared(along) < Least) along = ProjectOnPlane(loose.Velocity, ground.Normal);
  const bool hasWay = LengthSquared(along) > Least;
  feather.SetPose(ground.Point + ground.Normal * Lift,
                  hasWay ? Quat::Look(along, ground.Normal) : Quat::FromTo(Vec3::Up, ground.Normal));
  // Undoes any shrinking from the fall, as Lie starts from the full scale.
  feather.SetLocalScale(loose.Scale);
  loose.LiesSince = Time::Now();
}

std::optional<CastHit> LooseFeathers::TryGround(Vec3 from, Vec3 way) const {
  constexpr float Shortest = 1e-6f, LeastUpward = 0.5f;
  const float length = Length(way);
  // Only a falling feather can land. The length check also protects the division below.
  if (length < Shortest || way.Y >= 0 || !_hero) return {};
  const LayerMask layers = MasteryTargeting::Body::Of(*_hero).Layers;
  // Shared by all calls and overwritten by each; at most 8 hits are looked at.
  static std::array<CastHit, 8> hits;
  const int count = Physics::RayAll(from, way / length, length + Lift, hits, layers, Triggers::Ignore);
  std::optional<CastHit> nearest;
  for (const CastHit& hit : std::span(hits).first(size_t(count))) {
    // Ground is at most 60 degrees steep, as the normal's Y is the cosine of the slope, and
    // belongs neither to the hero nor to an AI.
    const bool isGround =
        hit.Normal.Y >= LeastUpward && !hit.Collider->Tf().IsUnder(_hero->Tf()) && !hit.Collider->FindAbove<AI>();
    if (isGround && (!nearest || hit.Distance < nearest->Distance)) nearest = hit;
  }
  return nearest;
}
