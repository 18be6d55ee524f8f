// The mode of the dungeons, as far as the menu and the ways out have to do with it.
#pragma once
#include "game/app/gameplay/game_mode_launcher.hpp"
#include "game/dungeons/logic/run/run_events.hpp"

// Both do nothing unless a run is on.
class DungeonModeLauncher : public IGameModeLauncher {
 public:
  virtual void Abandon() = 0;                    // ends the run where it stands; the story is the mode again
  virtual Task<> Exit(RunEndReason reason) = 0;  // ends it, and enters the story's world
};
