#include "game/ui/windows/map/notes/map_note_catalog.hpp"

#include "game/save/schema/hero/character_storage.hpp"

namespace {
constexpr MapNoteWord WorldWord(std::string_view key) { return {key, MapNoteWordCategory::World}; }
constexpr MapNoteWord EnemyWord(std::string_view key) { return {key, MapNoteWordCategory::Enemies}; }
constexpr MapNoteWord ItemWord(std::string_view key, std::string_view everHad = {}) {
  return {key, MapNoteWordCategory::Items, everHad};
}

constexpr MapNoteWord AllWords[]{
    WorldWord("Word-World-Door"),
    WorldWord("Word-World-Gate"),
    WorldWord("Word-World-Entrance"),
    WorldWord("Word-World-Dungeon"),
    WorldWord("Word-World-Cave"),
    WorldWord("Word-World-Passage"),
    WorldWord("Word-World-Secret"),
    WorldWord("Word-World-Puzzle"),
    WorldWord("Word-World-Lever"),
    WorldWord("Word-World-Trap"),
    WorldWord("Word-World-Ladder"),
    WorldWord("Word-World-Lift"),
    WorldWord("Word-World-Bridge"),
    EnemyWord("Word-Enemy-Boss"),
    EnemyWord("Word-Enemy-Skeletons"),
    EnemyWord("Word-Enemy-Satyrs"),
    EnemyWord("Word-Enemy-Scorpions"),
    EnemyWord("Word-Enemy-Snakes"),
    EnemyWord("Word-Enemy-Wasps"),
    EnemyWord("Word-Enemy-Spiders"),
    EnemyWord("Word-Enemy-Zombies"),
    EnemyWord("Word-Enemy-Fishmen"),
    EnemyWord("Word-Enemy-Turtles"),
    EnemyWord("Word-Enemy-PlantMonsters"),
    ItemWord("Word-Item-Key"),
    ItemWord("Word-Item-Gold"),
    ItemWord("Word-Item-WoodenChest"),
    ItemWord("Word-Item-GoldenChest"),
    ItemWord("Word-Item-Eleosia"),
    ItemWord("Word-Item-EnhancementOre"),
    ItemWord("Word-Item-HealthPotion"),
    ItemWord("Word-Item-WoodenPlank"),
    ItemWord("Word-Item-TempleBell", "8c5111dc-a685-45c0-bf6e-5121324157a7"),
    ItemWord("Word-Item-SanctuaryKey", "f1620ead-06e4-4524-a5f4-5807cbd2af42"),
};

const MapNoteWord* FindWord(std::string_view key) {
  const auto* found = std::ranges::find(AllWords, key, &MapNoteWord::Key);
  return found == std::end(AllWords) ? nullptr : found;
}
}  // namespace

bool MapNoteWord::IsKnown(const CharacterStorage& character) const {
  return NeededItem.empty() || MapNoteCatalog::EverHad(character, NeededItem);
}

namespace MapNoteCatalog {
std::span<const MapNoteWord> Words() { return AllWords; }

std::vector<std::string> KnownWords(MapNoteWordCategory category, const CharacterStorage& character) {
  std::vector<std::string> keys;
  if (category == MapNoteWordCategory::Level) std::ranges::transform(Levels, std::back_inserter(keys), &Level);
  for (const MapNoteWord& word : AllWords)
    if (word.Category == category && word.IsKnown(character)) keys.emplace_back(word.Key);
  return keys;
}

bool EverHad(const CharacterStorage& character, std::string_view itemGuid) {
  if (const auto* received = character.Progress.EverReceivedItems.TryGetItem(itemGuid); received && received->State)
    return true;
  const auto holdsIt = [guid = Guid::Parse(itemGuid)](const auto& collection) {
    for (const InventoryItem& item : collection.Items())
      if (guid == item.DataGuid.Value()) return true;
    return false;
  };
  const Inventory& inventory = character.Inventory;
  return holdsIt(inventory.Other) || holdsIt(inventory.Stackables) || holdsIt(inventory.Equipment);
}

std::string Level(int level) { return fmt::format("{}-{}", LevelWord, level); }

std::optional<int> TryGetLevel(std::string_view word) {
  constexpr std::string_view Start = "Word-Level-";
  return word.starts_with(Start) ? ParseInt(word.substr(Start.size())) : std::nullopt;
}

bool Exists(std::string_view word) { return TryGetLevel(word) || FindWord(word); }

MapNoteWordCategory CategoryOf(std::string_view word) {
  if (TryGetLevel(word)) return MapNoteWordCategory::Level;
  const MapNoteWord* known = FindWord(word);
  return known ? known->Category : Categories[0];
}

Color ColourOf(std::string_view id) {
  const auto* found = std::ranges::find(Colours, id, &NoteColour::Id);
  return (found == std::end(Colours) ? Colours : found)->Paint;
}

std::string_view IconOf(std::string_view noteTemplate) {
  const auto* found = std::ranges::find(Templates, noteTemplate, &NoteTemplate::Key);
  return found == std::end(Templates) ? DefaultIcon : found->Icon;
}

LocString Ui(std::string_view key) {
  return key.find_first_not_of(" \t\r\n") == key.npos ? LocString() : LocString(Table, Name(key));
}

LocString CategoryText(MapNoteWordCategory category) { return Ui(fmt::format("UI-Category-{}", EnumName(category))); }

LocString WordText(std::string_view word) {
  const std::optional<int> level = TryGetLevel(word);
  return level ? LocString(Table, Name(LevelWord), *level) : Ui(word);
}

LocString TemplateText(std::string_view noteTemplate) { return LineText(noteTemplate, {}); }

LocString LineText(std::string_view noteTemplate, std::string_view word) {
  return Ui(noteTemplate).With("0", Exists(word) ? LocArg(WordText(word)) : LocArg(Blank));
}

LocString FirstLine(const MapNote& note) { return LineText(note.Template1.Value(), note.Word1.Value()); }

LocString SecondLine(const MapNote& note) {
  return note.HasSecondLine() ? LineText(note.Template2.Value(), note.Word2.Value()) : LocString();
}
}  // namespace MapNoteCatalog
