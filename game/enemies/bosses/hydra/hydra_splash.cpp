#include "game/enemies/bosses/hydra/hydra_splash.hpp"

#include "engine/physics/physics.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/enemies/controller/tools/attack_marks.hpp"

namespace {
constexpr float LooksFromAbove = 5, LooksDown = 10;
constexpr double SplashSeconds = 3;

std::optional<CastHit> Under(Vec3 place, std::string_view layer, Triggers triggers) {
  return Physics::Ray(place + Vec3::Up * LooksFromAbove, -Vec3::Up, LooksDown, Layers::Mask({layer}), triggers);
}
}  // namespace

void HydraSplash::At(Vec3 place) const {
  if (WaterSplash)
    if (const auto surface = Under(place, "Water", Triggers::Include))
      AttackMarks::Show(WaterSplash, surface->Point, SplashSeconds);
  AttackMarks::Show(StoneExplosion, place, SplashSeconds);
  SoundManager::PlaySfx(place, Sfx);
}

void HydraSplash::Describe(Fields& f) {
  f("waterSplash", WaterSplash);
  f("stoneExplosion", StoneExplosion);
  f("waterSplashSfx", Sfx);
}

Vec3 HydraGround(Vec3 place) {
  const auto ground = Under(place, "Default", Triggers::Ignore);
  return ground ? ground->Point : place;
}
