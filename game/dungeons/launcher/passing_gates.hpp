// The moment between opening a dungeon's gates and leaving the stage.
#pragma once
#include "engine/core/task.hpp"

namespace PassingGates {
constexpr double Seconds = 2;

// Waits until the hero has passed; if he dies meanwhile, until he is revived. Returns false if the run ends first: then
// the gates lead nowhere any more.
Task<bool> PassDuringRun();
}  // namespace PassingGates
