// A part of the trial at the end of a stage.
#pragma once

class IDungeonEndTrial {
 public:
  virtual ~IDungeonEndTrial() = default;
  virtual void StartSolved() = 0;  // called if the hero has passed the trial before
};
