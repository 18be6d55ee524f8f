// Places of the game's world that have a camera of their own.
#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/world/object_spawner.hpp"
#include "game/world/travel/debug_teleport_point.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {
using Vistas = WholeGameTest;

TEST_F(Vistas, TheOldBoarsCameraFollowsTheHeroKeepsItsLensAndRetiresWithHim) {
  // The size is read when the lambda is made, before the change below, and put back however the
  // test ends, also when an ASSERT leaves it early.
  const Finally restore{[size = Screen::Size()] { Screen::SetSize(size); }};
  BootToWorld();
  Screen::SetSize({1200, 900});
  Step();
  EXPECT_NEAR(Camera::Main()->FieldOfView, 51.8, 0.1);
  auto shown = [] { return Camera::Main()->Find<CameraBrain>()->Active(); };
  // The camera that is active at the start serves as the reference: the later checks ask whether
  // the view has left it or come back to it.
  const auto own = shown();

  Finish(DebugTeleportPoint::Teleport("ForgottenTemple"));
  Step(2);
  ASSERT_NE(shown(), own);
  EXPECT_NEAR(Camera::Main()->FieldOfView, 40, 0.1);
  EXPECT_LT(Distance(shown()->Track->Position(), Facade::Player->Tf().Position()), 0.5);

  for (auto keeper : Scenes::FindAll<ObjectSpawner>())
    if (keeper->Object().Name == "OldBoar") keeper->Find<Health>()->Kill();
  // The two waits bracket the return: the boar's camera is still active 4.5 s after the death, but
  // no longer at 5.5 s.
  Step(4.5);
  EXPECT_NE(shown(), own);
  Step(1);
  EXPECT_EQ(shown(), own);
}
}  // namespace
