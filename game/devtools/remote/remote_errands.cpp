// Commands for errands that need windows: travel by the map, trade, work at an anvil, and an ascension.
#include "engine/camera/screen.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
int64_t Gold() {
  return Facade::Storage->CurrentCharacterStorage().Wallet[CurrencyType::Gold].Amount.Value().ToWhole();
}

std::string InPixels(Vec2 point) { return fmt::format("({:.0f}, {:.0f})", point.X, point.Y); }

// Drags the map until the pin is well inside the screen, and returns its position in pixels.
Task<std::string> BringIntoView(std::string pin) {
  constexpr int MostDrags = 20;
  const Vec2 middle = Screen::Size() * 0.5f, reach = middle * 0.6f;
  Vec2 last;
  for (int drags = 0; drags < MostDrags; ++drags) {
    const Vec2 place = UiDriver().RectOf(pin).Center(), way = middle - place;
    if (std::abs(way.X) < reach.X && std::abs(way.Y) < reach.Y) {
      if (Length(place - std::exchange(last, place)) < 1) co_return InPixels(place);
      co_await RemoteCommands::Instance->DoAsync("wait 0.5");  // the map keeps moving after a drag
      continue;
    }
    const Vec2 step{std::clamp(way.X, -reach.X, reach.X), std::clamp(way.Y, -reach.Y, reach.Y)};
    co_await RemoteCommands::Instance->DoAsync("ui.drag " + InPixels(middle) + " " + InPixels(middle + step));
  }
  throw std::runtime_error(pin + " can't be brought into view");
}

// While one exists, `close-windows.auto` doesn't close any windows.
struct AtWindows {
  RemoteCommands& Player = *RemoteCommands::Instance;
  AtWindows() { Player.UsesWindows = true; }
  ~AtWindows() { Player.UsesWindows = false; }
};

Task<> IsShown(std::string path) {
  constexpr double SecondsToOpen = 10;
  if (!co_await AnsweredWithin(Wait::Until({}, [path] { return UiDriver().Has(path); }), SecondsToOpen))
    throw std::runtime_error(path + " didn't open");
}

// Opens a service such as "Blacksmith Sell". Ends when the object at the path is shown.
Task<> OpenAt(std::string service, std::string path) {
  RemoteCommands& player = *RemoteCommands::Instance;
  co_await player.DoAsync("close-windows");
  co_await player.DoAsync("use " + service);
  co_await IsShown(path);
  co_await player.DoAsync("wait 0.5");
}

Task<std::string> Journey(std::string circle) {
  const AtWindows here;
  RemoteCommands& player = here.Player;
  while (!UiDriver().Has("Map")) {  // repeated if the window of an offer opens instead
    co_await player.DoAsync("close-windows");
    co_await player.DoAsync("wait 1");
    co_await player.DoAsync("press dpad/down");
    co_await player.DoAsync("wait 1");
  }
  co_await Wait::Until({}, [] { return !UiDriver().Has("Map/loading"); });
  co_await player.DoAsync("ui.wheel (0.5, 0.5) -10");  // zooms out: the pin is near then, but too close to others
  co_await player.DoAsync("wait 1");
  const std::string region = co_await BringIntoView("Map/" + circle);
  co_await player.DoAsync("ui.wheel " + region + " 10");
  co_await player.DoAsync("wait 1");
  const std::string pin = co_await BringIntoView("Map/" + circle);
  co_await player.DoAsync("ui.click " + pin);
  co_await player.DoAsync("wait 0.5");
  co_await player.DoAsync("ui.click infoAction");
  co_return co_await player.SettleNowAsync();
}

// Sells equipment of up to this many stars, except what the hero wears, has locked or needs for an errand.
Task<std::string> SellSpares(std::string merchant, int stars) {
  constexpr int LastCellInSight = 20;
  const AtWindows here;
  RemoteCommands& player = here.Player;
  const int64_t before = Gold();
  co_await OpenAt(merchant + " Sell", "startSelect1");
  for (int rank = 1; rank <= stars; ++rank) co_await player.DoAsync(fmt::format("ui.click startSelect{}", rank));
  co_await player.DoAsync("wait 0.5");
  const auto isAccepted = [] { return UiDriver().Has("ShopSelling/sell"); };
  // A merchant takes only a limited number of things: leaves some out until he accepts the rest.
  for (int cell = LastCellInSight; cell > 0 && !isAccepted(); --cell) {
    co_await player.DoAsync(fmt::format("ui.click ShopSelling/items/cellTemplate[{}]", cell));
    co_await player.DoAsync("wait 0.2");
  }
  if (isAccepted()) co_await player.DoAsync("ui.click ShopSelling/sell");
  co_await player.DoAsync("wait 2");
  co_await player.DoAsync("close-windows");
  co_return fmt::format("earned {} gold", Gold() - before);
}

