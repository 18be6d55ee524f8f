/*
 * Keeps one component in the lasting scene that drives the run's work in each frame. Hit feedback
 * ticks even outside a run. The timer, the enemy guard, the objectives and finally RunFrame follow
 * in this order, and only while a run is active.
 */
#include "game/dungeons/run/dungeon_run_runner.hpp"

#include "engine/core/start_up.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_objectives.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/enemies/dungeon_enemy_guard.hpp"
#include "game/dungeons/traps/rules/dungeon_hit_feedback.hpp"

static Ref<DungeonRunRunner> runner;

START_UP(ResetStatics, [] {
  runner = nullptr;
  DungeonRunRunner::RunFrame.Clear();
});

Transform& DungeonRunRunner::Ensure() {
  if (!runner) runner = &Scenes::Lasting().Create("DungeonRunRunner").Add<DungeonRunRunner>();
  return runner->Tf();
}

void DungeonRunRunner::OnFrame() {
  DungeonHitFeedback::Tick();
  if (!DungeonHooks::IsRunActive()) return;
  TellTime();
  DungeonEnemyGuard::Tick(Time::Delta());
  if (DungeonServices::Objectives) DungeonServices::Objectives->Drain();
  RunFrame.RaiseGuarded();
}

void DungeonRunRunner::TellTime() {
  if (Time::Now() < _nextTimer) return;
  // Counted from this frame, not from the time that was due, so events are at least a second
  // apart, and those missed in a long frame aren't made up for.
  _nextTimer = Time::Now() + TimerInterval;
  DungeonRunEvents::Bus().Raise(StageTimer{.Time = Time::Now(), .ElapsedSeconds = DungeonHooks::RunElapsedSeconds()});
}
