// The moment between opening a dungeon's gates and being somewhere else.
#pragma once
#include "engine/core/task.hpp"

namespace PassingGates {
constexpr double Seconds = 2;

// Who dies there passes when he is revived. False if the run ends first: then the gates lead nowhere any more.
Task<bool> PassDuringRun();
}  // namespace PassingGates
