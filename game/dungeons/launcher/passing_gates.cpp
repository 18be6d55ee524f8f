#include "game/dungeons/launcher/passing_gates.hpp"

#include "game/dungeons/hooks/dungeon_hooks.hpp"

Task<bool> PassingGates::PassDuringRun() {
  const double run = DungeonHooks::RunStartTime;
  co_await Wait::Seconds(Seconds);
  co_return DungeonHooks::IsRunActive() && DungeonHooks::RunStartTime == run;
}
