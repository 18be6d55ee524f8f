#include "engine/ui/ui_driver.hpp"
#include "game/app/logo/dungeon_gate_splash.hpp"
#include "game/app/logo/floor_shear.hpp"
#include "tests/game/support/game_test.hpp"

using TitlePicture = GameTest;

TEST_F(TitlePicture, ShowsForItsTimeAndFliesIntoTheDark) {
  DungeonGateSplash& splash = *Spawn("Splash").Find<DungeonGateSplash>();
  const UiDriver ui;
  const UiGraphic& black = *ui.Find("black").Find<UiGraphic>();
  const Task<> shown = splash.WaitMinShow();
  FrameLoop::Step(3);  // a very long frame
  Step(2.5);
  EXPECT_FALSE(shown.Done());
  Finish(shown, 0.2);
  EXPECT_EQ(black.Tint().A, 0);

  const Task<> flight = splash.FlyIn();
  Step(0.6);
  Finish(splash.FlyIn(), 0.55);
  EXPECT_TRUE(flight.Done());
  EXPECT_EQ(black.Tint().A, 1);
  EXPECT_FALSE(ui.Has("floor"));  // the floor is hidden once the camera has passed the gate
}

TEST_F(TitlePicture, TheFloorShiftsBelowItsHorizonAndBetweenItsEdges) {
  FloorShear& shear = Create("floor").Add<FloorShear>();
  shear.SetShift(31);
  UiDrawing mesh;
  mesh.AddQuad({{0, 0}, {3168, 1344}}, {{0, 0}, {1, 1}}, {});
  shear.BendMesh(mesh);

  ASSERT_EQ(mesh.Vertices.size(), 49u * 3);
  auto shiftAt = [&](size_t column, size_t row) {
    return mesh.Vertices[3 * column + row].Position.X - 66 * float(column);
  };
  EXPECT_NEAR(shiftAt(24, 1), 0, 0.01);
  EXPECT_NEAR(shiftAt(24, 2), 31.f * 204 / 155, 0.01);  // the edge lies 204 below the horizon, the feet 155
  EXPECT_NEAR(shiftAt(5, 2), 0, 0.01);
  EXPECT_NEAR(shiftAt(48, 2), 0, 0.01);
}
