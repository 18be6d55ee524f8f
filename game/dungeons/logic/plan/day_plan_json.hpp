// Day plans as text, to compare them with those of other machines and programs.
#pragma once
#include <filesystem>

// Reads the arguments of DayPlanBuilder::Build from a JSON file and writes the plan to standard output. Records are
// objects whose members are called as their fields; those that are absent or null keep the field's default.
// Enumerators are written by name, 64-bit numbers as text, and a placed block's metadata as its template GUID.
// Returns the exit status: with bad input 1, after a sentence on standard error.
int RunDungeonPlan(const std::filesystem::path& file);
