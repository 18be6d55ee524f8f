/*
 * Damages a small correct layout in one way at a time and compares the text that
 * LayoutConnectivity reports for it. The fixture holds one block type and three placed copies of
 * it, and the tests change that shared Stage directly. The checks go through Problems, which also
 * makes sure that IsConnected gives the same verdict as an empty problem list.
 */
#include "game/dungeons/logic/layout/layout_connectivity.hpp"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Two rooms behind a start that opens to the north and to the east.
struct Connectivity : testing::Test {
  BlockMetadata Hall{.Name = "Hall",
                     .Connectors = {{{0, 0, 1000}, Facing::PosZ, ConnectorFlags::Exit},
                                    {{1000, 0, 0}, Facing::PosX, ConnectorFlags::Exit},
                                    {{0, 0, -1000}, Facing::NegZ, ConnectorFlags::Entrance},
                                    {{-1000, 0, 0}, Facing::NegX, ConnectorFlags::Entrance}}};
  // The last three numbers are the parent's index, the parent's connector and the own entry
  // connector. Connectors lie 1000 mm from a hall's centre, so an offset of 2000 makes the two
  // ends meet.
  Layout Stage{
      .Blocks = {{.Index = 0, .Block = &Hall}, {1, &Hall, {0, 0, 2000}, 0, 0, 2}, {2, &Hall, {2000, 0, 0}, 0, 1, 3}},
      .StartIndex = 0};

  std::vector<std::string> Problems(int toleranceMm = 10) {
    auto problems = LayoutConnectivity::Check(Stage, toleranceMm);
    EXPECT_EQ(LayoutConnectivity::IsConnected(Stage, toleranceMm), problems.empty());
    return problems;
  }
};

TEST_F(Connectivity, AllowsATolerance) {
  EXPECT_THAT(Problems(0), IsEmpty());
  // Room 1's entry connector is now at (0, 10, 1000), 10 mm from its partner. A gap equal to the
  // tolerance passes; with 9 both the gap and the lost way to the room are reported.
  Stage.Blocks[1].Offset.Y = 10;
  EXPECT_THAT(Problems(10), IsEmpty());
  EXPECT_THAT(
      Problems(9),
      ElementsAre("#1 Hall: entry connector 2 at (0, 10, 1000) mm facing NegZ does not meet connector 0 of #0 Hall at "
                  "(0, 0, 1000) mm facing PosZ",
                  "#1 Hall is not reachable from the start through matched connectors"));
}

TEST_F(Connectivity, NamesEachProblem) {
  // A copy, because all three blocks share Hall and turning its connector would change the start
  // as well.
  BlockMetadata wrongWay = Hall;
  wrongWay.Connectors[2].Facing = Facing::PosZ;
  struct Case {
    const char* Problem;
    std::function<void()> Break;
  };
  for (const Case& c : std::initializer_list<Case>{
           {"empty layout", [&] { Stage.Blocks.clear(); }},
           {"start index 3 is outside the layout", [&] { Stage.StartIndex = 3; }},
           {"start #0 Hall has a parent #2", [&] { Stage.Blocks[0].ParentIndex = 2; }},
           {"#1 has no metadata", [&] { Stage.Blocks[1].Block = nullptr; }},
           {"#1 Hall carries index 5", [&] { Stage.Blocks[1].Index = 5; }},
           {"#2 Hall has no valid parent (2)", [&] { Stage.Blocks[2].ParentIndex = 2; }},
           {"#2 Hall has no valid parent (-1)", [&] { Stage.Blocks[2].ParentIndex = -1; }},
           {"#2 Hall: parent #1 has no metadata",
            [&] {
              Stage.Blocks[2].ParentIndex = 1;
              Stage.Blocks[1].Block = nullptr;
            }},
           {"#2 Hall: parent connector 4 does not exist on #0 Hall", [&] { Stage.Blocks[2].ParentConnector = 4; }},
           {"#2 Hall: entry connector -1 does not exist", [&] { Stage.Blocks[2].EntryConnector = -1; }},
           {"#2 Hall: parent connector 2 of #0 Hall is not an exit", [&] { Stage.Blocks[2].ParentConnector = 2; }},
           {"#2 Hall: entry connector 0 is not an entrance", [&] { Stage.Blocks[2].EntryConnector = 0; }},
           {"facing PosZ does not meet connector 0 of #0 Hall", [&] { Stage.Blocks[1].Block = &wrongWay; }},
           {"#2 Hall: connector 0 of #0 Hall already leads to another block",
            [&] { Stage.Blocks[2].ParentConnector = 0; }},
           {"#2 Hall: entry connector 3 is already used", [&] {
              // The extra block repeats index 2 and entry connector 3, which the real #2 already
              // uses.
              Stage.Blocks.push_back({2, &Hall, {}, 1, 1, 3});
            }}}) {
    Layout whole = Stage;
    c.Break();
    // One break can cause several problems, such as an unreachable room, so the expected text only
    // has to be among them.
    EXPECT_THAT(Problems(), Contains(HasSubstr(c.Problem)));
    // Without this the breaks would pile up from case to case.
    Stage = whole;
  }
}
