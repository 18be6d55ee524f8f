#include "engine/physics/rigid_body.hpp"
#include "game/items/equipment/ring_chain_slide.hpp"
#include "tests/game/support/game_test.hpp"

using RingChainTest = GameTest;

TEST_F(RingChainTest, ACharmSlidesToTheLowestPointThatItsStopsAllowAndOneOnTheAxisStays) {
  for (const float tilt : {40.f, 120.f}) {
    SceneObject& ring = Spawn("Model-CharmRing", {}, Quat::Euler(tilt, 0, 0));
    ring.Find<RigidBody>()->SetKinematic(true);
    Step(3);
    EXPECT_NEAR(Angle(ring.Tf().Children().back()->Position(), -Vec3::Up), std::max(0.f, tilt - 80), 1);
  }

  SceneObject& ring = Clone(Load<Template>("Model-CharmRing")->Root(), {},
                            [](SceneObject& copy) { copy.Tf().Children().back()->SetLocalPosition({}); });
  Step(0.1);
  EXPECT_LT(Length(ring.Tf().Children().back()->LocalPosition()), 1e-4f);
}