// Clicks the cell with this index. Returns false if the list shows no such cell.
Task<bool> ClickCell(std::string list, int index) {
  const std::string cell = fmt::format("{}/cellTemplate[{}]", list, index);
  if (!UiDriver().Has(cell)) co_return false;
  co_await RemoteCommands::Instance->DoAsync("ui.click " + cell);
  co_return true;
}

// Buys this many of the item that is selected in the shop. Returns false if it is too expensive.
Task<bool> BuyChosen(int count) {
  RemoteCommands& player = *RemoteCommands::Instance;
  const int64_t gold = Gold();
  co_await player.DoAsync("ui.click Shop/Purchase");
  co_await player.DoAsync("wait 0.5");
  if (UiDriver().Has("SelectItemsCount/confirm")) {
    for (int chosen = 1; chosen < count; ++chosen) co_await player.DoAsync("ui.click SelectItemsCount/plus");
    co_await player.DoAsync("ui.click SelectItemsCount/confirm");
  }
  co_await player.DoAsync("wait 1");
  co_return Gold() < gold;
}

// Buys the first four pieces of armour in the shop, which lists those with the most stars first. Skips those that the
// hero can't afford.
Task<std::string> BuyArmour(std::string merchant) {
  constexpr int MostPieces = 4;
  const AtWindows here;
  RemoteCommands& player = here.Player;
  const int64_t before = Gold();
  co_await OpenAt(merchant + " Buy", "Shop/all");
  const bool hasArmour = UiDriver().Has("Shop/armour");
  if (hasArmour) co_await player.DoAsync("ui.click Shop/armour");
  for (int piece = 0; hasArmour && piece < MostPieces; ++piece) {
    co_await player.DoAsync("wait 0.5");
    if (!co_await ClickCell("Shop/items", piece)) break;
    co_await player.DoAsync("wait 0.3");
    if (!UiDriver().Has("Shop/Purchase")) continue;
    if (co_await BuyChosen(1) || UiDriver().Has("SelectItemsCount/confirm")) co_await player.DoAsync("ui.key Escape");
  }
  co_await player.DoAsync("close-windows");
  co_return fmt::format("spent {} gold", before - Gold());
}

// Selects an item in the shop. Scrolls while it searches, since a long list only has cells for the items in sight.
Task<> ChooseAtStall(std::string thing) {
  constexpr int MostPages = 5;
  RemoteCommands& player = *RemoteCommands::Instance;
  for (int page = 0; page < MostPages; ++page) {
    for (int goods = 0; co_await ClickCell("Shop/items", goods); ++goods) {
      co_await player.DoAsync("wait 0.2");
      if (UiDriver().Read("Shop/itemName").contains(thing)) co_return;  // a part of the name is enough
    }
    co_await player.DoAsync("ui.wheel Shop/items -4");
    co_await player.DoAsync("wait 0.5");
  }
  throw std::runtime_error("there is none");
}

Task<std::string> Buy(std::string merchant, std::string thing, int count) {
  const AtWindows here;
  RemoteCommands& player = here.Player;
  const int64_t before = Gold();
  co_await OpenAt(merchant + " Buy", "Shop/all");
  co_await ChooseAtStall(thing);
  if (!co_await BuyChosen(count)) throw std::runtime_error("it is too dear");
  co_await player.DoAsync("close-windows");
  co_return fmt::format("spent {} gold", before - Gold());
}

