// Turns a line into the running of a command. Typed lines, nested ones and those of command files all come here.
#pragma once
#include "game/devtools/console/command_line_history.hpp"
#include "game/devtools/console/commands/commands_registry.hpp"
#include "game/devtools/console/log/engine_logger.hpp"
#include "game/devtools/console/preprocessors.hpp"

class DebugConsoleProcessor : public Entity {
 public:
  explicit DebugConsoleProcessor(const Entity* whole = nullptr);  // it knows "help" and "list"

  Callback<void(std::string_view)> Router;  // if there is one, lines go there instead of being run
  bool ShowLogs = true;

  InstancesTargetRegistry InstanceTargets;
  DefinesRegistry Defines;
  CommandLineHistory CommandsHistory;
  EngineLogger Logger{ConsoleLogType::Output}, InputLogger{ConsoleLogType::Input};
  CommandsRegistry Commands{*this};
  CommandInputPreprocessors Preprocessors{*this};

  // What a developer types often gets a short name: `console.define rich hero.gold 5000`, and from then on `#rich`.
  void Define(std::string name, std::string text);
  std::vector<std::string> ListDefines() const;

  // Never throws, and waits for nothing. A silent line leaves no trace in history and log, also when it fails.
  ExecutionResult ExecuteCommand(std::string_view commandLine, bool silent = false);

  // Whether both loggers write, until what it returns goes: `auto quiet = processor.Silence();`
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
