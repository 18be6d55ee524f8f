#include "game/ui/windows/hud/bars/boss_hp_overlay.hpp"

#include "engine/core/start_up.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/services/facade.hpp"

START_UP(BeforeFirstScene, [] {
  HeroHooks::HasBarElsewhere.Add([](const Health& health) {
    return Facade::BossHpOverlay && Facade::BossHpOverlay->CurrentHealth().Get() == &health;
  });
});
