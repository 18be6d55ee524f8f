#include "engine/ui/layout/ui_fitter.hpp"
#include "engine/ui/layout/ui_grid.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/layout/ui_stack.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "tests/engine/ui/ui_test_support.hpp"
#include "tests/logged.hpp"

TEST_F(UiTest, RectanglesFollowTheOneAbove) {
  UiRect& panel = MakeRect("Panel", canvas.Tf(), {100, 50}, {400, 200});
  UiRect& inner = MakeRect("Inner", panel, {}, {});
  inner.SetAnchors({0, 0.5f}, {1, 1});
  inner.SetOffsets({10, 20}, {-30, -5});
  EXPECT_TRUE(Near(inner.Size(), {360, 75}));
  auto corners = inner.WorldCorners();
  EXPECT_TRUE(Near({corners[0].X, corners[0].Y}, {110, 170}));
  EXPECT_TRUE(Near({corners[2].X, corners[2].Y}, {470, 245}));

  panel.SetSize({500, 300});
  EXPECT_TRUE(Near(inner.Size(), {460, 125}));
  EXPECT_TRUE(Near(*inner.ScreenToLocal({110, 220}), {0, 0})) << "its place is half way up the panel";

  inner.SetPosition({300, 300, 0});  // as tweens do
  EXPECT_TRUE(Near({inner.Position().X, inner.Position().Y}, {300, 300}));
  EXPECT_TRUE(Near(inner.AnchoredPosition(), {200, 100}));
  inner.SetParent(&canvas.Tf());
  EXPECT_TRUE(Near({inner.Position().X, inner.Position().Y}, {300, 300}));
}

TEST_F(UiTest, ScalersAndSafeAreasFollowTheScreenWithinAFrame) {
  auto& scaler = canvas.Object().Add<UiScaler>();
  struct Chooser : Component {  // as the game does
    Ref<UiScaler> Scaler;
    void OnFrame() override { Scaler->Match = Screen::Size().X / Screen::Size().Y > 5.f / 3 ? 1 : 0; }
  };
  canvas.Object().Add<Chooser>().Scaler = &scaler;
  FrameLoop::Step();
  FrameLoop::Step();
  Screen::SetSize({2000, 1200});
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(canvas.ScaleFactor(), 2000 / 1920.f);
  Screen::SetSize({2001, 1200}, {{96, 0}, {1950, 1200}});
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(canvas.ScaleFactor(), 1200 / 1080.f);
  EXPECT_TRUE(Near(canvas.Area().Size(), {2001 / canvas.ScaleFactor(), 1080}));
  EXPECT_EQ(Screen::SafeArea().Min.X, 96);
}

namespace {
struct Wish : Component, ILayoutWish {  // wraps like a text
  float Length = 100;
  int Asked = 0;
  LayoutSize MeasureX() override { return {.Min = 0, .Preferred = Length}; }
  LayoutSize MeasureY() override {
    ++Asked;
    return {.Preferred = 10 * std::ceil(Length / static_cast<UiRect&>(Tf()).Length(Axis::X))};
  }
};
}  // namespace

TEST_F(UiTest, StacksMeasureBeforeTheyPlaceAndOnlyWhenSomethingChanges) {
  UiRect& column = MakeRect("Column", canvas.Tf(), {0, 0}, {80, 300});
  column.SetPivot({0, 1});
  auto& stack = column.Object().Add<UiStack>();
  stack.SetSpacing(5);
  stack.SetPadding({10, 1, 10, 2});
  column.Object().Add<UiFitter>();
  auto& text = Make<Wish>("Text", column, {}, {});
  auto& fixed = MakeRect("Fixed", column, {}, {30, 40});
  MakeRect("Ignored", column, {}, {30, 40}).Object().Add<UiLayoutElement>().SetIgnored(true);
  FrameLoop::Step();
  auto& textArea = static_cast<UiRect&>(text.Tf());
  EXPECT_TRUE(Near(textArea.Size(), {60, 20})) << "two lines";
  EXPECT_TRUE(Near(fixed.Size(), {60, 40}));
  EXPECT_TRUE(Near(column.Size(), {80, 20 + 5 + 40 + 3}));
  EXPECT_TRUE(Near(fixed.In(column).Min, {10, -67}));

  text.Length = 200;
  textArea.MarkLayout();
  UiCanvas::RebuildNow(column);
  EXPECT_TRUE(Near(column.Size(), {80, 40 + 5 + 40 + 3}));
  fixed.Object().SetActive(false);
  FrameLoop::Step();
  EXPECT_TRUE(Near(column.Size(), {80, 40 + 3})) << "what is switched off takes no room";

  int asked = text.Asked;
  const uint64_t layouts = LayoutPass::Layouts, meshes = LayoutPass::Meshes;
  for (int i = 0; i < 5; ++i) FrameLoop::Step();
  EXPECT_TRUE(text.Asked == asked && LayoutPass::Layouts == layouts && LayoutPass::Meshes == meshes);
}

