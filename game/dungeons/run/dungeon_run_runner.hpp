// Drives what a run does in every frame. It is made for the first run and stays until the game ends.
#pragma once
#include "engine/scene/scene_object.hpp"

class DungeonRunRunner : public Component {
 public:
  static constexpr double TimerInterval = 1;  // between two events that tell how long the run has lasted

  static inline Event<> RunFrame;  // in each frame of a run, once enemies and objectives had their turn

  static Transform& Ensure();  // effects that outlive a room hang below it

  void OnFrame() override;

 private:
  void TellTime();
  double _nextTimer = 0;
};
