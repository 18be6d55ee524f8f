// The base of all commands: a name, options, help, and the way from the rest of a line to a result.
#pragma once
#include <string>
#include <vector>

#include "game/devtools/console/commands/option_set.hpp"
#include "game/devtools/members/execution_result.hpp"

class DebugConsoleProcessor;

class ADebugCommand {
 public:
  // "help|h|?" is added to the options, unless there is one of that name.
  ADebugCommand(std::string name, std::string description, std::vector<CommandOption> options);
  virtual ~ADebugCommand() = default;

  const std::string Name, Description;
  DebugConsoleProcessor* Context = nullptr;  // set by the registry, which it owns

  const std::vector<CommandOption>& Options() const { return _options; }
  std::vector<std::string> ValuesOf(const CommandOption& option) const;  // that its hint offers now
  std::string OptionsHint() const;                                       // "count= [verbose] [help|h|?]"
  std::string GetHelp() const;
  virtual bool IsSuggested() const { return true; }

  ExecutionResult Execute(std::string_view arguments);  // logs what goes wrong, and gives the empty result then

 protected:
  using Values = std::span<const std::optional<std::string>>;  // by the options' places
  virtual ExecutionResult OnParsed(Values values) = 0;

 private:
  std::vector<CommandOption> _options;
  bool _addedHelp = false;
};
