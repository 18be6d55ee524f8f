// Commands that print and set the state of the hero's items, and that play the minigame at the forge.
#include "engine/ui/ui_rect.hpp"
#include "game/animation/character_animator.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/crafting/window_crafting.hpp"
#include "game/ui/windows/items/crafting/window_crafting_bar.hpp"
#include "game/ui/windows/items/enhance/window_enhance_item.hpp"
#include "game/world/statues/statue_gates_locks.hpp"

namespace {
// Changes and prints the hero's items directly in his equipment and storage, and plays the forge
// through its open window. Finding::Item turns a typed name into an item's definition, and
// NewestOwned goes on from there to a piece that the hero owns. StrikeAtForge times a single blow
// by foreseeing the cursor, and ForgeToTheEnd repeats it until the progress is full. Commands that
// lack what they need, such as an owned item or a running forge, throw with a message instead of
// doing nothing. WearGear itself clamps the fraction to 0 to 1 and passes over empty slots and
// items without durability.
void WearGear(float fraction) {
  for (auto* slot : RemoteHero::RequireHero().Equipment().HeroSlots())
    if (slot->Item() && slot->Item()->Durability()) *slot->Item()->Durability() = Clamp01(fraction);
}

// Takes the last of the matching items as the newest, so it relies on the inventory's order. It
// throws if there is none, so callers can use the result without a check.
Ptr<IInventoryItem> NewestOwned(const std::string& name) {
  const Inventory& inventory = Facade::Storage->CurrentCharacterStorage().Inventory;
  const auto owned = InventoryExtensions::GetItemsFor(inventory, &Finding::Item(name));
  if (owned.empty()) throw std::invalid_argument("the hero has no " + name);
  return StoreItemAsInventoryItem::GetOrCreate(owned.back());
}

// Gives an item with a fixed key. The effects of seals on an item depend on its key, and a new key would depend on the
// random seed and on all items that were created before.
void GivePlain(std::string name, Guid key) {
  const auto record = Make<InventoryItemEquipment>(key.ToString());
  // Set before the record is added, so that the inventory never holds one that doesn't say which
  // item it is.
  record->DataGuid = Finding::Item(name).Guid();
  Facade::Storage->CurrentCharacterStorage().Inventory.Equipment.Add(record);
}

Task<> OpenEnhancement(std::string name) {
  // Looked up before the window opens, so that a missing item throws without leaving an empty
  // window behind.
  const auto item = NewestOwned(name);
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_EnhanceItem>);
  window->Initialize(item);
}

std::string DescribeOwned(std::string name) {
  const auto item = NewestOwned(name);
  // Without modifiers, only a count is printed, and an item that keeps no count stands for 1. The
  // code below reads durability, level, corruption and style unchecked, so it relies on items with
  // modifiers having them all.
  if (!item->Modifiers()) return fmt::format("count {}", item->Count() ? item->Count()->Value() : 1);

  std::string modifiers;
  for (auto modifier : item->ModifiersData()) modifiers += " " + modifier->AssetName();
  return fmt::format("durability {:.2f}, level {}, corruption {:.2f}, {}:{}", item->Durability()->Value(),
                     item->Level()->Value(), item->Corruption()->Value(), item->ItemStyle()->AssetName(), modifiers);
}

// Without a number it changes nothing and just prints. It works on the record that the item's
// definition leads to, so it doesn't ask whether the hero owns the tool.
int ToolCharges(std::string name, std::optional<float> charges) {
  const auto* tool = As<IChargeableToolData>(&Finding::Item(name));
  if (!tool) throw std::invalid_argument(name + " has no charges");
  ChargeableTool& record = tool->ChargeableTool();
  if (charges) {
    // Whole charges and the progress towards the next are kept apart: 2.9 becomes 2 charges and
    // about 0.9 accumulated, and the command then prints 2.
    record.Charges = int(*charges);
    record.AccumulatedCharge = *charges - std::floor(*charges);
  }
  return record.Charges.Value();
}

enum class Blow { hit, miss };  // in lower case, as typed in the console

// Whether a blow at x would surely be the wanted one: a hit (well inside a zone that wasn't struck yet) or a miss (far
// from all zones).
bool WouldBe(Blow wanted, const Window_CraftingBar& bar, float x) {
  auto offCentre = [&](const Window_CraftingBar::Zone& zone) {  // 0 in the middle, 1 at the edges
    // The distance from the middle divided by half the width. In a zone from 100 to 140, x = 126
    // gives |252 - 240| / 40 = 0.3.
    const Rect area = zone.Area->ScreenRect();
    return std::abs(2 * x - area.Min.X - area.Max.X) / area.Size().X;
  };
  // Struck zones count for a miss but not for a hit. Places between 0.3 and 1.4 suit neither,
  // which leaves room for errors in the foreseen position. A bar without zones suits a miss at
  // once and a hit never.
  if (wanted == Blow::miss) return std::ranges::all_of(bar.Zones(), [&](auto& zone) { return offCentre(zone) > 1.4f; });
  return std::ranges::any_of(bar.Zones(), [&](auto& zone) { return !zone.IsStruck && offCentre(zone) < 0.3f; });
}

