/*
 * Takes a command line from its raw text to its logged result. ExecuteCommand records the line,
 * handles silence and turns exceptions into log entries; ExecuteCommandInternal expands the line,
 * finds the command by its first word and runs it with the rest. Results that are ready are logged
 * at once, and those of routines when they finish. The remaining methods are themselves commands,
 * for defines, help and the command list.
 */
#include "game/devtools/console/debug_console_processor.hpp"

#include "game/devtools/console/commands/member_command.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/members/command_line_text.hpp"

// The options must match the parameters of Define in number and order, or building the command
// throws. `text` has an empty default so that it can be left out, which removes the define.
DEBUG_COMMAND(&DebugConsoleProcessor::Define,
              {.Prefix = "console",
               .Description = "Let '#' and a <name> stand for a <text> in all lines; without one it ends",
               .Options = {{"name"}, {.Name = "text", .Default = "", .TakesTheRest = true}}});
DEBUG_COMMAND(&DebugConsoleProcessor::ListDefines, {.Prefix = "console", .Description = "Print what stands for what"});

DebugConsoleProcessor::DebugConsoleProcessor(const Entity* whole) : Entity(whole) {
  // Lets commands declared on this class, such as console.define, find the processor: it isn't a
  // component, so their targets are looked up in this registry.
  InstanceTargets.Register(this);
  auto add = [&](auto method, std::string name, std::string description) {
    Commands.RegisterCommand(
        DescribeMember("", method),
        {.Name = name, .Description = description, .DisplayOptions = CommandDisplayOptions::Console}, this);
  };
  // These two are bound to this very processor, so they offer no option for targets.
  add(&DebugConsoleProcessor::PrintHelpCommand, "help", "Print help");
  add(&DebugConsoleProcessor::ListCommandsCommand, "list", "Print all command names with descriptions");
}

ExecutionResult DebugConsoleProcessor::ExecuteCommand(std::string_view commandLine, bool silent) {
  // Has to live until the end of the function, so that it also covers the results and the errors
  // logged below.
  const auto silence = Silence(silent);
  // Records the line as typed, before defines are expanded, so "#rich" comes back from the history
  // as "#rich".
  if (!silent) CommandsHistory.Record(std::string(commandLine));
  InputLogger.LogInfo(commandLine);
  try {
    if (!Router) return ExecuteCommandInternal(commandLine);
    Router(commandLine);
  } catch (const std::exception& error) { Logger.LogException(error); }
  return {};
}

ExecutionResult DebugConsoleProcessor::ExecuteCommandInternal(std::string_view commandLine) {
  // `name` is a view into this string, so the string must outlive it.
  const std::string line = Preprocessors.Preprocess(commandLine);
  const std::string_view name = CommandLineText::ExtractCommandName(line);
  ADebugCommand* command = Commands.Find(name);
  if (!command) {
    Logger.LogError(fmt::format(R"(There is no command with name "{}". Enter "help" to see command usage.)", name));
    return {};
  }
  // Cuts the name off by its length, which relies on the line starting with it: "console.define
  // rich x" loses 14 characters and leaves " rich x".
  auto result = command->Execute(std::string_view(line).substr(name.size()));
  // Silence only affects the logging; the caller still gets the values.
  if (Logger.IsSilenced() || !result.GivesValues) return result;
  for (auto& [target, value] : result.ReturnValues) {
    if (value.Later)
      LogWhenDone(value.Later).Detach();
    else
      Logger.LogInfo(value.Text, target.Get());
  }
  return result;
}

// Logs a failure only as a warning: the bridge for automated play awaits the same routine, and there a command may
// fail.
Task<> DebugConsoleProcessor::LogWhenDone(Task<std::string> routine) {
  // The routine is a parameter by value, so the coroutine keeps it after the caller has returned.
  // As the task is detached, an exception has to be handled here.
  try {
    if (const std::string text = co_await routine; !text.empty()) Logger.LogInfo(text);
  } catch (const std::exception& error) { Logger.LogWarning(error.what()); }
}

void DebugConsoleProcessor::Define(std::string name, std::string text) {
  if (text.empty())
    Defines.Remove(name);
  else
    Defines[name] = std::move(text);
}

std::vector<std::string> DebugConsoleProcessor::ListDefines() const {
  std::vector<std::string> lines;
  for (auto& [name, text] : Defines) lines.push_back(fmt::format("#{}: {}", name, text));
  return lines;
}

void DebugConsoleProcessor::PrintHelpCommand() {
  // The keys described here are handled in DebugConsole, so a change there has to be repeated in
  // this text.
  Logger.LogInfo(R"(To call command               - enter command name and parameters
for example: "command_name -param_name_1 -param_name_2"
To see all commands              - enter command "list"
To see concrete command help     - enter command name with parameter "-help"
---------------------------------
To force show suggestions       - press "Ctrl + ."
To switch suggestions context   - press "Ctrl + ~"
    available contexts: commands, history
To select suggestions           - use ArrowUp and ArrowDown
To choose suggestion            - press Tab or Enter
To choose first suggestion      - press Tab when no selected suggestions
To search history               - use ArrowUp and ArrowDown when suggestions not shown
---------------------------------
Enter "list" to print all registered commands
)");
}

void DebugConsoleProcessor::ListCommandsCommand() {
  auto commands = Commands.Commands();
  std::ranges::sort(commands, {}, [](auto* command) { return CommandLineText::Lower(command->Name); });
  size_t longest = 0;
  for (auto* command : commands) longest = std::max(longest, command->Name.size());
  std::string text = "Available commands:\n";
  // Pads names to the longest plus five: if that is 14, the column is 19 wide and "help" is
  // followed by 15 spaces.
  for (auto* command : commands)
    text += fmt::format("  - {:-<{}}{}\n", command->Name, longest + 5, command->Description);
  Logger.LogInfo(text);
}
