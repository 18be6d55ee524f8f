// Functions that run whenever the game starts, in tests even several times in one process.
#pragma once
#include <cstdint>
#include <source_location>

enum class StartUpMoment : uint8_t {
  ResetStatics,      // clear what an earlier start left in static variables, event handlers included
  Services,          // the services that are needed before the first scene are made; content can be loaded
  BeforeFirstScene,  // the game's features subscribe to these services and to one another
  AfterFirstScene,   // the first scene's objects are awake, but OnFirstFrame hasn't been called yet
};

class StartUp {
 public:
  StartUp(StartUpMoment moment, void (*routine)(), std::source_location where = std::source_location::current());

  // Runs the functions of this moment. What a function throws is logged, and the next one runs. Functions of the same
  // moment must not need one another: they run sorted by file name and line, and in tests in reverse.
  static void Run(StartUpMoment moment);
  static inline bool RunsBackwards = false;
};

// In a .cpp: `START_UP(ResetStatics, &Facade::Clear);`
#define START_UP(moment, ...) START_UP_NAMED(__COUNTER__, moment, __VA_ARGS__)
#define START_UP_NAMED(number, moment, ...) START_UP_AS(number, moment, __VA_ARGS__)
#define START_UP_AS(number, moment, ...) static const StartUp startUp##number(StartUpMoment::moment, __VA_ARGS__)
