// The vocabulary of notes on the map. A line is a template with one blank and a word for it. Notes keep keys, never
// texts, so that they follow the language.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"

struct CharacterStorage;
struct MapNote;

enum class MapNoteWordCategory { Enemies, Items, World, Level };

struct MapNoteWord {
  std::string_view Key;
  MapNoteWordCategory Category;
  std::string_view NeededItem;  // a GUID: the hero knows the word once he has had this item

  bool IsKnown(const CharacterStorage& character) const;
};

// All tables are in the order in which they are shown.
namespace MapNoteCatalog {
inline constexpr Name Table = "MapNotes";
inline constexpr std::string_view LevelWord = "Word-Level", DefaultIcon = "map_pin", Blank = "…";

struct NoteTemplate {
  std::string_view Key, Icon;
};
inline constexpr NoteTemplate Templates[]{{"Template-Danger", "caution"}, {"Template-Need", "key"},
                                          {"Template-Here", "map_pin"},   {"Template-Later", "horuglass"},
                                          {"Template-Find", "search"},    {"Template-Important", "exclamation"},
                                          {"Template-Locked", "lock_2"}};
inline constexpr std::string_view Icons[]{"caution",     "skull",   "key",  "lock_2", "map_pin", "horuglass", "search",
                                          "exclamation", "chest_1", "leaf", "cave",   "star",    "question"};
struct NoteColour {
  std::string_view Id;
  Color Paint;
};
inline constexpr NoteColour Colours[]{
    {"gold", Color::FromBytes(255, 214, 107)},     {"red", Color::FromBytes(239, 106, 80)},
    {"turquoise", Color::FromBytes(79, 224, 214)}, {"green", Color::FromBytes(143, 220, 111)},
    {"violet", Color::FromBytes(197, 149, 255)},   {"white", Color::FromBytes(241, 236, 228)}};
inline constexpr MapNoteWordCategory Categories[]{MapNoteWordCategory::World, MapNoteWordCategory::Enemies,
                                                  MapNoteWordCategory::Items, MapNoteWordCategory::Level};
inline constexpr int Levels[]{10, 15, 20, 25, 30, 35, 40, 45, 50};
std::span<const MapNoteWord> Words();  // without the words for levels

std::vector<std::string> KnownWords(MapNoteWordCategory category, const CharacterStorage& character);
bool EverHad(const CharacterStorage& character, std::string_view itemGuid);
std::string Level(int level);
std::optional<int> TryGetLevel(std::string_view word);
bool Exists(std::string_view word);

// If the key is unknown, the first two of these return the first entry of their table.
MapNoteWordCategory CategoryOf(std::string_view word);
Color ColourOf(std::string_view id);
std::string_view IconOf(std::string_view noteTemplate);  // by default DefaultIcon

LocString Ui(std::string_view key);
LocString CategoryText(MapNoteWordCategory category);
LocString WordText(std::string_view word);
LocString TemplateText(std::string_view noteTemplate);                     // with its blank
LocString LineText(std::string_view noteTemplate, std::string_view word);  // an unknown word leaves the blank
LocString FirstLine(const MapNote& note);
LocString SecondLine(const MapNote& note);  // not set if it has none
}  // namespace MapNoteCatalog
