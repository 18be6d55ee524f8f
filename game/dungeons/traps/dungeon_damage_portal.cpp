#include "game/dungeons/traps/dungeon_damage_portal.hpp"

#include "engine/animation/animator.hpp"
#include "engine/data/checker.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/scene.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/devtools/debug_command.hpp"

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

[[maybe_unused]] static void FirePortal(int attack) {
  for (auto portal : Scenes::FindAll<DungeonDamagePortal>(true)) portal->Activate(attack, {});
}
DEBUG_COMMAND(&FirePortal, {.Name = "dungeon.fire-portals",
                            .Description = "All portals that deal damage play an <attack>, from 0",
                            .Options = {{"attack", "0"}}});
