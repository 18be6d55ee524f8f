// Static routines that run whenever the game starts, in tests also several times in one process.
#pragma once
#include <cstdint>
#include <source_location>

enum class StartUpMoment : uint8_t {
  ResetStatics,      // forget what an earlier start left in static variables, and who listened to them
  Services,          // what others ask for is made, and content can be loaded
  BeforeFirstScene,  // rooms join in: they listen to the services and to one another
  AfterFirstScene,   // its objects are awake, its first frame hasn't begun
};

class StartUp {
 public:
  StartUp(StartUpMoment moment, void (*routine)(), std::source_location where = std::source_location::current());

  // For whoever starts the game. What one routine throws is logged and the next one runs. Within a moment no routine
  // may need another: their order is that of file names and lines, and in tests the opposite one.
  static void Run(StartUpMoment moment);
  static inline bool RunsBackwards = false;
};

// In a .cpp: `START_UP(ResetStatics, &Facade::Clear);`
#define START_UP(moment, ...) START_UP_NAMED(__COUNTER__, moment, __VA_ARGS__)
#define START_UP_NAMED(number, moment, ...) START_UP_AS(number, moment, __VA_ARGS__)
#define START_UP_AS(number, moment, ...) static const StartUp startUp##number(StartUpMoment::moment, __VA_ARGS__)
