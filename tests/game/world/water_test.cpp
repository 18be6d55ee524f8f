#include "game/props/water.hpp"

#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/player/movement/foot_steps.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
class WaterTest : public HeroTest {
 protected:
  template <class Kind> static Kind& Volume(std::string_view layer, Vec3 surface) {
    SceneObject& volume = Create("volume");
    volume.Tf().SetPosition(surface);
    volume.SetLayer(Layers::Index(layer));
    auto& box = volume.Add<BoxCollider>();
    box.SetTrigger(true);
    box.SetSize({6, 4, 6});
    box.SetCenter({0, -2, 0});
    return volume.Add<Kind>();
  }
};

TEST_F(WaterTest, ADrySpotKeepsHimDryUntilItIsSwitchedOff) {
  auto& drySpot = Volume<WaterExcluder>("WaterExcluder", {0, 1, 0});
  Step(0.1);
  auto& water = Volume<Water>("Water", {0, 1, 0});
  Step(3.1);
  EXPECT_FALSE(Hero().Implementation(IWet{}).IsActive() || Hero().FootSteps().IsInWater());
  drySpot.SetEnabled(false);
  Step(3.1);
  EXPECT_TRUE(Hero().Implementation(IWet{}).IsActive() && Hero().FootSteps().IsInWater());
  water.Object().SetActive(false);
  EXPECT_TRUE(Hero().CurrentWater.empty());
}

TEST_F(WaterTest, ALightCrateFloatsAndGetsItsDampingBackHoweverItLeaves) {
  Volume<Water>("Water", {10, 4, 0});
  SceneObject& leaf = Create("leaf");  // a body without height, which is in the water before the crate
  leaf.Tf().SetPosition({12, 3.9f, 2});
  leaf.Add<BoxCollider>().SetSize({0.3f, 0, 0.3f});
  leaf.Add<RigidBody>().SetGravity(false);
  SceneObject& crate = Create("crate");
  crate.Tf().SetPosition({10, 5, 0});
  auto& collider = crate.Add<BoxCollider>();
  auto& body = crate.Add<RigidBody>();
  body.SetLinearDamping(0.25f);
  Step(5);
  EXPECT_NEAR(crate.Tf().Position().Y, 4, 0.8);  // the ground is at 0
  EXPECT_EQ(body.LinearDamping(), 8);

  body.SetKinematic(true);  // as if picked up,
  Step(0.1);
  EXPECT_EQ(body.LinearDamping(), 0.25f);
  body.SetKinematic(false);  // and put down again
  Step(2);
  EXPECT_NEAR(crate.Tf().Position().Y, 4, 0.8);

  collider.SetEnabled(false);
  Step(0.1);
  EXPECT_EQ(body.LinearDamping(), 0.25f);
}
}  // namespace
