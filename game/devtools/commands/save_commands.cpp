// Commands that read and write any value of the save by its path, and move the date.
#include <ranges>

#include "engine/core/wait.hpp"
#include "game/core/items_container.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

namespace {
// Resolves dotted paths into the save tree, so that commands can read, write or count what stands
// there. ElementAt does the walking for SavedValue and CountSaved, while SavedSetting and Tally
// build on SavedValue. A path that leads nowhere ends in an exception whose text lists the keys
// that do exist, which KeysOf collects. Apart from the save, KeepSaving starts a loop that runs
// all local savers once a frame, and MoveDate shifts the clock that GameDate prints.
std::string KeysOf(const PropertiesContainer& section) {
  std::string keys;
  // A place may be empty. The separator therefore depends on the text so far and not on the index,
  // or an empty first place would leave a comma in front.
  for (uint32_t place = 0; place < section.Places(); ++place)
    if (const TreeElement* child = section.At(place))
      keys += fmt::format("{}{}", keys.empty() ? "" : ", ", child->Key());
  return keys;
}

// Finds a value or section by its path in the hero's save, or, after "Shared.", in the save that all heroes share. "#0"
// is the item at index 0 of a section.
TreeElement& ElementAt(std::string_view path, bool makesItems) {
  constexpr std::string_view Shared = "Shared.";
  TreeElement* element = &Facade::Storage->CurrentCharacterStorage();
  // The prefix must be cut off, or "Shared" would be looked up as a key: "Shared.Settings.X" is
  // walked as Settings, then X. If nothing follows the prefix, the loop doesn't run and the whole
  // shared save is returned.
  if (path.starts_with(Shared)) {
    element = Facade::Storage->SharedStorage.Get();
    path.remove_prefix(Shared.size());
  }
  // Each piece goes one level down from the element that the piece before it found. A missing one
  // throws at once, so the next round has an element to start from.
  for (auto piece : std::views::split(path, '.')) {
    const std::string_view key(piece.begin(), piece.end());
    PropertiesContainer* section = element->AsContainer();
    if (!section) throw std::invalid_argument(fmt::format("{} is a value, and has no '{}'", element->Key(), key));
    // "#2" gives index 2. If no number can be read after the '#', the whole piece is looked up as
    // a key, with its '#'.
    const auto index = key.starts_with('#') ? ParseInt(key.substr(1)) : std::nullopt;
    element = index ? section->AllItems().At(uint32_t(*index)) : section->Find(key);
    auto* items = As<ItemsContainer<>>(section);
    // A missing item is created only for a write, and only in a container that expands by itself.
    // A read must not change the save because of a mistyped path.
    if (!element && makesItems && items && items->IsAutoExpand()) element = &items->Create(key);
    if (!element)
      throw std::invalid_argument(fmt::format("{} has no '{}', only: {}", section->Key(), key, KeysOf(*section)));
  }
  return *element;
}

// An enumerator is saved as {"_value":N}. If a path leads to one, only N is printed and typed.
constexpr std::string_view EnumeratorStart = R"({"_value":)";

// For {"_value":3} the text has 12 characters and the start has 10, so 12 - 10 - 1 leaves the one
// character "3", without the closing brace. The result is a copy, because the view may point into
// the local room.
std::string TextOfValue(const IObservableProperty<>& value) {
  TextRoom room;
  std::string_view text = value.ValueText(room);
  if (text.starts_with(EnumeratorStart))
    text = text.substr(EnumeratorStart.size(), text.size() - EnumeratorStart.size() - 1);
  return std::string(text);
}

// Sets the value if a text is given, and returns it as plain text, even if it is saved encrypted. Returns nullopt if it
// isn't of type T.
template <class T> std::optional<std::string> InTheClear(TreeElement& element, const std::optional<std::string>& text) {
  auto* value = As<IObservableProperty<T>>(&element);
  if (!value) return std::nullopt;
  // The text is parsed into a local first, so the property is assigned once, with the finished
  // value.
  if (T wanted{}; text) {
    FromValueText(*text, wanted);
    *value = wanted;
  }
  TextRoom room;
  // Reads the property again instead of returning the given text, so the caller sees what was
  // really stored.
  return std::string(ToValueText(value->Value(), room));
}

// Without a text this only reads; with one it writes, then returns the value as it now reads. A
// section can be read, as JSON of its content, but not written.
std::string SavedValue(std::string path, std::optional<std::string> text) {
  TreeElement& element = ElementAt(path, text.has_value());
  IObservableProperty<>* value = element.AsProperty();
  // Throws for a write to a section and for an element that is neither value nor section. The next
  // line is therefore left with just the sections that are to be read.
  if (!value && (text || !element.AsContainer())) throw std::invalid_argument(path + " is no value");
  if (!value) return ObservableTreeSerializer().ToJson(*element.AsContainer());
  // Each attempt leaves the element alone if its type doesn't fit, so the first fitting type does
  // both the write and the read. Properties of other types go on to the code below, which works
  // with their saved text.
  for (auto tryAs : {&InTheClear<int>, &InTheClear<bool>, &InTheClear<Decimal>})
    if (auto clear = tryAs(element, text)) return *clear;
  if (text) {
    TextRoom room;
    // The present text shows whether the value is an enumerator. If so, a typed 2 is wrapped as
    // {"_value":2}; the last two braces of the format string stand for one.
    const bool isEnumerator = value->ValueText(room).starts_with(EnumeratorStart);
    value->SetValueText(isEnumerator ? fmt::format("{}{}}}", EnumeratorStart, *text) : *text);
  }
  return TextOfValue(*value);
}

// The name becomes the end of a path, so a dot in it leads one level deeper.
std::string SavedSetting(std::string name, std::optional<std::string> text) {
  return SavedValue("Shared.Settings." + name, text);
}

// Counts the direct items of a section. It passes false, so counting can't create an item.
int CountSaved(std::string path) {
  const PropertiesContainer* section = ElementAt(path, false).AsContainer();
  if (!section) throw std::invalid_argument(path + " is no section");
  return int(section->AllItems().Count());
}

// This function and the next two count what the player has in both of his save files, so that a test can check that the
// files agree after the game was killed.
int CountInLetters(const Mail& mail, const std::string& guid) {
  // Rewards add their amount: two claimable ones of 3 and 2 for this item give 5. A letter that
  // can't be claimed adds nothing.
  int count = 0;
  for (const MailLetter& letter : mail.Letters.Items())
    for (const MailReward& reward : letter.Rewards.Items())
      if (letter.IsClaimable() && reward.Id == guid) count += reward.Amount;
  return count;
}

// Adds up five places: the hero's inventory, the shared equipment, the shared mail, the hero's
// mail and his waiting loot. An entry of the equipment or the loot counts as one, since the
// comparison adds 0 or 1, while letters count by amount.
int CountOwned(const ItemData& item) {
  const SharedStorage& shared = *Facade::Storage->SharedStorage;
  const CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  const std::string guid = item.Guid().ToString();
  int count = InventoryExtensions::GetItemsCount(hero.Inventory, item);
  for (const InventoryItem& stored : shared.StorageMaster.Equipment.Items()) count += stored.DataGuid == item.Guid();
  count += CountInLetters(shared.PlayerCache.Mail, guid) + CountInLetters(hero.Mail, guid);
  for (auto& waiting : hero.Progress.WaitingLoot.Items()) count += waiting.DataGuid == item.Guid();
  return count;
}

// Answers in the order of the words, with a space between the answers. A word that starts with
// "Item-" is counted as an item, any other is read as a path. One that fails throws, so there is
// no partial tally.
std::string Tally(std::string things) {
  std::string tally;
  for (auto piece : std::views::split(things, ' ')) {
    const std::string thing(piece.begin(), piece.end());
    tally += tally.empty() ? "" : " ";
    tally += thing.starts_with("Item-") ? std::to_string(CountOwned(Finding::Item(thing)))
                                        : SavedValue(thing, std::nullopt);
  }
  return tally;
}

// The wait hands control back once a frame; without it the endless loop would block the game. The
// savers are looked up anew each time, so one that is added later is saved too.
Task<> SaveEachFrame() {
  for (;;) {
    for (auto saver : Facade::StorageFacade->LocalAutoSavers) saver->SaveImmediate();
    co_await Wait::NextFrame({});
  }
}

// Detaching lets the loop outlive the command that started it.
void KeepSaving() { SaveEachFrame().Detach(); }

std::string GameDate() {
  const DateTime now = Facade::DateTimeProvider->UtcNow();
  return fmt::format("{}-{:02}-{:02}T{:02}:{:02}:{:02}Z", now.Year(), now.Month(), now.Day(), now.Hour(), now.Minute(),
                     now.Second());
}

// The amounts are added to the offsets already there, so calls add up: one day, twice, moves the
// date by two. Negative amounts move it back.
std::string MoveDate(int days, int hours, int minutes) {
  const auto clock = Facade::DateTimeProvider.As<IDateTimeProviderDebug>();
  clock->AdditionalDays += days;
  clock->AdditionalHours += hours;
  clock->AdditionalMinutes += minutes;
  return GameDate();
}
}  // namespace

