#include "engine/particles/particle_systems.hpp"

#include "engine/core/frame_loop.hpp"
#include "engine/core/start_up.hpp"
#include "engine/particles/particle_system.hpp"

static std::vector<ParticleSystem*> running;

// Seeds the systems' random numbers: it must be the same with and without a window, which ids of entities aren't.
static uint64_t woken = 0;
START_UP(ResetStatics, [] { woken = 0; });

uint64_t ParticleSystems::Add(ParticleSystem& system) {
  running.push_back(&system);
  return ++woken;
}
void ParticleSystems::Remove(ParticleSystem& system) { std::erase(running, &system); }

// All systems move before the first event is raised, since handlers may do anything.
void ParticleSystems::StepAll() {
  struct Moved {
    Ref<ParticleSystem> System;
    float Seconds;
  };
  static std::vector<Moved> moved;
  moved.clear();
  for (ParticleSystem* system : running) {
    auto clock = system->Main.UnscaledTime ? Clock::Unscaled : Clock::Scaled;
    auto seconds = float(Time::Delta(clock) * system->Main.SimulationSpeed);
    if (!(seconds > 0) || (!system->IsEmitting() && system->Count() == 0)) continue;
    Guarded(system, [&] { system->Step(seconds); });
    if (!system->Hit.IsEmpty() || !system->Stepped.IsEmpty()) moved.push_back({system, seconds});
  }
  for (auto& [system, seconds] : moved)
    if (system) system->TellHits();
  for (auto& [system, seconds] : moved)
    if (system && system->Running() && system->Count() > 0) system->Stepped.RaiseGuarded(*system, seconds);
}

static const FrameSystem step{Phase::Cameras, 30, &ParticleSystems::StepAll};