TEST_F(UiTest, WhatAColumnNarrowedIsAsWideAsBeforeInAWiderOne) {
  UiRect& column = MakeRect("Column", canvas.Tf(), {0, 0}, {100, 300});
  auto& stack = column.Object().Add<UiStack>();
  stack.SetStretches(false);
  UiRect& part = MakeRect("Part", column, {}, {80, 40});
  auto widthIn = [&](float room) {
    column.SetLength(Axis::X, room);
    FrameLoop::Step();
    return part.Size().X;
  };
  EXPECT_EQ(widthIn(50), 50);
  EXPECT_EQ(widthIn(100), 80);
  part.SetLength(Axis::X, 90);
  EXPECT_EQ(widthIn(60), 60);
  EXPECT_EQ(widthIn(200), 90);
}

TEST_F(UiTest, RowsShareTheRoomThatIsLeft) {
  UiRect& row = MakeRect("Row", canvas.Tf(), {0, 0}, {300, 50});
  row.Object().Add<UiStack>().SetDirection(Axis::X);
  UiRect* parts[3];
  for (int i = 0; i < 3; ++i) {
    parts[i] = &MakeRect("Part", row, {}, {});
    auto& element = parts[i]->Object().Add<UiLayoutElement>();
    element.SetMin({20, -1});
    element.SetPreferred({60, -1});
    if (i > 0) element.SetFlexible({float(i), -1});
  }
  auto widths = [&] {
    FrameLoop::Step();
    return std::vector{parts[0]->Size().X, parts[1]->Size().X, parts[2]->Size().X};
  };
  using testing::ElementsAre;
  EXPECT_THAT(widths(), ElementsAre(60, 100, 140));
  row.SetLength(Axis::X, 120);
  EXPECT_THAT(widths(), ElementsAre(40, 40, 40)) << "half way between the least and the preferred";
  row.SetLength(Axis::X, 30);
  EXPECT_THAT(widths(), ElementsAre(20, 20, 20));

  parts[0]->Find<UiLayoutElement>()->SetApart({50, 0});
  row.SetLength(Axis::X, 50 + 180);
  EXPECT_THAT(widths(), ElementsAre(60, 60, 60)) << "one that keeps its distance";
  EXPECT_EQ(parts[1]->In(row).Min.X - parts[0]->In(row).Max.X, 50);
  EXPECT_EQ(parts[2]->In(row).Min.X, parts[1]->In(row).Max.X);
}

TEST_F(UiTest, GridsFillRowsAndTellTheirHeight) {
  UiRect& area = MakeRect("Grid", canvas.Tf(), {0, 0}, {330, 0});
  auto& grid = area.Object().Add<UiGrid>();
  grid.SetSpacing({10, 20});
  area.Object().Add<UiFitter>();
  for (int i = 0; i < 7; ++i) MakeRect("Cell", area, {}, {});
  FrameLoop::Step();
  EXPECT_TRUE(Near(area.Size(), {330, 340}));
  EXPECT_TRUE(Near(As<UiRect>(area.Children()[4])->In(canvas.Tf()).Min - area.In(canvas.Tf()).Min, {110, 120}));
}

TEST_F(UiTest, ComponentsHearOfNewSizesAndEndlessChangesAreReported) {
  struct Page : Component, IResized {
    int Heard = 0;
    float Grow = 0;
    void OnResized() override {
      ++Heard;
      if (Grow) static_cast<UiRect&>(Tf()).SetSizeDelta({Grow * float(Heard), 0});
    }
  };
  UiRect& area = MakeRect("Page", canvas.Tf(), {}, {});
  area.Fill();
  auto& page = area.Object().Add<Page>();
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_EQ(page.Heard, 1);
  Screen::SetSize({800, 500});
  FrameLoop::Step();
  EXPECT_EQ(page.Heard, 2);
  area.SetAnchoredPosition({5, 5});
  FrameLoop::Step();
  EXPECT_EQ(page.Heard, 2);
  page.Grow = 1;
  Screen::SetSize({900, 500});
  FrameLoop::Step();
  EXPECT_EQ(page.Heard, 2 + 2 * LayoutPass::MostRounds) << "it went on after the waits for the end of the frame";
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("doesn't come to rest")));
  page.Grow = 0;
}
