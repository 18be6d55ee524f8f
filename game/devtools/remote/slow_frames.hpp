// Work on the main thread for whoever plays through the console, while one of these lives. No player's frame takes that
// time, so it doesn't count as a part of one.
#pragma once

class DriversWork {
 public:
  DriversWork();
  ~DriversWork();
  DriversWork(const DriversWork&) = delete;

 private:
  double _start;
};
