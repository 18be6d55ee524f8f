// Runs all command lines, whether they are typed in the console, nested in other lines or sent by another program.
#pragma once
#include "game/devtools/console/command_line_history.hpp"
#include "game/devtools/console/commands/commands_registry.hpp"
#include "game/devtools/console/log/engine_logger.hpp"
#include "game/devtools/console/preprocessors.hpp"

class DebugConsoleProcessor : public Entity {
 public:
  explicit DebugConsoleProcessor(const Entity* whole = nullptr);  // registers "help" and "list"

  Callback<void(std::string_view)> Router;  // if set, each line is passed to it instead of being run
  bool ShowLogs = true;

  InstancesTargetRegistry InstanceTargets;
  DefinesRegistry Defines;
  CommandLineHistory CommandsHistory;
  EngineLogger Logger{ConsoleLogType::Output}, InputLogger{ConsoleLogType::Input};
  CommandsRegistry Commands{*this};
  CommandInputPreprocessors Preprocessors{*this};

  // Defines an abbreviation: after `console.define rich hero.gold 5000`, `#rich` stands for that text in all lines.
  void Define(std::string name, std::string text);
  std::vector<std::string> ListDefines() const;

  // Never throws, and doesn't wait for routines. A silent line isn't added to the history, and the console logs neither
  // its result nor why it was refused.
  ExecutionResult ExecuteCommand(std::string_view commandLine, bool silent = false);

  // Silences both loggers until the returned object is destroyed: `auto quiet = processor.Silence();`. Silence(false)
  // lets them write even inside an outer silence.
  auto Silence(bool silent = true) {
    InputLogger.SilenceStack.push_back(silent);
    Logger.SilenceStack.push_back(silent);
    return Finally{[this] {
      InputLogger.SilenceStack.pop_back();
      Logger.SilenceStack.pop_back();
    }};
  }

 private:
  ExecutionResult ExecuteCommandInternal(std::string_view commandLine);
  Task<> LogWhenDone(Task<std::string> routine);
  void PrintHelpCommand();
  void ListCommandsCommand();
};
