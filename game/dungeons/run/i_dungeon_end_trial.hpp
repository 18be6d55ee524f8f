// A part of the trial at the end of a dungeon.
#pragma once

class IDungeonEndTrial {
 public:
  virtual ~IDungeonEndTrial() = default;
  virtual void StartSolved() = 0;  // the hero has passed it before
};
