/*
 * Keeps a pool of ground arrows, one for each unaware enemy that PlayerCrouch says may be pointed
 * at. Each late frame first unmarks all arrows, then marks those still wanted, and finally fades
 * and places them. An arrow without an Enemy is free; Hide makes it so, and ArrowOf hands it out
 * again before cloning a new one.
 */
#include "game/masteries/moves/stealth/player_crouch_arrows.hpp"

#include "engine/physics/physics.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/clone.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting_body.hpp"
#include "game/masteries/moves/stealth/player_crouch.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(PlayerCrouchArrows);

void PlayerCrouchArrows::OnFirstFrame() { _groundLayers = MasteryTargeting::Body::Of(*_player).Layers; }

void PlayerCrouchArrows::OnLateFrame() {
  // Arrows that exist are still processed after he stands up, or they would freeze instead of
  // fading out.
  if (_arrows.empty() && !_crouch->IsCrouching()) return;
  for (Arrow& arrow : _arrows) arrow.IsShown = false;
  for (const Ref<AI>& enemy : _crouch->UnawareEnemies())
    if (_crouch->PointsAt(enemy)) ArrowOf(enemy).IsShown = true;
  for (Arrow& arrow : _arrows) Show(arrow);
}

void PlayerCrouchArrows::OnDisabled() {
  for (Arrow& arrow : _arrows) Hide(arrow);
}

// Returns a reference into the vector, which a later call may invalidate by adding an arrow, so it
// must be used at once.
PlayerCrouchArrows::Arrow& PlayerCrouchArrows::ArrowOf(Ref<AI> enemy) {
  if (const auto own = std::ranges::find(_arrows, enemy, &Arrow::Enemy); own != _arrows.end()) return *own;
  auto free = std::ranges::find(_arrows, nullptr, &Arrow::Enemy);
  if (free == _arrows.end()) {
    _arrows.push_back({&Clone(*_arrow, ::Place::Under(*_arrow->Tf().Parent()))});
    free = std::prev(_arrows.end());
  }
  free->Enemy = enemy;
  // A reused arrow starts transparent and fades in like a new one.
  free->Alpha = 0;
  return *free;
}

void PlayerCrouchArrows::Show(Arrow& arrow) const {
  if (arrow.Enemy) arrow.Alpha = Faded(arrow.Alpha, arrow.IsShown, float(Time::Delta()), _fadeTime);
  // If the enemy reference is empty, the arrow vanishes without a fade, as there is no longer a
  // position to point at.
  if (!arrow.Enemy || arrow.Alpha <= 0) {
    Hide(arrow);
    return;
  }
  Vec3 direction = FlatDirection(Tf().Position(), arrow.Enemy->Tf().Position());
  // An enemy right above or below the hero gives no horizontal direction, so the arrow takes the
  // hero's own.
  if (direction == Vec3::Zero) direction = Normalized(Flat(Tf().Forward()));
  Place(arrow.Renderer->Tf(), direction);
  arrow.Renderer->Tint = _color;
  arrow.Renderer->Tint.A *= arrow.Alpha;
  arrow.Renderer->Object().SetActive(true);
}

void PlayerCrouchArrows::Place(Transform& arrow, Vec3 direction) const {
  Vec3 point = Tf().Position() + direction * _radius, normal = Vec3::Up;
  // Starts above the point, so that rising ground is found too. With the defaults it covers 1
  // above to 1.5 below, 2.5 in all. If nothing is hit, the arrow lies level at the hero's height.
  const auto ground = Physics::Ray(point + Vec3::Up * _probeAbove, -Vec3::Up, _probeAbove + _probeBelow, _groundLayers,
                                   Triggers::Ignore);
  if (ground) {
    point = ground->Point;
    normal = ground->Normal;
  }
  arrow.SetPosition(point + normal * _lift);
  arrow.SetRotation(Pose(normal, direction, _tipAngle));
  // Cancels the hero's scale: at 2, the default 0.8 becomes a local scale of 0.4.
  arrow.SetLocalScale(Vec3::One * (_scale / std::max(Tf().Scale().X, 0.0001f)));
}

void PlayerCrouchArrows::Hide(Arrow& arrow) {
  arrow.Enemy = nullptr;
  arrow.Alpha = 0;
  if (arrow.Renderer) arrow.Renderer->Object().SetActive(false);
}

Vec3 PlayerCrouchArrows::FlatDirection(Vec3 from, Vec3 to) {
  const Vec3 way = Flat(to - from);
  return LengthSquared(way) > 0.0001f ? Normalized(way) : Vec3::Zero;
}

float PlayerCrouchArrows::Faded(float alpha, bool shown, float deltaTime, float fadeTime) {
  const float wanted = shown ? 1 : 0;
  // A frame of 0.03 s with a fade time of 0.15 changes alpha by 0.2; a time of zero switches at
  // once.
  return fadeTime > 0 ? MoveTowards(alpha, wanted, deltaTime / fadeTime) : wanted;
}

Quat PlayerCrouchArrows::Pose(Vec3 normal, Vec3 direction, float tipAngle) {
  // Removes the part of a vector that points along the normal. Dividing by the squared length
  // makes this right even for a normal that isn't of unit length.
  auto alongSlope = [&](Vec3 way) { return way - normal * (Dot(way, normal) / LengthSquared(normal)); };
  Vec3 tip = alongSlope(direction);
  if (LengthSquared(tip) < 0.000001f) tip = alongSlope(Vec3::Forward);
  // The picture faces into the ground with its upper edge towards the tip. A tipAngle of 90 needs
  // no further turn, while 0 needs 90 degrees.
  return Quat::Look(-normal, Normalized(tip)) * Quat::Euler({0, 0, 90 - tipAngle});
}

void PlayerCrouchArrows::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("crouch", _crouch, Fill::Self);
  f("arrow", _arrow, Fill::Required);
  f("tipAngle", _tipAngle);
  f("color", _color);
  f("radius", _radius);
  f("scale", _scale);
  f("fadeTime", _fadeTime);
  f("lift", _lift);
  f("probeAbove", _probeAbove);
  f("probeBelow", _probeBelow);
}
