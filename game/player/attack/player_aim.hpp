// Where all goes that the hero throws, or that flies for him: to the body that he aims at, else to where the mouse
// points.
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
  std::optional<Vec3> Point;  // the middle of that body, or the mouse's

  explicit PlayerAim(const Player& hero);
  float DistanceFrom(Vec3 hand) const;                         // along the ground; 0 without a point
  void HitAtOnce(const Player& hero, Projectile& shot) const;  // the body, if there is one and he could reach it
};
