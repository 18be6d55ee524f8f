// Tells the player that the story ends here for now. From then on, quests that the developers haven't finished yet are
// marked as in development.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class Window_GameEndedHereFowNow : public KorvaneWindow {
 public:
  void OnCreated() override;
};
