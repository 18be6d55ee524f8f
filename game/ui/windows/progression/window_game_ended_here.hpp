// Tells the player that the story ends here for now. From then on unfinished quests are marked as such.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class Window_GameEndedHereFowNow : public KorvaneWindow {
 public:
  void OnCreated() override;
};
