/*
 * Checks mesh colliders, both as plain triangles and as convex hulls: casts against them, bodies
 * and walkers on top of them, and the setups they refuse. The meshes are built in code, a cube and
 * a flat land, so distances can be worked out by hand. Land is always the ground at height 0,
 * apart from the test of refused setups, where it is a shape without volume.
 */
#include "engine/physics/mesh_collider.hpp"

#include "engine/assets/assets.hpp"
#include "tests/engine/physics/physics_fixture.hpp"

namespace {

struct MeshColliderTest : PhysicsTest {
  static Ptr<Mesh> Made(std::vector<Vec3> positions, std::vector<uint32_t> indices) {
    auto mesh = Assets::Create<Mesh>("mesh");
    mesh->Positions = std::move(positions);
    mesh->Indices = std::move(indices);
    // Called once both lists are filled, so nothing is told of a half-made mesh.
    mesh->Changed();
    return mesh;
  }
  static Ptr<Mesh> Cube() {  // one metre wide
    std::vector<Vec3> corners;
    // The three bits of i choose the side in X, Y and Z: 5 is binary 101 and gives (0.5, -0.5,
    // 0.5).
    for (int i = 0; i < 8; ++i)
      corners.push_back(Vec3{float(i & 1), float(i >> 1 & 1), float(i >> 2)} - Vec3::One * 0.5f);
    // Two triangles for each face, wound so that the cross product of their edges points outwards.
    return Made(std::move(corners), {0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4,
                                     2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5});
  }
  // A side of 40 with cells of 0.5 reaches from -10 to 10. The halving is in whole numbers, so an
  // odd side would lie off centre.
  static Ptr<Mesh> Land(int side, float cell) {  // flat, around the origin
    std::vector<Vec3> positions;
    std::vector<uint32_t> indices;
    const auto row = uint32_t(side + 1);
    for (int z = 0; z <= side; ++z)
      for (int x = 0; x <= side; ++x) positions.push_back({float(x - side / 2) * cell, 0, float(z - side / 2) * cell});
    // Each cell gives two triangles that share a diagonal. With a side of 2 a row has 3 points,
    // and the cell at x = 1, z = 0 gives 1, 4, 2 and 2, 4, 5.
    for (uint32_t z = 0; z + 1 < row; ++z)
      for (uint32_t x = 0; x + 1 < row; ++x)
        for (uint32_t corner : {0u, row, 1u, 1u, row, row + 1}) indices.push_back(z * row + x + corner);
    return Made(std::move(positions), std::move(indices));
  }
  MeshCollider& Add(std::string name, Ptr<Mesh> mesh, bool isConvex, Vec3 position = {}) {
    auto& collider = Object(std::move(name), position).Add<MeshCollider>();
    collider.SetShape(mesh);
    collider.SetConvex(isConvex);
    return collider;
  }
};
}  // namespace

TEST_F(MeshColliderTest, IsHitOnceFromOutsideAndNeverFromInside) {
  for (bool isConvex : {false, true})
    for (Vec3 scale : {Vec3{2, 2, 2}, {-2, 2, 2}}) {
      auto& cube = Add("cube", Cube(), isConvex, {10, 0, 0});
      cube.Tf().SetLocalScale(scale);
      std::vector<CastHit> hits;
      ASSERT_EQ(Physics::RayAll({10, 5, 0}, -Vec3::Up, 100, hits), 1) << "through the edge between two triangles";
      EXPECT_FLOAT_EQ(hits[0].Distance, 4);
      EXPECT_EQ(hits[0].Normal, Vec3::Up);
      EXPECT_FALSE(Physics::Ray({10, 0, 0}, -Vec3::Up));
      EXPECT_EQ(Physics::SweepAll(Shape::Sphere(0.5f), Vec3{10, 5, 0}, -Vec3::Up, 100, hits), 1);
      // The top is at 1, so the sphere's centre stops at 1.5, after 3.5 m.
      EXPECT_NEAR(hits[0].Distance, 3.5f, 1e-3f);
      // This sphere already overlaps the top at its start, which counts as a hit at distance 0.
      EXPECT_EQ(Physics::SweepAll(Shape::Sphere(0.5f), Vec3{10, 1, 0}, -Vec3::Up, 100, hits), 1);
      EXPECT_EQ(hits[0].Distance, 0);
      EXPECT_EQ(cube.WorldBounds(), Bounds::Around({10, 0, 0}, {2, 2, 2}));
      EXPECT_NEAR(Distance(cube.ClosestPoint({10, 3, 0.5f}), {10, 1, 0.5f}), 0, 1e-3f);
      cube.Object().DestroyNow();
    }
}

