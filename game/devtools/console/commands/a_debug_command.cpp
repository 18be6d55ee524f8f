/*
 * Turns a line of arguments into a call of OnParsed, and describes a command's options for help
 * and hints. Execute splits and parses the text, then warns about leftovers, prints the help or
 * runs the command. Context is used for logging and for asking other commands for values, so the
 * command must be registered before any of that.
 */
#include "game/devtools/console/commands/a_debug_command.hpp"

#include <fmt/ranges.h>

#include "game/devtools/console/debug_console_processor.hpp"
#include "game/devtools/members/command_line_text.hpp"

ADebugCommand::ADebugCommand(std::string name, std::string description, std::vector<CommandOption> options)
    : Name(std::move(name)), Description(std::move(description)), _options(std::move(options)) {
  // The added option goes last, which lets Execute find its value at the back. A command with a
  // "help" option of its own gets that value in OnParsed instead.
  _addedHelp = std::ranges::none_of(_options, [](auto& option) { return option.IsCalled("help"); });
  if (_addedHelp) _options.push_back({.Names = {"help", "h", "?"}, .Description = "see this command help"});
}

std::vector<std::string> ADebugCommand::ValuesOf(const CommandOption& option) const {
  if (!option.Hint) return {};
  // Static values come first, then those of each provider command, which is run anew on every
  // call. A provider without results is logged, and the others still count.
  auto values = option.Hint->StaticValues;
  for (auto& line : option.Hint->DynamicValueProviderCommands) {
    const auto results = Context->ExecuteCommand(line, true).ReturnValues;
    if (results.empty()) Context->Logger.LogException(std::runtime_error("no values came from: " + line));
    for (auto& result : results)
      if (auto& items = result.ReturnValue.Items) values.insert(values.end(), items->begin(), items->end());
  }
  return values;
}

std::string ADebugCommand::OptionsHint() const {
  std::vector<std::string> hints;
  for (auto& option : _options)
    hints.push_back(option.ValueType == OptionValueType::Required ? option.Prototype()
                                                                  : "[" + option.Prototype() + "]");
  return fmt::format("{}", fmt::join(hints, " "));
}

std::string ADebugCommand::GetHelp() const {
  std::string help = fmt::format("\n{:<15} {}\n{:<15} {}\nOptions:\n", "Name:", Name, "Description:", Description);
  for (auto& option : _options) {
    // With a hint, building the help also runs the option's provider commands.
    std::string value = option.Hint ? fmt::format("={}", fmt::join(ValuesOf(option), ", -")) : "=VALUE";
    if (option.ValueType == OptionValueType::Optional) value = "[" + value + "]";
    if (option.ValueType == OptionValueType::None) value.clear();
    help += fmt::format("    --{}{}    {}\n", fmt::join(option.Names, "|"), value, option.Description);
  }
  return help;
}

ExecutionResult ADebugCommand::Execute(std::string_view arguments) {
  EngineLogger& logger = Context->Logger;
  try {
    const auto parsed = ParseOptions(_options, CommandLineText::SplitCommandLine(arguments));
    // Leftover words come first: if there are any, neither the help nor the command runs.
    if (!parsed.Unplaced.empty())
      logger.LogWarning(
          fmt::format("there are no options with names:\n    {}\nmaybe you forgot to type -- before option?:\n",
                      fmt::join(parsed.Unplaced, "\n    ")));
    else if (_addedHelp && parsed.Values.back())
      logger.LogInfo(GetHelp());
    else
      return OnParsed(parsed.Values);
  } catch (const OptionException& error) {
    // Errors in the options end with a pointer to the help. The catch below also covers what
    // OnParsed throws, so a failing command is logged and gives an empty result.
    logger.LogError(fmt::format("{0}: {1}.\r\nTry `{0} --help' for more information.", Name, error.what()));
  } catch (const std::exception& error) { logger.LogException(error); }
  return {};
}
