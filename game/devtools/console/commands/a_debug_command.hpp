// The base class of all commands: a name, options, help, and the parsing of arguments.
#pragma once
#include <string>
#include <vector>

#include "game/devtools/console/commands/option_set.hpp"
#include "game/devtools/members/execution_result.hpp"

class DebugConsoleProcessor;

class ADebugCommand {
 public:
  // "help|h|?" is added to the options, unless one of them is called "help".
  ADebugCommand(std::string name, std::string description, std::vector<CommandOption> options);
  virtual ~ADebugCommand() = default;

  const std::string Name, Description;
  DebugConsoleProcessor* Context = nullptr;  // set when the command is registered

  const std::vector<CommandOption>& Options() const { return _options; }
  std::vector<std::string> ValuesOf(const CommandOption& option) const;  // the values that its hint suggests now
  std::string OptionsHint() const;                                       // "count= [verbose] [help|h|?]"
  std::string GetHelp() const;
  virtual bool IsSuggested() const { return true; }

  ExecutionResult Execute(std::string_view arguments);  // if it fails, logs the error and returns an empty result

 protected:
  using Values = std::span<const std::optional<std::string>>;  // in the order of the options
  virtual ExecutionResult OnParsed(Values values) = 0;

 private:
  std::vector<CommandOption> _options;
  bool _addedHelp = false;
};
