#include <fmt/format.h>

#include "engine/app/game_run.hpp"
#include "engine/core/log.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/dungeons/logic/plan/day_plan_json.hpp"

static const Setting<std::string> FirstScene{"first-scene", "Start", "the scene with which the game begins"};

static void PrintHelp() {
  fmt::print("{}  {:<20} {}\n\nSettings:\n{}", CommandLine::HelpText(), "--dungeon-plan FILE",
             "plan a dungeon as the file says and print the plan", PlatformSettings::Help());
}

int main(int count, char** arguments) try {
  if (count == 3 && std::string_view(arguments[1]) == "--dungeon-plan") return RunDungeonPlan(arguments[2]);
  auto options = CommandLine::Parse(count, arguments);
  if (options.Help) return PrintHelp(), 0;
  if (!options.Headless || !options.Screenshot.empty())
    throw std::runtime_error("This build shows nothing yet: start it with --headless, without --screenshot.");
  if (!options.Log.empty()) Log::ToFile(options.Log);

  auto settings = PlatformSettings::Load(options.Content / "platform.json", count, arguments);
  if (!options.Data.empty()) settings.Set("data", options.Data.string());
  PlatformHost host(std::move(settings));
  RunGame(options, host.Settings[FirstScene]);
  host.Prefs.Save();
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
