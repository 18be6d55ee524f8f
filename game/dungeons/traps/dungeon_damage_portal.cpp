#include "game/dungeons/traps/dungeon_damage_portal.hpp"

#include "engine/animation/animator.hpp"
#include "engine/data/checker.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(DungeonDamagePortal);

Task<> DungeonDamagePortal::Run(int animationIndex, Callback<void()> finished) {
  constexpr double OpeningSeconds = 0.5, AimingSeconds = 1, FiringSeconds = 3.5;
  SoundManager::PlaySfx(Tf().Position(), _portalOpen);
  co_await Wait::Seconds(OpeningSeconds, this);

  Object().SetActive(true);
  _particles->Play();
  _animator->Play(_animations[size_t(std::clamp(animationIndex, 0, int(_animations.size()) - 1))]);
  co_await Wait::Seconds(AimingSeconds, this);

  SoundManager::PlaySfx(Tf().Position(), _laserSfx);
  co_await Wait::Seconds(FiringSeconds, this);
  finished();
}

void DungeonDamagePortal::Describe(Fields& f) {
  f("animator", _animator, Fill::Child);
  f("particles", _particles, Fill::Child);
  f("animations", _animations);
  f("laserSfx", _laserSfx);
  f("portalOpen", _portalOpen);
}

void DungeonDamagePortal::Validate(Checker& check) const { check.Expect(!_animations.empty(), "has no attack"); }
