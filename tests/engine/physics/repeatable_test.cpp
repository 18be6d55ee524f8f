// Forty walkers chase one another through two blocks, one of which is loaded later, and push crates about.
#include <bit>

#include "tests/engine/physics/physics_fixture.hpp"

namespace {
constexpr int Walkers = 40, Crates = 30;
constexpr float Frame = 1 / 60.f, Half = 12;  // in seconds, and half the width of a block

// Falls and runs in two separate moves a frame. Run has to set Prey before the first step, since
// OnFrame uses it unchecked.
struct Walker : Component {
  Ref<CharacterController> Body, Prey;
  float Fall = 0;
  void OnFirstFrame() override { Body = Find<CharacterController>(); }
  void OnFrame() override {
    const auto seconds = float(Time::Delta());
    Fall = Body->IsGrounded() ? 0 : Fall - 9.81f * seconds;
    // One more frame of gravity is added to Fall, so even a grounded walker, whose Fall is 0, is
    // pressed down by 9.81 / 60 / 60, about 2.7 mm a frame.
    Body->Move({0, (Fall - 9.81f * seconds) * seconds, 0});
    // Runs at 3 m/s, and slower within 1 m of the prey: at 0.5 m it is 1.5 m/s.
    Body->Move(ClampLength(Flat(Prey->Tf().Position() - Tf().Position()), 1) * (3 * seconds));
  }
  void OnControllerHit(const ControllerHit& hit) override {
    if (Ref<RigidBody> body = hit.Collider->Body(); body && !body->IsKinematic())
      body->AddForceAt(hit.MoveDirection * 5, hit.Point, ForceMode::Impulse);
  }
};

struct Chase : PhysicsTest {
  // Walled on all sides except the one towards the other block, with pillars, steps and a ramp.
  Ptr<Scene> Block(std::string name, float x) {
    auto block = Scenes::Create(std::move(name));
    auto add = [&](Vec3 position, Vec3 size, Vec3 turn = {}) {
      auto& object = block->Create("piece");
      object.Tf().SetPose(position + Vec3{x, 0, 0}, Quat::Euler(turn));
      object.Add<BoxCollider>().SetSize(size);
    };
    // The end wall goes on the side away from X = 0, where the open sides of the two blocks meet.
    // Together they reach from -24 to 24.
    const float side = x < 0 ? -1.f : 1.f;
    add({0, -0.5f, 0}, {2 * Half, 1, 2 * Half});
    add({side * (Half + 0.5f), 2, 0}, {1, 6, 2 * Half});
    add({0, 2, Half + 0.5f}, {2 * Half, 6, 1});
    add({0, 2, -Half - 0.5f}, {2 * Half, 6, 1});
    for (int i = 0; i < 9; ++i) add({float(i % 3) * 6 - 6, 1, float(i / 3) * 6 - 6}, {1, 2, 1}, {0, float(i * 25), 0});
    // Each step is centred at half its height, so all stand on the floor at Y = 0 and their tops
    // rise from 0.25 to 1.
    for (int i = 0; i < 4; ++i) add({9, 0.125f * float(i + 1), float(i) - 9}, {3, 0.25f * float(i + 1), 1});
    add({-9, 0.4f, 8}, {4, 0.2f, 4}, {0, 0, 20});
    return block;
  }

  std::vector<uint32_t> Run(uint32_t seed, float seconds) {
    auto first = Block("first", -Half);
    std::vector<CharacterController*> all;
    std::vector<RigidBody*> crates;
    auto place = [&] {
      // Unsigned overflow wraps by definition, so a seed gives the same places everywhere. Each
      // byte spans 0 to 21.25 after the division, which keeps X within -22.5 to -1.25, inside the
      // first block.
      seed = seed * 1664525 + 1013904223;
      return Vec3{float(seed >> 8 & 0xFF) / 12 - 22.5f, 0.5f, float(seed >> 16 & 0xFF) / 12 - 10.5f};
    };
    for (int i = 0; i < Walkers; ++i) {
      auto& walker = PhysicsTest::Walker(place());
      // The :: is needed because the fixture's method Walker hides the component of that name.
      walker.Object().Add<::Walker>();
      all.push_back(&walker);
    }
    // 7 and 40 share no factor, so each walker is the prey of exactly one other: 0 chases 1, 1
    // chases 8, 2 chases 15. Nobody gets himself.
    for (size_t i = 0; i < all.size(); ++i) all[i]->Find<::Walker>()->Prey = all[(i * 7 + 1) % all.size()];
    for (int i = 0; i < Crates; ++i) crates.push_back(&Drop("crate", place() + Vec3::Up * 3, {0.5f, 0.5f, 0.5f}));
    Volume("volume", {0, 1, 0}, {4, 2, 2 * Half});

    Ptr<Scene> second;
    int entered = 0;
    for (float time = 0; time < seconds; time += Frame) {
      // A run must last longer than this second, as both blocks are unloaded at the end.
      if (!second && time > 1) second = Block("second", Half);
      FrameLoop::Step(Frame);
      entered += int(Heard().size());
    }
    std::vector<uint32_t> state{uint32_t(entered)};
    auto note = [&](const Component& what) {
      const Vec3 at = what.Tf().Position();
      EXPECT_TRUE(std::abs(at.X) < 2 * Half && std::abs(at.Z) < Half && at.Y > -0.1f && at.Y < 8)
          << what.Object().Name << " left the world: " << at.X << " " << at.Y << " " << at.Z;
      // Bits are compared instead of floats, so that even 0 and -0 count as different.
      for (float value : {at.X, at.Y, at.Z}) state.push_back(std::bit_cast<uint32_t>(value));
    };
    for (auto* walker : all) {
      note(*walker);
      walker->Object().DestroyNow();
    }
    for (auto* crate : crates) {
      note(*crate);
      crate->Object().DestroyNow();
    }
    for (auto scene : {first, second}) Scenes::Unload(*scene);
    // Here scene is the fixture's own again. What Run put there must go, or the next run in the
    // same test would start in another world.
    for (auto root : scene->Roots())
      if (root->Name != "stepper") root->DestroyNow();
    return state;
  }
};
}  // namespace

TEST_F(Chase, EndsInTheSameStateToTheLastBit) {
  const char* minutes = std::getenv("CHASE_MINUTES");
  const float seconds = minutes ? 60 * std::strtof(minutes, nullptr) : 20;
  auto state = Run(1, seconds);
  EXPECT_GT(state[0], 0u) << "somebody went through the volume";
  EXPECT_EQ(Run(1, seconds), state);
  // Another seed must end differently, or the equality above would prove nothing.
  EXPECT_NE(Run(2, seconds), state);
}
