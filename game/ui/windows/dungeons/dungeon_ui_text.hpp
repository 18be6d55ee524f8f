// The texts of the dungeons. What isn't set shows nothing.
#pragma once
#include <string>

#include "engine/core/date_time.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/dungeons/logic/dungeon_date.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

struct PickedModifier;
struct PickedObjective;

namespace DungeonUIText {
template <class... Values> LocString Key(Name entry, Values&&... values) {
  return LocString("Master", entry, std::forward<Values>(values)...);
}
inline LocString FloorTitle(int floor) { return Key("Dungeon Floor Title", floor); }
inline LocString StageTitle(int stage) { return Key("Dungeon Stage Title", stage); }
inline LocString EndlessStage(int stage) { return Key("Dungeon Endless Stage", stage); }
LocString EndlessDeepest(int deepest, bool isNewRecord);

LocString Element(DungeonElement element);  // its name

// Titles and descriptions of the content, with the numbers of what was picked.
LocString Objective(const LocString& titleOrRule, const PickedObjective& pick);
LocString ObjectiveWithRule(const LocString& title, const LocString& rule);  // below it
LocString ModifierDescription(const LocString& description, const PickedModifier& pick);
LocString ModifierLine(const LocString& title, const LocString& description);

std::string Clock(double seconds);  // "62:05"
std::string Number(double value);   // "2.25", as the language writes it

LocArg TimeLeft(TimeSpan left);  // "2d 5h", and on the last day "05:07:03"
LocString NewDungeonIn(TimeSpan left);
std::string WeekRange(DungeonDate weekStart);  // "June 3 – 9", "June 28 – July 4"
}  // namespace DungeonUIText
