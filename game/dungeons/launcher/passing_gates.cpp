/*
 * Waits a fixed time, then for a living hero, and reports whether the same run is still active.
 */
#include "game/dungeons/launcher/passing_gates.hpp"

#include "game/combat/health/health.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

Task<bool> PassingGates::PassDuringRun() {
  const double run = DungeonHooks::RunStartTime;
  // A new run has another start time, so it doesn't pass for the old one.
  const auto isOver = [run] { return !DungeonHooks::IsRunActive() || DungeonHooks::RunStartTime != run; };
  co_await Wait::Seconds(Seconds);
  co_await Wait::Until({}, [&] { return isOver() || (Facade::Player && Facade::Player->Health()->IsAlive()); });
  co_return !isOver();
}
