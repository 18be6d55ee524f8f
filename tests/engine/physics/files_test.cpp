/*
 * Writes a crate template into a temporary folder, opens the folder as assets and spawns the
 * crate, then checks that the written values act in the world. Opening returns one problem for an
 * unknown layer and none for a known one.
 */
#include <fstream>

#include "engine/assets/assets.hpp"
#include "tests/engine/physics/physics_fixture.hpp"
#include "tests/support/temp_folder.hpp"

// What authors write into templates arrives in the world, and a layer that isn't there is refused.
TEST_F(PhysicsTest, FilesDescribeCrates) {
  TempFolder folder;
  std::filesystem::create_directory(folder / "props");
  // Each call writes the same file anew with another layer, so the second replaces the refused
  // one.
  auto open = [&](std::string_view layer) {
    std::ofstream(folder / "props/crate.json") << R"({"$type": "Template", "$name": "Crate", "root": {"components": [
      {"$type": "BoxCollider", "size": [1, 2, 3], "center": [0, 1, 0]},
      {"$type": "RigidBody", "mass": 40, "linearDamping": 2},
      {"$type": "CharacterController", "$enabled": false, "radius": 0.5, "height": 1, "excludeLayers": [")"
                                               << layer << R"("]}]}})";
    return Assets::Open(folder.Path);
  };
  EXPECT_EQ(open("Nowhere").size(), 1u);
  ASSERT_EQ(open("Water"), Lines());
  auto crate = Assets::Spawn("Crate", Place::At({0, 5, 0})).Result();
  // Spawned at Y = 5 with its centre 1 higher and a height of 2, the box reaches from 5 to 7.
  EXPECT_EQ(crate->Find<BoxCollider>()->WorldBounds(), (Bounds{{-0.5f, 5, -1.5f}, {0.5f, 7, 1.5f}}));
  auto controller = crate->Find<CharacterController>();
  EXPECT_FALSE(controller->Enabled());
  EXPECT_EQ(controller->ExcludeLayers(), Layers::Mask({"Water"}));
  auto body = crate->Find<RigidBody>();
  body->AddForce({80, 0, 0}, ForceMode::Impulse);
  // 80 / 40 = 2; no step runs in between, so the damping of 2 takes nothing off.
  EXPECT_FLOAT_EQ(body->Velocity().X, 2);
  crate->DestroyNow();
  Assets::DropAll();
}
