#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

#include "game/dungeons/logic/plan/picked_objective.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct DungeonUITextTest : GameTest {};

TEST_F(DungeonUITextTest, WeeksAndTimesReadAsPeopleSayThem) {
  EXPECT_EQ(DungeonUIText::WeekRange({2024, 6, 3}), "June 3 – 9");
  EXPECT_EQ(DungeonUIText::WeekRange({2025, 12, 29}), "December 29 – January 4");
  for (auto [seconds, clock] : std::initializer_list<std::pair<double, std::string>>{
           {75, "1:15"}, {59.2, "1:00"}, {3725, "62:05"}, {-3, "0:00"}, {NAN, "0:00"}})
    EXPECT_EQ(DungeonUIText::Clock(seconds), clock);
  EXPECT_EQ(DungeonUIText::NewDungeonIn(TimeSpan(1, 0, 0, 0)).Resolve(), "The stones shift in 1d 0h");
  EXPECT_EQ(DungeonUIText::NewDungeonIn(TimeSpan(23, 59, 59)).Resolve(), "The stones shift in 23:59:59");
}

TEST_F(DungeonUITextTest, NumbersOfAPickGoIntoItsText) {
  const LocString title("Master", "Dungeon Modifier Line");  // has both placeholders
  PickedObjective pick{.Kind = ObjectiveKind::SpeedClear, .Target = 90, .Second = 4};
  EXPECT_EQ(DungeonUIText::Objective(title, pick).Resolve(), "1:30: 4");
  pick.Kind = ObjectiveKind::OpenLastDoor;
  pick.Element = DungeonElement::Lightning;
  EXPECT_EQ(DungeonUIText::Objective(title, pick).Resolve(), "90: lightning");
  EXPECT_FALSE(DungeonUIText::Objective({}, pick).IsSet());
  EXPECT_FALSE(DungeonUIText::ModifierLine({}, {}).IsSet());
}
}  // namespace
