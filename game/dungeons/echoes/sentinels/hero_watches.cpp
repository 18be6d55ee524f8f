/*
 * Tests whether a living hero faces a statue within range, and casts a ray for walls only if he
 * does.
 */
#include "game/dungeons/echoes/sentinels/hero_watches.hpp"

#include "engine/physics/physics.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_gaze_rules.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

bool HeroWatches(Vec3 statue, float range) {
  constexpr Vec3 Eyes{0, 1.5f, 0};
  constexpr float StatueRadius = 0.8f;  // so that the statue's own colliders don't hide it
  const auto hero = Facade::Player;
  if (!hero || !hero->Health()->IsAlive()) return false;
  if (!EchoesGazeRules::InView(hero->Tf().Position(), hero->Tf().Forward(), statue, range)) return false;

  const Vec3 way = statue - hero->Tf().Position();
  // For a statue 5 m away the ray ends after 4.2 m. Within 0.8 m no ray is cast, and the statue
  // counts as seen.
  const float length = Length(way) - StatueRadius;
  return length <= 0 || !Physics::Ray(hero->Tf().Position() + Eyes, Normalized(way), length, Layers::Mask({"Default"}),
                                      Triggers::Ignore);
}
