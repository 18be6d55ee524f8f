// While a DriversWork exists, the main thread works for automated play. That time isn't counted as a part of the frame,
// since it doesn't exist in a player's game.
#pragma once

class DriversWork {
 public:
  DriversWork();
  ~DriversWork();
  DriversWork(const DriversWork&) = delete;

 private:
  double _start;
};