TEST_F(MeshColliderTest, CarriesBodiesAndWalkers) {
  Add("land", Land(40, 0.5f), false);
  // The prop is convex because a collider of plain triangles can't be moved by a body.
  auto& prop = Add("prop", Cube(), true, {0, 2, 0}).Object().Add<RigidBody>();
  auto& box = Drop("box", {3, 2, 0});
  auto& walker = Walker({-3, 0.1f, -4});
  for (int i = 0; i < 240; ++i) {
    FrameLoop::Step();
    walker.Move({0, -9.81f / 60, 0});
    walker.Move({0.02f, 0, 0.01f});
    EXPECT_TRUE(walker.IsGrounded());
  }
  EXPECT_NEAR(prop.Tf().Position().Y, 0.5f, 0.02f);
  EXPECT_NEAR(box.Tf().Position().Y, 0.5f, 0.02f);
  // 240 moves of 0.02 and 0.01 add up to 4.8 and 2.4, so Z ends at -4 + 2.4 = -1.6.
  EXPECT_NEAR(Distance(walker.Tf().Position(), {-3 + 4.8f, 0.01f, -1.6f}), 0, 0.02f);
}

TEST_F(MeshColliderTest, WhoStartsInsideARockComesOutAboveTheLand) {
  Add("land", Land(40, 0.5f), false);
  // The rock reaches from -0.5 to 5.9, through the land. With its feet at 0, a walker 1.8 m high
  // would be free after 2.3 m downwards but only after about 3.5 m sideways.
  Box("rock", {0, 2.7f, 0}, {7, 6.4f, 7});  // the shortest way out may lead down
  for (float height : {0.f, 0.5f, 2.f}) {
    auto& walker = Walker({0.3f, height, 0.2f});
    for (int i = 0; i < 120; ++i) {
      FrameLoop::Step();
      walker.Move({0, -9.81f / 60, 0});
    }
    EXPECT_NEAR(walker.Tf().Position().Y, 0, 0.05f) << height;
    walker.Object().DestroyNow();
  }
}

TEST_F(MeshColliderTest, OnlyConvexOnesMoveOrTrigger) {
  Add("flag", Land(2, 1), false).SetTrigger(true);
  Add("sheet", Land(2, 1), false).Object().Add<RigidBody>();
  Add("empty", nullptr, false);
  Add("flat", Land(2, 1), true);
  FrameLoop::Step();
  // One error for each collider above: a trigger and a moving body of plain triangles, one without
  // a mesh, and a hull without volume.
  EXPECT_EQ(TakeErrors().size(), 4u);
}

TEST_F(MeshColliderTest, ThinThingsThrownAtItStayOnTop) {
  Add("land", Land(40, 1), false);
  std::vector<Ref<RigidBody>> coins;
  for (int i = 0; i < 25; ++i) {
    auto& coin = Drop("coin", {float(i % 5) * 1.3f, 1 + float(i) * 0.07f, float(i / 5) * 1.3f}, {0.22f, 0.04f, 0.22f});
    // The coins are 4 cm thick and get faster with i: the last is thrown down at 12 m/s while it
    // spins.
    coin.SetVelocity({0, -float(i) * 0.5f, 0});
    coin.SetAngularVelocity({float(i), 3, 9});
    coins.push_back(&coin);
  }
  for (int i = 0; i < 180; ++i) FrameLoop::Step();
  // The range from -0.05 to 0.15 allows for a coin that lies flat or stands on its edge, but not
  // for one that fell through.
  for (auto coin : coins) EXPECT_NEAR(coin->Tf().Position().Y, 0.05f, 0.1f);
}
