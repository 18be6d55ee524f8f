/*
 * Turns numbers, dates and picked objectives or modifiers of a dungeon into text. Descriptions
 * pass through Filled, which supplies two arguments; the second is the element's name if there is
 * one, otherwise a number. Number and the fallback for week ranges follow the selected language,
 * or English if there are no locales. WeekRange prefers the translators' pattern and builds the
 * range from the culture's rules only if that fails.
 */
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

#include <array>
#include <cmath>

#include "engine/localisation/text_template.hpp"
#include "game/dungeons/logic/plan/floor_modifiers.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"
#include "game/ui/kit/text/countdown_text.hpp"

namespace {
// The position is the numeric value of DungeonElement, so the order must match that enum. Position
// 0 means no element: Element returns an unset text for it.
constexpr std::array<Name, 8> ElementKeys{"",
                                          "Dungeon Element Fire",
                                          "Dungeon Element Cold",
                                          "Dungeon Element Electro",
                                          "Dungeon Element Air",
                                          "Dungeon Element Earth",
                                          "Dungeon Element Poison",
                                          "Dungeon Element Water"};
// Months count from 1, so July is found at index 6.
constexpr std::array<Name, 12> MonthKeys{"Dungeon Month January", "Dungeon Month February", "Dungeon Month March",
                                         "Dungeon Month April",   "Dungeon Month May",      "Dungeon Month June",
                                         "Dungeon Month July",    "Dungeon Month August",   "Dungeon Month September",
                                         "Dungeon Month October", "Dungeon Month November", "Dungeon Month December"};

LocArg ElementOr(DungeonElement element, LocArg otherwise) {
  const LocString name = DungeonUIText::Element(element);
  return name.IsSet() ? LocArg(name) : otherwise;
}

// Builds a new text from the same table and entry with these two arguments. An unset text stays
// unset, so that callers can leave it out.
LocString Filled(const LocString& text, LocArg first, LocArg second) {
  return text.IsSet() ? LocString(text.Table, text.Entry, first, second) : LocString();
}

// Formats the dates with the translation's pattern. Returns an empty string if a needed text is missing or invalid.
std::string TranslatedRange(DungeonDate start, DungeonDate end) {
  const bool oneMonth = start.Month == end.Month;
  const auto pattern = Localisation::Text(
      "Master", oneMonth ? Name("Dungeon Week Range Same Month") : Name("Dungeon Week Range Two Months"));
  const auto from = Localisation::Text("Master", MonthKeys.at(size_t(start.Month - 1)));
  const auto to = Localisation::Text("Master", MonthKeys.at(size_t(end.Month - 1)));
  if (!pattern || !from || !to || pattern->empty() || from->empty() || to->empty()) return {};
  try {
    // The order of the arguments is a contract with the translations: June 3 to 9 passes 3, 9,
    // June, while June 28 to July 4 passes 28, June, 4, July. A pattern that FormatText rejects
    // ends in the catch below, and so in the culture's own format.
    return oneMonth ? FormatText(*pattern, {start.Day, end.Day, *to}, Culture::English())
                    : FormatText(*pattern, {start.Day, *from, end.Day, *to}, Culture::English());
  } catch (const std::invalid_argument&) { return {}; }
}

std::string CultureWeekRange(DungeonDate start, DungeonDate end) {
  const Culture& culture = Localisation::Locales().empty() ? Culture::English() : Localisation::Selected().Rules;
  // Some languages, such as Russian, inflect the name of a month that follows a day, hence this
  // form.
  const std::string from = culture.Month(start.Month, Culture::MonthForm::AfterDay),
                    to = culture.Month(end.Month, Culture::MonthForm::AfterDay);
  // Within one month its name appears once: "3 – 9 June" if the culture puts the day first,
  // otherwise "June 3 – 9".
  if (start.Month == end.Month)
    return culture.DayBeforeMonth() ? fmt::format("{} – {} {}", start.Day, end.Day, to)
                                    : fmt::format("{} {} – {}", to, start.Day, end.Day);
  return culture.DayBeforeMonth() ? fmt::format("{} {} – {} {}", start.Day, from, end.Day, to)
                                  : fmt::format("{} {} – {} {}", from, start.Day, to, end.Day);
}
}  // namespace

LocString DungeonUIText::EndlessDeepest(int deepest, bool isNewRecord) {
  // Tested first, so that without a stage reached no record is announced, whatever `isNewRecord`
  // says.
  if (deepest < 1) return Key("Dungeon Endless No Record");
  return isNewRecord ? Key("Dungeon Endless Deepest Record", deepest) : Key("Dungeon Endless Deepest", deepest);
}

LocString DungeonUIText::Element(DungeonElement element) {
  const auto at = size_t(element);
  return at > 0 && at < ElementKeys.size() ? Key(ElementKeys[at]) : LocString();
}

LocString DungeonUIText::Objective(const LocString& titleOrRule, const PickedObjective& pick) {
  // The target of a SpeedClear is a time in seconds, so 90 appears as "1:30"; other kinds show the
  // bare number.
  const LocArg target = pick.Kind == ObjectiveKind::SpeedClear ? LocArg(Clock(pick.Target)) : LocArg(pick.Target);
  return Filled(titleOrRule, target, ElementOr(pick.Element, pick.Second));
}

LocString DungeonUIText::ObjectiveWithRule(const LocString& title, const LocString& rule) {
  // A rule without a title gives an unset text, unlike ModifierLine, which falls back to the
  // description.
  return title.IsSet() && rule.IsSet() ? Key("Dungeon Objective And Rule", title, rule) : title;
}

LocString DungeonUIText::ModifierDescription(const LocString& description, const PickedModifier& pick) {
  return Filled(description, Number(pick.Value), ElementOr(pick.Element, Number(pick.SecondValue)));
}

LocString DungeonUIText::ModifierLine(const LocString& title, const LocString& description) {
  if (!title.IsSet()) return description;
  return description.IsSet() ? Key("Dungeon Modifier Line", title, description) : title;
}

std::string DungeonUIText::Clock(double seconds) {
  // Rounds up, so that a countdown shows 0:00 only when nothing is left: 59.2 becomes "1:00".
  // Negative values and NaN fail the comparison and count as 0. Minutes don't roll over into
  // hours.
  const auto total = int64_t(std::ceil(seconds > 0 ? seconds : 0));
  return fmt::format("{}:{:02}", total / 60, total % 60);
}

std::string DungeonUIText::Number(double value) {
  return NumberText(value, "0.##",
                    Localisation::Locales().empty() ? Culture::English() : Localisation::Selected().Rules);
}

LocArg DungeonUIText::TimeLeft(TimeSpan left) {
  // From one whole day on, only days and hours are shown, and the minutes are dropped.
  if (left.Days() < 1) return CountdownText(left);
  return Key("Dungeon Duration Days", left.Days(), left.Hours());
}

LocString DungeonUIText::NewDungeonIn(TimeSpan left) { return Key("Dungeon New Dungeon In", TimeLeft(left)); }

std::string DungeonUIText::WeekRange(DungeonDate weekStart) {
  // The range includes both ends, so seven days need an offset of 6: June 28 leads to July 4.
  const DungeonDate weekEnd = weekStart.AddDays(6);
  const std::string translated = TranslatedRange(weekStart, weekEnd);
  return translated.empty() ? CultureWeekRange(weekStart, weekEnd) : translated;
}
