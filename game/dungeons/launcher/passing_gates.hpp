// The moment between opening a dungeon's gates and being somewhere else.
#pragma once
#include "engine/core/task.hpp"

namespace PassingGates {
constexpr double Seconds = 2;

// False if the run ended meanwhile, as by the hero's death: then the gates lead nowhere any more.
Task<bool> PassDuringRun();
}  // namespace PassingGates
