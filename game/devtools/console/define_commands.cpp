// What a developer types often gets a short name: `console.define rich hero.gold 5000`, and from then on `#rich`.
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/debug_command.hpp"

namespace {
DefinesRegistry& Defines() { return DebugConsole::Instance->Processor.Defines; }

void Define(std::string name, std::string text) {
  if (text.empty())
    Defines().Remove(name);
  else
    Defines()[name] = text;
}

std::vector<std::string> ListDefines() {
  std::vector<std::string> lines;
  for (auto& [name, text] : Defines()) lines.push_back(fmt::format("#{}: {}", name, text));
  return lines;
}
}  // namespace

DEBUG_COMMAND(&Define, {.Prefix = "console",
                        .Description = "Let '#' and a <name> stand for a <text> in all lines; without one it ends",
                        .Options = {{"name"}, {.Name = "text", .Default = "", .TakesTheRest = true}}});
DEBUG_COMMAND(&ListDefines, {.Prefix = "console", .Description = "Print what stands for what"});
