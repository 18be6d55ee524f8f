/*
 * Moves a shade by a loop that takes a step every 0.2 seconds until it is caught: near the hero it
 * flees, otherwise it strolls around its spot. A touch, noticed in Step, or a blow, reported
 * through its health, leads to Catch, which ends the loop and starts the leap home. The rite is
 * told when the shade lands. Bind must come first, since it supplies the rite and starts the loop.
 */
#include "game/dungeons/rooms/shades/dungeon_shade.hpp"

#include "engine/navigation/nav.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/physics/collider.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/hero_struck.hpp"
#include "game/dungeons/rooms/shades/dungeon_shade_rite.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonShade);

void DungeonShade::OnCreated() { ListenToHeroStrikes(*_health, {this, &DungeonShade::Catch}); }

void DungeonShade::Bind(DungeonShadeRite& rite, int index, Vec3 spot) {
  constexpr float Reach = 2;
  _rite = &rite;
  _index = index;
  _spot = spot;
  // If there is no ground within 2 of the spot, the shade is merely put there, and Roam takes no
  // steps while the agent is off the mesh.
  if (const auto ground = Nav::Nearest(spot, Reach, NavAreas::All))
    _agent->Warp(*ground);
  else
    Tf().SetPosition(spot);
  Roam().Detach();
}

Task<> DungeonShade::Roam() {
  constexpr double Beat = 0.2;
  while (!_isCaught) {
    co_await Wait::Seconds(Beat, this);
    // A blow may have caught the shade during the wait, so the flag is tested again.
    if (!_isCaught && _agent->IsOnMesh()) Step();
  }
}

void DungeonShade::Step() {
  constexpr float FarAway = 100, Arrived = 0.5f;
  const Vec3 here = Tf().Position();
  // Without a player the hero counts as 100 away, far beyond the default radii, so the shade
  // wanders.
  const Vec3 hero = Facade::Player ? Facade::Player->Tf().Position() : here + Vec3::Forward * FarAway;
  const Vec3 away = Flat(here - hero);
  const float distance = Length(away);
  if (distance <= _touchRadius) {
    Catch();
    return;
  }
  const bool flees = distance <= _fleeRadius;
  _agent->Speed = flees ? _fleeSpeed : _wanderSpeed;
  // A fleeing shade chooses a new target in each step, as the hero moves too. A wandering one
  // keeps its path until less than 0.5 is left.
  if (flees)
    _agent->SetDestination(FleeTarget(hero, Normalized(away)));
  else if (!_agent->HasPath() || _agent->RemainingDistance() < Arrived)
    Wander();
}

// Walks to a point near its spot. Successive points are a golden angle apart, so they spread all around the spot.
void DungeonShade::Wander() {
  constexpr float Stroll = 1.5f, Turn = 137.5f;
  // The index shifts the sequence, so shades turn differently: shade 0 starts with 137.5 degrees,
  // shade 1 with 275.
  const Quat direction = Quat::Euler(0, Turn * float(++_strolls + _index), 0);
  _agent->SetDestination(_spot + direction * Vec3::Forward * Stroll);
}

// Returns the place farthest from the hero, out of some that lie away from him or to the sides.
Vec3 DungeonShade::FleeTarget(Vec3 hero, Vec3 away) const {
  constexpr float Reach = 1.5f;
  Vec3 target = Tf().Position();
  // The first place on ground in the room beats -1. If there is none, the target remains the
  // shade's own position.
  float best = -1;
  for (float angle : {0.f, 35.f, -35.f, 70.f, -70.f, 110.f, -110.f}) {
    const auto ground =
        Nav::Nearest(Tf().Position() + Quat::Euler(0, angle, 0) * away * _fleeStep, Reach, NavAreas::All);
    if (!ground || !_rite->InRoom(*ground) || Distance(*ground, hero) <= best) continue;
    best = Distance(*ground, hero);
    target = *ground;
  }
  return target;
}

void DungeonShade::Catch() {
  // The rite is tested first, so a blow before Bind doesn't mark the shade as caught. After that,
  // exchange lets only the first catch through.
  if (!_rite || std::exchange(_isCaught, true)) return;
  _agent->SetEnabled(false);
  for (const auto& collider : Object().FindAllBelow<Collider>()) collider->SetEnabled(false);
  SoundManager::PlaySfx(Tf().Position(), _caughtSfx);
  GoHome().Detach();
}

Task<> DungeonShade::GoHome() {
  constexpr float Height = 2.5f;
  constexpr double LeapSeconds = 1.1, FadeSeconds = 0.3;
  co_await Tweens::Jump(Tf(), _rite->HomePoint(), Height, 1, LeapSeconds).Ease(Ease::InOutSine).Done(this);
  if (_rite) _rite->ShadeHome(_index);
  co_await Tweens::Scale(Tf(), {}, FadeSeconds).Done(this);
  Object().SetActive(false);
}

void DungeonShade::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("agent", _agent, Fill::Self);
  f("fleeRadius", _fleeRadius);
  f("touchRadius", _touchRadius);
  f("fleeSpeed", _fleeSpeed);
  f("wanderSpeed", _wanderSpeed);
  f("fleeStep", _fleeStep);
  f("caughtSfx", _caughtSfx);
}
