#include "game/arena/arena.hpp"

#include "engine/core/start_up.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

namespace {
bool ShowScoreOfFallenHero() {
  if (!Facade::Arena || !Facade::Arena->IsPlayerInside()) return false;
  WindowManager::OpenWindowAsync(WindowHandlers::ArenaScore).Detach();
  return true;
}
}  // namespace

START_UP(BeforeFirstScene, [] { HeroHooks::DefeatWindowReplaced.Add(&ShowScoreOfFallenHero); });
