// The parts of the window that edits the controls' layout.
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"

#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/ui/windows/hud/controls/layout/control_panel_placement.hpp"
#include "game/ui/windows/hud/controls/layout/control_snapping.hpp"
#include "game/ui/windows/hud/controls/layout/ui_control_setting.hpp"
#include "game/ui/windows/hud/controls/layout/ui_mobile_controls_dot.hpp"
#include "game/ui/windows/hud/controls/layout/ui_move_stick_zone_setting.hpp"
#include "tests/game/ui/kit/canvas_test.hpp"

namespace {
// Tests the layout editor from its plain calculations up to its widgets. Snapping and panel
// placement are called directly with rectangles, which this helper builds from a corner and a
// size. The LayoutEditing tests assemble small canvases instead, drag parts of them with the UI
// driver and compare the result with the saved layout.
Rect Box(float x, float y, float width, float height) { return {{x, y}, {x + width, y + height}}; }

TEST(ControlSnapping, TakesTheNearestMatchOfLikeEdgesAndThenTheFirst) {
  // The moved box has its edges at 0 and 100 and its centre at 50. In the first case these are 6,
  // 10 and 14 from their like, so 6 wins. In the second the distance is 14, which no longer
  // counts. In the third a right edge at 100 is only 2 from a left edge at 102, but unlike edges
  // don't match. In the last, -5 and 5 are equally near: the first box wins, and the guide is at
  // its centre, 45.
  const struct {
    const char* What;
    std::vector<Rect> Others;
    Vec2 Offset;
    std::optional<float> GuideX, GuideY;
  } cases[] = {{"an edge nearer than the centre", {Box(6, 500, 108, 100)}, {6, 0}, 6, {}},
               {"at the threshold", {Box(14, 500, 100, 100)}, {}, {}, {}},
               {"edges of different kinds", {Box(102, 102, 100, 100)}, {}, {}, {}},
               {"a tie", {Box(500, -5, 100, 100), Box(700, 5, 100, 100)}, {0, -5}, {}, 45}};
  for (auto& c : cases) {
    const auto found = ControlSnapping::Find(Box(0, 0, 100, 100), c.Others, 14);
    EXPECT_EQ(std::tuple(found.Offset, found.GuideX, found.GuideY), std::tuple(c.Offset, c.GuideX, c.GuideY)) << c.What;
  }
}

TEST(ControlPanelPlacement, KeepsClearOfTheControlTheMainPanelAndWhereItCanOfOthers) {
  const Rect area = Box(20, 20, 1880, 910), control = Box(1700, 400, 100, 100), nothing = Box(-50, -50, 1, 1);
  auto choose = [&](const Rect& beside, const Rect& blocked, std::vector<Rect> others = {}) {
    return ControlPanelPlacement::Choose(others, true, beside, {300, 200}, area, blocked, 40).Min;
  };
  // The first choice is left of the control and level with its centre: x = 1700 - 40 - 300, y =
  // 450 - 100.
  EXPECT_EQ(choose(control, nothing), (Vec2{1360, 350}));
  // The blocked part covers x from 1200 to 1500, so the panel moves on to its far side: 1200 - 40
  // - 300 = 860.
  EXPECT_EQ(choose(control, Box(1200, 0, 300, 1080)), (Vec2{860, 350}));
  // The neighbour begins at y 510, so the panel moves up to end at 500, level with the control's
  // edge.
  EXPECT_EQ(choose(control, nothing, {Box(1400, 510, 50, 50)}), (Vec2{1360, 300}));
  // On the right the panel would start at 1840 and end past the area's edge at 1900. Above, 400 -
  // 40 - 200 = 160 fits, and x from 1600 to 1900 just touches that edge.
  EXPECT_EQ(choose(control, nothing, {Box(1400, 380, 50, 50)}), (Vec2{1600, 160})) << "the right side has no room";
  // Left of a control that fills the screen x would be -340, which is held at the area's edge, 20.
  EXPECT_EQ(choose(Box(0, 0, 1920, 1080), nothing), (Vec2{20, 440})) << "with no room at all, the first";
}

struct LayoutEditing : AssembledCanvasTest {
  SceneObject& Patch(std::string name, Vec2 anchor, Vec2 size, SceneObject* parent = nullptr) {
    SceneObject& patch = Node<UiImage, UiButton>(std::move(name), parent);
    patch.Find<UiRect>()->SetAnchors(anchor, anchor);
    patch.Find<UiRect>()->SetSizeDelta(size);
    return patch;
  }
};

TEST_F(LayoutEditing, ADragIsSavedUnderTheControlsKeyAndIsNoTap) {
  SceneObject& page = Node("page");
  page.Tf().SetLocalScale(Vec3::One * 2);
  SceneObject& button = Patch("Skill.Button (1)", {0.5f, 0.5f}, {100, 100}, &page);
  Node("mark", &button);
  auto& control = Put<UIControlSetting>(button, R"-({"button": "Skill.Button (1)", "selection": "mark"})-");
  int taps = 0;
  control.Tapped.Add(&control, [&](UIControlSetting&) { ++taps; });
  Wake();
  EXPECT_FALSE(control.IsSelected());

  // The key has an underscore for the dot and drops the space and the brackets. The reference is
  // taken before the drag and read after it.
  const auto& saved = ControlLayout::Saved()["Skill_Button1"].AnchoredPosition;
  // The page is scaled by 2, so the drag is 50.5 and -23.5 in its own units, saved as the whole
  // numbers 50 and -24.
  Ui.Drag(button.Name, {101, -47});
  EXPECT_EQ(std::tuple(saved.Value(), taps), std::tuple(Vec2Int{50, -24}, 0));
  const Rect before = control.ScreenRect();
  // ShiftBy counts in screen units: the rectangle moves by 6 in spite of the page's scale.
  control.ShiftBy({6, 0});
  EXPECT_NEAR(control.ScreenRect().Min.X, before.Min.X + 6, 0.01);
  Ui.Click(button.Name);
  EXPECT_EQ(taps, 1);
}

TEST_F(LayoutEditing, TheDotGoesOnceTheEditorWasOpened) {
  Node("dot");
  Put<UIMobileControlsDot>(*Root, R"({"dot": "dot"})");
  Wake();
  EXPECT_TRUE(Ui.Has("dot"));
  // The setting changes while the dot is already awake, so reading it once at the start would not
  // be enough.
  SharedSave().Settings.MobileControlsEditorOpened = true;
  EXPECT_FALSE(Ui.Has("dot"));
}

TEST_F(LayoutEditing, TheZoneIsMovedAndResizedWithinTheScreenAndReset) {
  SceneObject& area = Patch("zone", {0.25f, 0.5f}, {600, 400});
  const auto& zone = area.Add<UIMoveStickZoneSetting>();
  Put<UIMoveStickZoneCorner>(Patch("corner", {1, 1}, {40, 40}, &area), R"({"zone": "zone"})");
  Wake();
  const Rect designed = zone.GetZoneRect();
  // The zone begins at x 180 and y 340. Moving it by -400 would leave the screen, so it stops at
  // 0, and the saved offset is the -180 that it really moved.
  Ui.Drag("zone", {-400, 100});
  EXPECT_EQ(zone.GetZoneRect(), Box(0, 440, 600, 400));
  EXPECT_EQ(ControlLayout::Saved().MoveStickZone.OffsetMin.Value(), (Vec2Int{-180, 100}));
  // The corner is at (600, 840). The width would shrink to 100 but stops at 300, and the height
  // grows until the zone ends at the screen's edge, 440 + 640 = 1080.
  Ui.Drag("corner", {-500, 400});
  EXPECT_EQ(zone.GetZoneRect(), Box(0, 440, 300, 640));
  ControlLayout::Saved().ResetLayout();
  EXPECT_EQ(zone.GetZoneRect(), designed);
}
}  // namespace
