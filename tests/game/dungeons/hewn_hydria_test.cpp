// The jar of the libation, in the hero's hands and out of them.
#include "game/combat/health/health.hpp"
#include "game/dungeons/libation/hewn_cave_hydria.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/world/carrying/carry_overhead_intractable.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
struct HewnHydria : HeroTest {
  void SetUp() override {
    HeroTest::SetUp();
    Room = &Create("room");
    SceneObject& spring = Create("spring");
    spring.Tf().SetPosition(SpringPlace);
    Jar = Spawn("Libation-Hydria", {0, 0, 1}).Find<HewnCaveHydria>();
    // As a child of the room the jar is destroyed with it. Carrying may change the parent, which
    // is why later tests check it again.
    Jar->Tf().SetParent(&Room->Tf());
    Jar->Bind(Room->Tf(), &spring.Tf());
    Jar->Spilled.Add(Room.Get(), [this] { ++Spills; });
    Step(0.2);
  }
  void PickUp() {
    ASSERT_TRUE(Finish(Jar->Carry()->Grab(&Hero())));
    Step();
    ASSERT_TRUE(Jar->IsCarried());
  }
  float Speed() { return Hero().Mover().MaxSpeedScaler.Multiplier(); }
  // The jar fills only at its spring, so being back there and not away is taken as full.
  bool IsFull() const { return !Jar->IsAway() && Distance(Jar->Tf().Position(), SpringPlace) < 0.1f; }

  static constexpr Vec3 SpringPlace{5, 0, 5};
  Ref<SceneObject> Room;
  Ref<HewnCaveHydria> Jar;
  int Spills = 0;
};
}  // namespace

TEST_F(HewnHydria, IsSpilledByABlowAndFullAgainAtItsSpring) {
  PickUp();
  EXPECT_NEAR(Speed(), 0.8f, 1e-5f);
  // A blow without damage must not spill the jar.
  Hero().Health()->TakeDamage(0);
  Step();
  EXPECT_TRUE(Jar->IsCarried());

  // Two blows in the same frame are still one spill, since the jar has left the hands at the
  // first.
  Hero().Health()->TakeDamage(5);
  Hero().Health()->TakeDamage(5);
  Step(0.1);
  EXPECT_EQ(Spills, 1);
  EXPECT_FALSE(Jar->IsCarried());
  EXPECT_EQ(Speed(), 1);
  // The jar is back about 3 seconds after the spill: not after 2.8, but after 3.2. Until then
  // nobody can pick it up.
  Step(2.7);
  EXPECT_FALSE(IsFull());
  EXPECT_FALSE(Jar->Carry()->CanInteract());
  Step(0.4);
  EXPECT_TRUE(IsFull());
  EXPECT_EQ(Jar->Tf().Parent(), &Room->Tf());
  PickUp();
}

TEST_F(HewnHydria, IsSpilledWhenItsCarrierDrowns) {
  PickUp();
  // The reference is taken before the death, so that the speed is read from the one who carried
  // the jar, whoever is the hero by then.
  Player& drowned = Hero();
  drowned.Health()->Kill();
  Step(0.2);
  EXPECT_EQ(Spills, 1);
  EXPECT_EQ(drowned.Mover().MaxSpeedScaler.Multiplier(), 1);
  Step(3.2);
  EXPECT_TRUE(IsFull());
}

TEST_F(HewnHydria, ComesBackFromAPitButNotFromALedge) {
  // Without this the body would fall by itself, and the two heights could not be told apart. The
  // limit lies between 3.9 and 4.1 below the room.
  Jar->Carry()->Body().SetKinematic(true);
  Jar->Tf().SetPosition({0, -3.9f, 0});
  Step(1);
  EXPECT_FALSE(IsFull());
  Jar->Tf().SetPosition({0, -4.1f, 0});
  Step(1);
  EXPECT_TRUE(IsFull());
}

TEST_F(HewnHydria, IsOnlyPutDownByWhoHasIt) {
  // Putting down what one does not carry gives false and changes nothing.
  EXPECT_FALSE(Finish(Jar->PutDown(&Hero())));
  PickUp();
  const Task<bool> pouring = Jar->PutDown(&Hero());
  // The blow comes while the pouring is under way. From its start the jar can no longer be
  // spilled, so the task still ends with true.
  Hero().Health()->TakeDamage(5);
  EXPECT_TRUE(Finish(pouring));
  EXPECT_EQ(Spills, 0);
  Step();
  EXPECT_FALSE(Jar->IsCarried());
}

// The jar is destroyed with the room even while the hero holds it, and his speed must not stay
// reduced.
TEST_F(HewnHydria, GoesWithItsRoomFromTheHerosHands) {
  PickUp();
  Room->DestroyNow();
  Step(0.1);
  EXPECT_FALSE(Jar);
  EXPECT_EQ(Speed(), 1);
}
