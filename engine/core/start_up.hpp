// Static routines that run whenever the game starts, in tests also several times in one process.
#pragma once
#include <cstdint>
#include <source_location>

enum class StartUpMoment : uint8_t {
  ResetStatics,      // first: forget what an earlier start left in static variables
  BeforeFirstScene,  // services and catalogues
  AfterFirstScene,   // its objects are awake, its first frame hasn't begun
};

class StartUp {
 public:
  StartUp(StartUpMoment moment, void (*routine)(), std::source_location where = std::source_location::current());

  // For whoever starts the game. The order is that of file names and lines, however the program was linked; what one
  // routine throws is logged and the next one runs.
  static void Run(StartUpMoment moment);
};

// In a .cpp: `START_UP(ResetStatics, &Facade::Clear);`
#define START_UP(moment, ...) START_UP_NAMED(__COUNTER__, moment, __VA_ARGS__)
#define START_UP_NAMED(number, moment, ...) START_UP_AS(number, moment, __VA_ARGS__)
#define START_UP_AS(number, moment, ...) static const StartUp startUp##number(StartUpMoment::moment, __VA_ARGS__)
