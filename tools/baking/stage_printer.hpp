// Shows in the terminal how a stage is laid out, or why it can't be.
#pragma once
#include <string>
#include <vector>

namespace StagePrinter {
int Print(const std::vector<std::string>& words);  // content, settings, seed, floor, stage; returns the exit status
}
