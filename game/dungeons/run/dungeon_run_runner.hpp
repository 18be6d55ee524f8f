// Drives what a run does in every frame. It is made for the first run and stays until the game ends.
#pragma once
#include "engine/scene/scene_object.hpp"

class DungeonRunRunner : public Component {
 public:
  static constexpr double TimerInterval = 1;  // seconds between two StageTimer events

  static inline Event<> RunFrame;  // raised in each frame of a run, after the checks of enemies and objectives

  static Transform& Ensure();  // creates the runner if needed; effects that outlive a room are its children

  void OnFrame() override;

 private:
  void TellTime();
  double _nextTimer = 0;
};
