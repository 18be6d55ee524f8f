/*
 * Tests single parts of the dungeon UI: the countdown text, the star toast, the modifier list and
 * the spacing of a grid. Parts of the HUD are taken from one spawned DungeonGUI, while the label
 * and the grid are built by hand. Time moves only through Step, so queues and late results are
 * checked at chosen moments. The last test compares allocations with and without the HUD.
 */
#include "engine/text/ui_text.hpp"
#include "engine/ui/layout/ui_grid.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/modifiers/dungeon_run_modifiers.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/dungeons/hud/ui_dungeon_star_toast.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_countdowns.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_modifier_list.hpp"
#include "game/ui/windows/dungeons/parts/ui_grid_fill_spacing.hpp"
#include "tests/allocations.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
struct DungeonPartsTest : KitTest {
  // Spawns the HUD at the first call and reuses it, so all parts a test asks for belong to the
  // same panel.
  template <class T> T& Part() {
    if (!_hud) _hud = &Spawn("DungeonGUI");
    return *_hud->FindBelow<T>(true);
  }

 private:
  Ref<SceneObject> _hud;
};

TEST_F(DungeonPartsTest, TheCountdownBecomesAClockOnTheLastDayAndEndsOnce) {
  auto& object = Scenes::Active().Create<UiRect>("label", nullptr);
  object.Add<UiText>();
  auto& label = object.Add<UILocalizedLabel>();
  UIDungeonCountdowns::Countdown countdown("Dungeon New Dungeon In");
  // One countdown goes through all steps in turn, so their order matters. Zero counts as the end
  // only right after a time that was left: the fourth step ends it, the fifth doesn't again.
  struct {
    TimeSpan Left;
    bool Ends;
    std::string Text;
  } steps[]{{{}, false, "The stones shift in 00:00:00"},  // the countdown hasn't run yet, so it can't end
            {{1, 3, 0, 0}, false, "The stones shift in 1d 3h"},
            {{23, 59, 59}, false, "The stones shift in 23:59:59"},
            {{}, true, "The stones shift in 00:00:00"},
            {{}, false, "The stones shift in 00:00:00"}};
  for (const auto& [left, ends, text] : steps) {
    EXPECT_EQ(countdown.Set(&label, left), ends) << text;
    EXPECT_EQ(label.Label().Text(), text);
  }
}

TEST_F(DungeonPartsTest, StarsThatAreWonTogetherAreToldOneAfterAnother) {
  auto& toast = Part<UIDungeonStarToast>();
  // The second call comes while the first toast is still due, so it has to queue. Key is up at 1
  // second, the shard at 3.75, and nothing at 6.5.
  toast.Show(DungeonUIText::Key("Dungeon Key"));
  toast.Show(DungeonUIText::Key("Dungeon Seal Shard"));
  Step(1);
  EXPECT_EQ(Ui.Read("starToast/label"), "Key");
  Step(2.75);
  EXPECT_EQ(Ui.Read("starToast/label"), "Shard of the seal");
  Step(2.75);
  EXPECT_FALSE(Ui.Has("starToast/message"));
}

TEST_F(DungeonPartsTest, OfTwoFloorsTheModifiersOfTheLastOneStay) {
  const auto crypt = Load<DungeonSettings>("Dungeon-Crypt");
  auto& list = Part<UIDungeonModifierList>();
  // Nobody waits for the first request, and the second overtakes it; rows of floor 8 must not be
  // added late.
  list.ShowAsync(crypt, 8).Detach();
  Finish(list.ShowAsync(crypt, 1));
  Step(1);
  const auto& picks = DungeonRunModifiers::Instance->ForFloor(crypt, 1);
  // If both floors had equally many modifiers, the count below couldn't tell which one is shown.
  ASSERT_NE(picks.size(), DungeonRunModifiers::Instance->ForFloor(crypt, 8).size());
  EXPECT_EQ(list.FindAllBelow<UILocalizedLabel>().size(), picks.size());
}

TEST_F(DungeonPartsTest, CellsSpreadOverTheWidthWithinBounds) {
  SceneObject& area = Scenes::Active().Create<UiRect>("area", nullptr);
  static_cast<UiRect&>(area.Tf()).SetSizeDelta({1000, 300});
  auto& grid = area.Add<UiGrid>();
  grid.SetCellSize({200, 200});
  Configure(area.Add<UIGridFillSpacing>(), R"({"grid": "grid", "viewport": "area"})",
            {{"grid", &grid}, {"area", &area.Tf()}});
  // The rest of the width is shared among the gaps, from 30 to 140. Four cells leave 200 for 3
  // gaps, so 66.67; two leave 600 for one gap, cut to 140; five leave 0, raised to 30.
  const std::pair<int, float> cases[]{{2, 140}, {4, 66.67f}, {5, 30}, {1, 30}};  // a single cell keeps the spacing
  for (const auto& [cells, spacing] : cases) {
    while (int(area.Tf().Children().size()) < cells) Scenes::Active().Create<UiRect>("cell", &area.Tf());
    // Cells are only added, never removed, so for the last case four are switched off and mustn't
    // count.
    for (int i = 0; const auto& cell : area.Tf().Children()) cell->Object().SetActive(i++ < cells);
    Step();
    EXPECT_NEAR(grid.Spacing().X, spacing, 0.01) << cells;
  }
}

TEST_F(DungeonPartsTest, ThePanelAtRestAllocatesNothing) {
  auto allocationsOfASecond = [] {
    // Lets animations and first-time work settle before the second that counts. What the rest of
    // the frame allocates is in both measurements, so only a difference points to the panel.
    Step(3);
    const long before = Allocations();
    Step(1);
    return Allocations() - before;
  };
  Spawn("DungeonGUI");
  const long with = allocationsOfASecond();
  Ui.Find("DungeonGUI").Destroy();
  EXPECT_EQ(with, allocationsOfASecond());
}
}  // namespace
