// The whole game, from the place where a new hero wakes, played by lines of its console.
#pragma once
#include "benches/game/whole_game.hpp"
#include "engine/assets/assets.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/services/facade.hpp"

inline Task<std::string> Begin(std::string_view line) {
  return DebugConsole::Create().Processor.ExecuteCommand(line, true).ReturnValues.at(0).ReturnValue.Later;
}

inline void Do(std::initializer_list<std::string> lines) {
  for (auto& line : lines) WholeGame::StepUntil([task = Begin(line)] { return !task || task.Done(); });
}

struct PlayedGame : WholeGame {
  PlayedGame() : WholeGame("content", ProjectContext::Start::AtOnce) {
    Assets::LoadScene("Start", SceneMode::Alone);
    StepUntil([] { return bool(Facade::Player); });
    RemoteCommands::Create();
    Do({"settle"});
  }
};
