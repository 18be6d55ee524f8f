// A command that opens the window of a dungeon, without a walk to its door.
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/dungeons/overview/window_dungeon.hpp"

static Task<> OpenDungeonWindow(std::string dungeon) {
  // Compares whole asset names, letter case included, so "Crypt" stands for "Dungeon-Crypt". The
  // check comes before the window is created, so a wrong name throws without leaving an empty
  // window behind.
  const auto wanted =
      std::ranges::find(Facade::Dungeons, "Dungeon-" + dungeon, [](auto& one) { return one->AssetName(); });
  if (wanted == Facade::Dungeons.end()) throw std::invalid_argument("no dungeon '" + dungeon + "'");
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Dungeon>);
  // The window gets its dungeon before it opens, so keep this order.
  window->Initialize(*wanted);
  window->Open();
}

DEBUG_COMMAND(&OpenDungeonWindow, {.Name = "dungeon.window",
                                   .Description = "Open the window of a <dungeon>, as its door does",
                                   .Options = {{"dungeon", "Crypt"}}});