// Repairs the first items of the list, which begins with those that the hero wears. Skips those that he can't afford.
Task<std::string> Repair(std::string smith) {
  constexpr int ThingsWorn = 6;
  const AtWindows here;
  RemoteCommands& player = here.Player;
  const int64_t before = Gold();
  co_await OpenAt(smith + " Repair equipment", "Repair/items");
  for (int thing = 0, skipped = 0; thing < ThingsWorn; ++thing) {
    const int64_t gold = Gold();
    if (!co_await ClickCell("Repair/items", skipped)) break;
    co_await player.DoAsync("wait 0.3");
    co_await player.DoAsync("ui.click Repair/purchase");
    co_await player.DoAsync("wait 0.5");
    if (Gold() == gold) ++skipped;
  }
  co_await player.DoAsync("close-windows");
  co_return fmt::format("spent {} gold", before - Gold());
}

// Forges the first drawing whose details contain this text, and for which the hero has all materials.
Task<std::string> Forge(std::string thing) {
  const AtWindows here;
  RemoteCommands& player = here.Player;
  co_await OpenAt("Anvil", "selectedSchemaPresenter");
  for (int drawing = 0;; ++drawing) {
    const bool isChoosing = UiDriver().Has("selectSchemaOverlay/choices");
    if (!isChoosing) co_await player.DoAsync("ui.click selectedSchemaPresenter");
    if (!isChoosing) co_await player.DoAsync("wait 0.5");
    co_await player.DoAsync(fmt::format("ui.click selectSchemaOverlay/choices/cellTemplate[{}]", drawing));
    co_await player.DoAsync("wait 0.2");
    if (!UiDriver().Read("selectSchemaOverlay").contains(thing)) continue;
    co_await player.DoAsync("ui.click selectSchemaOverlay/Select");
    co_await player.DoAsync("wait 0.5");
    co_await player.DoAsync("ui.click beginCraftingButton");
    co_await player.DoAsync("wait 0.5");
    if (!UiDriver().Has("beginCraftingButton")) break;
  }
  const std::string work = co_await player.DoAsync("craft.finish");
  co_await IsShown("ReceivedItem");
  co_await player.DoAsync("close-windows");
  co_await player.DoAsync("wait 4");  // until he has left the anvil
  co_return "forged, " + work;
}

// Tries again if the window of an offer opens in between. If the hero can't pay, throws and leaves the ascension's
// window open.
Task<std::string> Ascend() {
  constexpr int MostTries = 3;
  const AtWindows here;
  RemoteCommands& player = here.Player;
  std::string why;
  for (int tries = 0; tries < MostTries; ++tries) {
    try {
      co_await player.DoAsync("close-windows");
      co_await player.DoAsync("wait 1");
      co_await player.DoAsync("ui.click hero/ascend");
      co_await IsShown("Ascending/ascend");
      co_await player.DoAsync("wait 1");
      co_await player.DoAsync("ui.click Ascending/ascend");
      co_await IsShown("AscensionConfirmation/ok");
      co_await player.DoAsync("wait 1");
      co_await player.DoAsync("ui.click AscensionConfirmation/ok");
      co_return "ascended";
    } catch (const std::exception& error) { why = error.what(); }
  }
  throw std::runtime_error("he couldn't ascend: " + why);
}

DEBUG_COMMAND(&Ascend, {.Name = "ascend", .Description = "Pay for the next ten levels, at his level cap"});
DEBUG_COMMAND(&Journey, {.Description = "Travel by the map to a <circle> that he has woken: Circle-Plane",
                         .Options = {{"circle"}}});
DEBUG_COMMAND(&Buy, {.Description = "Buy a <thing> from a <merchant>, as often as <count> says",
                     .Options = {{"merchant"}, {"thing"}, {"count", "1"}}});
DEBUG_COMMAND(&BuyArmour, {.Description = "Buy from a <merchant> what armour he has and the hero can pay",
                           .Options = {{"merchant"}}});
DEBUG_COMMAND(&Forge, {.Description = "Make a <thing> at the anvil, or the first for which he has all that it wants",
                       .Options = {{.Name = "thing", .Default = "", .TakesTheRest = true}}});
DEBUG_COMMAND(&Repair, {.Name = "repair-worn",
                        .Description = "Have a <smith> mend what he wears, as far as he can pay",
                        .Options = {{"smith"}}});
DEBUG_COMMAND(&SellSpares, {.Description = "Sell a <merchant> all of <stars> and fewer that he doesn't wear",
                            .Options = {{"merchant"}, {"stars", "1"}}});
}  // namespace