// Strikes as a player does, who watches the cursor and presses a little before it reaches the right place.
Task<std::string> StrikeAtForge(Blow blow) {
  // How far ahead of the blow the click has to come; the foreseen position and the wait after the
  // click both use it.
  constexpr float HammerFallSeconds = 0.2f;
  const auto window = WindowManager::ActiveWindows.Topmost().As<Window_Crafting>();
  if (!window || !window->IsForging()) throw std::logic_error("nothing is being forged");
  co_await Wait::Until(window, [&] {
    const bool armIsFree = !RemoteHero::RequireHero().Animator()->IsLocked();
    // There may be no current bar yet, so it's checked before it's asked whether it plays.
    return armIsFree && window->CurrentBar() && window->CurrentBar()->IsPlaying();
  });

  // Kept for the rest of the blow, so that the hits before and after are counted on the same bar
  // even if the window moves on to another.
  const auto bar = window->CurrentBar();
  float before = bar->CursorPosition().X;
  co_await Wait::Until(bar, [&] {
    const float now = bar->CursorPosition().X;
    // The exchange stores the new position and returns the last one, so this is the speed since
    // the previous check. 5 pixels in 0.02 seconds make 250 per second, so the cursor is expected
    // 50 pixels further on when the hammer lands.
    const float speed = (now - std::exchange(before, now)) / float(Time::Delta());
    return WouldBe(blow, *bar, now + speed * HammerFallSeconds);
  });
  // Must be read before the click, as only a rise in this number tells a hit from a miss.
  const int hits = bar->CompletedHitsCount();
  window->ClickedHit.Raise();
  // The extra 0.1 seconds let the blow land and be counted before the result is read.
  co_await Wait::Seconds(HammerFallSeconds + 0.1, bar);
  co_return fmt::format("{}, progress {:.2f}", bar->CompletedHitsCount() > hits ? "hit" : "missed",
                        window->NormalizedProgress());
}

// Strikes until the item is finished. The first `misses` blows miss.
Task<std::string> ForgeToTheEnd(int misses) {
  const auto window = WindowManager::ActiveWindows.Topmost().As<Window_Crafting>();
  if (!window) throw std::logic_error("nothing is being forged");
  int missed = 0;
  // With 2 misses, blows 0 and 1 aim to miss and all later ones to hit. What is counted is how
  // each blow turned out, so a failed hit adds to the number, and further blows make up for it. If
  // the progress is already full, no blow is struck.
  for (int blows = 0; window->NormalizedProgress() < 1; ++blows)
    missed += (co_await StrikeAtForge(blows < misses ? Blow::miss : Blow::hit)).starts_with("missed");
  co_return fmt::format("{} missed", missed);
}

bool IsStatueRight(std::string name) {
  const auto lock = Finding::Nearest(name).Find<StatueGatesLock>();
  // An object without this lock is an error, so "false" means a statue of a puzzle that isn't
  // right yet.
  if (!lock) throw std::invalid_argument("it is no statue of a puzzle");
  return lock->State() == GatesValidationState::Unlocked;
}
}  // namespace

DEBUG_COMMAND(&IsStatueRight, {.Prefix = "statue",
                               .Name = "right",
                               .Description = "Whether the statue of a <name> stands as its puzzle wants",
                               .Options = {{"name"}}});
DEBUG_COMMAND(&WearGear, {.Prefix = "hero",
                          .Name = "wear",
                          .Description = "Leave all that he wears and holds this <fraction> of its durability",
                          .Options = {{"fraction"}}});
DEBUG_COMMAND(&DescribeOwned, {.Prefix = "hero",
                               .Name = "item",
                               .Description = "Print the state and the modifiers of his newest such <item>",
                               .Options = {{"item"}}});
// The default key is fixed, so the piece has the same key in every run unless another is given.
DEBUG_COMMAND(&GivePlain, {.Description = "Give a piece of equipment <item> without modifiers, under a <key>",
                           .Options = {{"item"}, {"key", "00000000-0000-4000-8000-000000000001"}}});
DEBUG_COMMAND(&OpenEnhancement, {.Prefix = "window",
                                 .Name = "enhance",
                                 .Description = "Open the window that enhances his newest such <item>",
                                 .Options = {{"item"}}});
// The charges have a default, so the command can be called with the item alone, just to print.
DEBUG_COMMAND(&ToolCharges, {.Name = "charges",
                             .Description = "Print or set the <charges> of an <item>; 2.9 is nearly the third",
                             .Options = {{"item"}, {"charges", ""}}});
DEBUG_COMMAND(&StrikeAtForge, {.Prefix = "craft",
                               .Name = "strike",
                               .Description = "At the anvil, time a <blow> to hit or to miss",
                               .Options = {{"blow"}}});
DEBUG_COMMAND(&ForgeToTheEnd, {.Prefix = "craft",
                               .Name = "finish",
                               .Description = "Strike until the piece is done, with so many <misses> first",
                               .Options = {{"misses", "0"}}});
