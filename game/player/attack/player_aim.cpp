/*
 * Captures the hero's aim once, at construction; DistanceFrom and HitAtOnce work from that, not
 * from later input.
 */
#include "game/player/attack/player_aim.hpp"

#include "game/combat/projectiles/projectile.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"

PlayerAim::PlayerAim(const Player& hero)
    : Body(hero.Input().AimedBody()), Point(Body ? Body->WorldBounds().Center() : hero.Input().PointedAt()) {}

// Point stays at the body's former centre even if Body has moved since.
float PlayerAim::DistanceFrom(Vec3 hand) const { return Point ? Length(Flat(*Point - hand)) : 0; }

void PlayerAim::HitAtOnce(const Player& hero, Projectile& shot) const {
  if (Body && shot.Alive() && MasteryTargeting::IsReachable(hero, *Body)) shot.HitAtOnce(*Body, hero.Tf().Forward());
}
