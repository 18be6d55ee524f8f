/*
 * Casts a ray down through the cloth's tip in each late frame and moves the plane to the nearest
 * hit outside the hero's own hierarchy. Bind has to set the player and the layers first; until
 * then late frames do nothing. The last pose is kept in _placed to smooth the next one, and is
 * dropped when no ground is found.
 */
#include "game/player/equipment/cloth_ground_plane.hpp"

#include "engine/data/types.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(ClothGroundPlane);

void ClothGroundPlane::Bind(Player& player) {
  const CharacterController& body = player.Mover().Mover();
  _player = &player;
  _groundLayers =
      Layers::Colliding(body.Object().Layer()) & ~player.Mover().CharactersCollisionLayers() & ~body.ExcludeLayers();
  _placed.reset();
}

void ClothGroundPlane::OnFirstFrame() {
  if (const auto wearer = FindAbove<Player>(); wearer && !_player) Bind(*wearer);
}

std::optional<CastHit> ClothGroundPlane::TryGetGround() {
  // Starts from the hero's height, not the tip's, so a tip that has sunk into the ground can still
  // find the surface above it.
  const Vec3 tip = _tip->Position(), from{tip.X, _player->Tf().Position().Y + _probeAbove, tip.Z};
  const int count = Physics::RayAll(from, -Vec3::Up, _probeAbove + _probeBelow, _hits, _groundLayers, Triggers::Ignore);
  std::optional<CastHit> nearest;
  for (const CastHit& hit : std::span(_hits).first(size_t(count)))
    if (!hit.Collider->Tf().IsUnder(_player->Tf()) && (!nearest || hit.Distance < nearest->Distance)) nearest = hit;
  return nearest;
}

void ClothGroundPlane::OnLateFrame() {
  if (!_player) return;
  const auto ground = TryGetGround();
  _plane->SetEnabled(ground.has_value());
  if (!ground) {
    _placed.reset();
    return;
  }

  Pose pose{ground->Point, Quat::FromTo(Vec3::Up, ground->Normal)};
  // Ground higher than the hero's feet, such as a step beside him, is capped at his height.
  pose.Position.Y = std::min(pose.Position.Y, _player->Tf().Position().Y);
  if (_placed && std::abs(pose.Position.Y - _placed->Position.Y) <= _snapHeight) {
    const bool rises = pose.Position.Y > _placed->Position.Y;
    pose.Position.Y = Lerp(_placed->Position.Y, pose.Position.Y, Smoothing(rises ? _riseTime : _fallTime));
    pose.Rotation = Slerp(_placed->Rotation, pose.Rotation, Smoothing(_tiltTime));
  }
  _placed = pose;
  _plane->Tf().SetPose(pose.Position, pose.Rotation);
}

float ClothGroundPlane::Smoothing(float smoothTime) {
  constexpr float Shortest = 0.001f;
  // Makes the smoothing independent of the frame rate: with a time of 0.1, one frame of 0.1 s
  // covers 63%, and two of 0.05 s cover the same together. The lower bound avoids a division by
  // zero.
  return 1 - std::exp(-float(Time::Delta()) / std::max(smoothTime, Shortest));
}

void ClothGroundPlane::Describe(Fields& f) {
  f("plane", _plane, Fill::Child);
  f("tip", _tip, Fill::Required);
  f("probeAbove", _probeAbove);
  f("probeBelow", _probeBelow);
  f("fallTime", _fallTime);
  f("riseTime", _riseTime);
  f("tiltTime", _tiltTime);
  f("snapHeight", _snapHeight);
}
