// One run of the game: start-up routines, content, the first scene, frames, and an orderly end.
#pragma once
#include <string>

#include "engine/app/command_line.hpp"
#include "engine/core/function_ref.hpp"

// Runs the game until the time in `options` is over, the game quits, or `goesOn`, which is called before each frame,
// returns false. Throws std::runtime_error if the first scene can't be loaded. A process may run several games in turn.
void RunGame(const CommandLine& options, const std::string& firstScene, FunctionRef<bool()> goesOn = {});

// The beginning of a run, before any scene is loaded, and its end: for callers that step the frames themselves.
void BeginRun(const std::filesystem::path& content);
void EndRun();
