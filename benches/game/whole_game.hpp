// The game with its services and a data folder of its own, for as long as a measurement lasts.
#pragma once
#include <malloc.h>

#include "engine/app/game_run.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/core/log.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/app/startup/project_context.hpp"
#include "tests/support/temp_folder.hpp"

// Adds what is in use in the allocator's arenas to what it mapped directly for large blocks. Freed
// memory that the allocator still keeps is not counted.
inline double MegabytesInUse() { return double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; }

struct WholeGame {
  // The order of these members matters: the host's settings need the folder's path and the context
  // needs the host. They are destroyed in reverse, after EndRun.
  TempFolder Data;
  PlatformHost Host{Settings(Data)};
  ProjectContext Context;

  WholeGame(const std::filesystem::path& content, ProjectContext::Start start) : Context(Host, start) {
    Log::SetLevel(LogLevel::Errors);
    BeginRun(content);
  }
  ~WholeGame() {
    EndRun();
    FrameLoop::SetRepeatable(true);
  }

  static PlatformSettings Settings(const TempFolder& data) {
    PlatformSettings settings;
    settings.Set("data", data.Path.string());
    settings.Set("time-servers", "device");
    return settings;
  }
  static void Play(int frames) {
    for (; frames > 0; --frames) FrameLoop::Step();
  }
  template <class F> static void StepUntil(F happened) {
    // The condition is checked before the first step, so nothing is played if it already holds.
    // After 3600 steps in vain it throws.
    for (int frames = 0; !happened(); FrameLoop::Step())
      if (++frames > 3600) throw std::runtime_error("the game is stuck");
  }
};
