// The freedman's chains hang from the hero and lash the enemies that he rolls past. Killing the last enemy around him
// heals the hero.
#include "game/mechanics/powers/freedman/freedman_chains.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// The fixture loads one chain mechanic before each test, and WearChains wields it and finds the
// rig that this hangs below the hero. Tests then either read the rig's segments or let the hero
// act among statues and compare the tracker's cooldown with the life that each statue lost.
class Freedman : public PowerTest {
 protected:
  void SetUp() override {
    PowerTest::SetUp();
    _chain = Assets::Load<UniqueMechanic>("Freedman-BrokenChain").Result();
  }
  // Gives null unless exactly one rig hangs below the hero, so a caller's check fails on a doubled
  // rig as well as on a missing one. The search comes after the step, once the mechanic has had
  // time to build it.
  Ref<FreedmanChains> WearChains() {
    Wield(*_chain);
    Step(1);
    const auto rigs = Hero().FindAllBelow<FreedmanChains>();
    return rigs.size() == 1 ? rigs.front() : nullptr;
  }
  static float LowestOf(FreedmanChains& chains) {
    std::vector<FreedmanChains::Segment> segments;
    chains.CollectSegments(segments);
    // With no segments at all this stays Infinity, which the upper bound in hangsWell rejects.
    float lowest = Infinity;
    for (const auto& segment : segments) lowest = std::min({lowest, segment.From.Y, segment.To.Y});
    return lowest;
  }
  Ptr<UniqueMechanic> _chain;
};

TEST_F(Freedman, ChainsHangAboveTheGroundAndComeBackWithTheTools) {
  const Ref<FreedmanChains> chains = WearChains();
  ASSERT_TRUE(chains);
  EXPECT_EQ(chains->Count(), 2);
  const auto hangsWell = [&] { return LowestOf(*chains) > -0.02f && LowestOf(*chains) < 0.5f; };
  EXPECT_TRUE(hangsWell());
  Push({0, 1});
  for (int i = 0; i < 60; ++i) {
    Step();
    // The bound is a little looser than at rest, -0.05 against -0.02, since the links swing while
    // he runs.
    ASSERT_GT(LowestOf(*chains), -0.05f);
  }
  Push({});
  RightHand().Equip(nullptr);
  Step(0.1);
  // The old reference must go false with the weapon, and the next WearChains passes only if a
  // single new rig appears.
  EXPECT_FALSE(chains);
  EXPECT_TRUE(WearChains());
}

TEST_F(Freedman, SweptWaysAreForgottenWithAFling) {
  const Ref<FreedmanChains> chains = WearChains();
  ASSERT_TRUE(chains);
  std::vector<FreedmanChains::Segment> segments;
  chains->CollectSegments(segments);
  // The second call has earlier positions to sweep from, so its count holds the ways as well as
  // the links. The size may shrink later only because each call refills the vector instead of
  // adding to it.
  chains->CollectSegments(segments);
  const size_t withWays = segments.size();
  chains->Fling(Vec3::Right, 9, 0.3f);
  chains->CollectSegments(segments);
  EXPECT_LT(segments.size(), withWays) << "only the links";
  chains->CollectSegments(segments);
  EXPECT_EQ(segments.size(), withWays);
}

TEST_F(Freedman, ARollLashesEachOnceAndRestsOnlyAfterAHit) {
  ASSERT_TRUE(WearChains());
  const Ref<PairWeaponTracker> power = Tracker(*_chain);
  auto roll = [&] {
    // Stamina is refilled so that no roll fails for want of it, and the push ends right after the
    // tap so that he doesn't run on afterwards.
    Hero().Stamina().Restore();
    Push({0, 1});
    Tap(Dodge);
    Push({});
    StepUntil([] { return Playing().starts_with("Movement"); }, 3);
  };
  roll();
  EXPECT_FALSE(power->IsCoolingDown()) << "nobody was there";
  // Taken after the first roll, which has moved him. The statues stand 0.95 to either side of his
  // way, so the next roll leads between them.
  const Vec3 here = Position();
  AI& right = Statue("Enemy-SatyrBrute", here + Vec3(0.95f, 0, 1.5f));
  AI& left = Statue("Enemy-SatyrBrute", here + Vec3(-0.95f, 0, 1.5f));
  roll();
  EXPECT_TRUE(power->IsCoolingDown());
  EXPECT_GT(Lost(right), 0);
  EXPECT_EQ(Lost(right), Lost(left));
  const int once = Lost(right);
  // Back at the same start the statues are within reach again, so an unchanged loss can't be put
  // down to distance.
  Hero().Mover().Warp(here);
  Step(0.3);
  roll();
  EXPECT_EQ(Lost(right), once) << "the chains rest";
}

TEST_F(Freedman, TheLastKillFreesAWoundedHeroAlone) {
  const Ptr<UniqueMechanic> freedom = Assets::Load<UniqueMechanic>("Freedman-Freedom").Result();
  Wield(*freedom);
  ::Health& health = *Hero().Health();
  AI& first = Statue("Enemy-Satyr", {0, 0, 4});
  AI& last = Statue("Enemy-Satyr", {0, 0, 9.9f});
  AI& far = Statue("Enemy-Satyr", {0, 0, 15});
  auto kill = [&](AI& enemy) {
    // Life is set anew before each kill, so that a heal is measured from exactly 50.
    health.SetValue(50);
    SceneObject& blade = RightHand().Instance()->Object();
    enemy.Health()->TakeDamage(9999, {&blade, &Hero().Object()}, {DamageType::Slash});
    Step();
  };
  const Ref<PairWeaponTracker> power = Tracker(*freedom);
  kill(first);
  EXPECT_FALSE(power->IsCoolingDown()) << "another one stands near";
  kill(far);
  EXPECT_FALSE(power->IsCoolingDown()) << "this one was too far away";
  kill(last);
  // With a maximum of 100 this expects 50 + 15 = 65.
  EXPECT_EQ(health.Value(), 50 + health.MaxValue() * 15 / 100);
  EXPECT_TRUE(power->IsCoolingDown());
}
}  // namespace
