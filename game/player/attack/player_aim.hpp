// The target of projectiles that the hero throws or summons: the body that he aims at, or otherwise the point under the
// mouse.
//
//   const PlayerAim aim(hero);
//   knife.ShootFromHand(velocity, aim.Point);
//   if (aim.DistanceFrom(hand) < 2) aim.HitAtOnce(hero, knife);
#pragma once
#include <optional>

#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Collider;
class Player;
class Projectile;

struct PlayerAim {
  Ref<Collider> Body;
  std::optional<Vec3> Point;  // the middle of Body, or the point under the mouse

  explicit PlayerAim(const Player& hero);
  float DistanceFrom(Vec3 hand) const;                         // along the ground; 0 without a point
  void HitAtOnce(const Player& hero, Projectile& shot) const;  // hits Body, if there is one and the hero could reach it
};