DEBUG_COMMAND(
    &SavedValue,
    {.Name = "save",
     .Description = "Print what the save holds at a <path>, or write a <value>: Progress.Map.UiZoomMap, Shared.…",
     .Options = {{"path"}, {.Name = "value", .Default = "", .TakesTheRest = true}}});
DEBUG_COMMAND(&CountSaved, {.Prefix = "save",
                            .Name = "count",
                            .Description = "Print how many items the section at a <path> has",
                            .Options = {{"path"}}});
// Tally splits its words itself, so it needs the rest of the line as one text.
DEBUG_COMMAND(&Tally,
              {.Prefix = "save",
               .Name = "tally",
               .Description = "Print how many of each thing the player has, wherever it is, or what stands at a path",
               .Options = {{.Name = "things", .TakesTheRest = true}}});
DEBUG_COMMAND(
    &KeepSaving,
    {.Prefix = "save",
     .Name = "each-frame",
     .Description = "Write every change at once until the game ends, so that a kill finds any moment on the disk"});
DEBUG_COMMAND(&SavedSetting, {.Name = "setting",
                              .Description = "Print the player's setting of a <name>, or write a <value>",
                              .Options = {{"name"}, {"value", ""}}});
DEBUG_COMMAND(&GameDate, {.Prefix = "time", .Name = "now", .Description = "Print the game's date"});
DEBUG_COMMAND(&MoveDate, {.Prefix = "time",
                          .Name = "add",
                          .Description = "Move the game's date by <days>, <hours> and <minutes>",
                          .Options = {{"days"}, {"hours", "0"}, {"minutes", "0"}}});
