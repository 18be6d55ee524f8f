// Builds the texts that the UI shows about dungeons. A title or description that isn't set is left out.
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

// Titles, rules and descriptions, with the numbers of the picked objective or modifier filled in.
LocString Objective(const LocString& titleOrRule, const PickedObjective& pick);
LocString ObjectiveWithRule(const LocString& title, const LocString& rule);  // the rule below the title
LocString ModifierDescription(const LocString& description, const PickedModifier& pick);
LocString ModifierLine(const LocString& title, const LocString& description);

std::string Clock(double seconds);  // "62:05"
std::string Number(double value);   // "2.25", in the number format of the player's language

LocArg TimeLeft(TimeSpan left);  // "2d 5h", and on the last day "05:07:03"
LocString NewDungeonIn(TimeSpan left);
std::string WeekRange(DungeonDate weekStart);  // "June 3 – 9", "June 28 – July 4"
}  // namespace DungeonUIText
