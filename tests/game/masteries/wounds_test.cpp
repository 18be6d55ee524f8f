/*
 * Follows a bleeding wound from the cuts that fill it, through its opening or its drying, to the
 * stream of blood that shows it, and also covers the limp from a cut out of a dodge. Cuts are
 * struck directly through the precise blow, without input or animation, so the tests know exactly
 * how many have landed. The victim has 1000 health, which keeps it alive through an opened wound
 * and makes shares of its maximum easy to read. The last two tests need no fight and check the
 * pips and the choice of a bone.
 */
#include "engine/particles/particle_system.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/moves/finishers/precise_blow.hpp"
#include "game/masteries/moves/wounds/player_bleed.hpp"
#include "game/masteries/moves/wounds/player_hamstring.hpp"
#include "game/masteries/rogue/bleed_node.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
class Wounds : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    Wear("Item-BronzeDagger");
    Victim = Spawn("Enemy-Satyr", {0, 0, 2}).Find<AI>();
    Victim->AttackBlocker.Activate(&Hero());
    Victim->Health()->SetMaxValue(1000);
    // Refilled after the maximum is raised, so that the victim starts at the full 1000.
    Victim->Health()->Restore();
    Bleed = Hero().Find<PlayerBleed>();
  }
  static Ref<MeleeWeapon> Blade() { return Hero().Equipment().ActiveRightArmSlot()->Instance().As<MeleeWeapon>(); }
  void Cut(Tags data = {}) {
    PreciseBlow::Strike(*Blade(), *Victim, 1, std::move(data));
    Step();
  }
  // Looked up anew on each call, because the stream comes and goes with the wound. It is null
  // while there is none.
  Ref<BleedStream> Stream() const { return Victim->FindBelow<BleedStream>(); }

  Ref<AI> Victim;
  Ref<PlayerBleed> Bleed;
};

TEST_F(Wounds, FiveCutsOpenOne) {
  Cut();
  EXPECT_EQ(Bleed->FillOf(*Victim), 0);  // the skill isn't learned yet
  Learn("Mastery-Rogue-Bleed", 3);
  int opened = 0;
  Bleed->WoundOpened.Add(&Hero(), [&](AI&) { ++opened; });

  Cut();
  EXPECT_NEAR(Bleed->FillOf(*Victim), 0.2f, 1e-3);
  ASSERT_TRUE(Stream());
  EXPECT_TRUE(Stream()->Anchor());
  // With the cut above, these make four, or a fill of 0.8. The fifth reaches 1, opens the wound
  // and sets the fill back to 0.
  for (int i = 0; i < 3; ++i) Cut();
  EXPECT_EQ(opened, 0);
  const int before = Victim->Health()->Value();
  Cut();
  EXPECT_EQ(opened, 1);
  // At least 200, since the cut's own damage comes on top of the wound's.
  EXPECT_GE(before - Victim->Health()->Value(), 200);  // a fifth of its maximum health
  EXPECT_EQ(Bleed->FillOf(*Victim), 0);
  Step(4);
  EXPECT_FALSE(Stream());
}

TEST_F(Wounds, DrainHealthUntilTheyDry) {
  Learn("Mastery-Rogue-Bleed", 3);
  Cut();
  const int before = Victim->Health()->Value();
  Step(2.9);
  // The wound takes 2% of 1000 a second, times its fill of 0.2, so 4 points a second. Of the 2.9 s
  // only 2.5 count, which makes 10; a drain over the whole time would give 11.6 and miss the
  // tolerance.
  EXPECT_NEAR(before - Victim->Health()->Value(), 2.5 * 1000 * 0.02 * 0.2, 1);
  EXPECT_NEAR(Bleed->FillOf(*Victim), 0.2f, 1e-3);
  Step(1.2);
  EXPECT_EQ(Bleed->FillOf(*Victim), 0);
}

TEST_F(Wounds, TheDeadBleedOnForAWhile) {
  Learn("Mastery-Rogue-Bleed", 1);
  Cut();
  Victim->Health()->Kill();
  Step(1);
  ASSERT_TRUE(Stream());
  EXPECT_GT(Stream()->Particles()->Count(), 5);
  Step(5);
  EXPECT_FALSE(Stream());
}

TEST_F(Wounds, ItemsMakeOtherWeaponsCut) {
  Wear("Item-WoodmansAxe");
  Learn("Mastery-Rogue-Bleed", 0);
  EXPECT_FALSE(Bleed->Splash(*Victim, 0, &Hero(), 1));
  // The amount is in percent of a full wound, so 50 gives a fill of 0.5. An amount of 0 is
  // refused.
  EXPECT_TRUE(Bleed->Splash(*Victim, 50, &Hero(), 2));
  EXPECT_NEAR(Bleed->FillOf(*Victim), 0.5f, 1e-3);
  const int before = Victim->Health()->Value();
  Step(1);
  EXPECT_EQ(Victim->Health()->Value(), before);  // without a level from the mastery or an item, the wound does no harm

  // Each source registers a function that returns its level for the weapon. With level 2 the wound
  // that is already there begins to drain.
  Bleed->ItemCutLevels[&Hero()] = {&Hero(), [](MeleeWeapon&) { return 2; }};
  Step(1);
  EXPECT_LT(Victim->Health()->Value(), before);

  // Without that source of a level, a weaker one counts.
  Bleed->ItemCutLevels.Remove(&Hero());
  Bleed->ItemCutLevels[Bleed] = {&Hero(), [](MeleeWeapon&) { return 1; }};
  Bleed->Splash(*Victim, 10, Bleed, 1);
  const int since = Victim->Health()->Value();
  Step(1);
  EXPECT_LT(Victim->Health()->Value(), since);
}

TEST_F(Wounds, ACutOutOfADodgeLames) {
  Learn("Mastery-Rogue-Hamstring", 1);
  const auto hamstring = Hero().Find<PlayerHamstring>();
  auto speedFactor = [&] { return Victim->Animator()->SpeedScaler.TryGetValue(PlayerHamstring::SpeedKey); };
  Cut();
  EXPECT_FALSE(speedFactor());
  Cut({HamstringHitTag{}});
  EXPECT_TRUE(hamstring->IsLimping(*Victim));
  EXPECT_NEAR(*speedFactor(), 0.6f, 0.1f);
  // The second cut comes 2 s after the first. The limp is still there 2 s later, when the first
  // alone would have ended, and is gone after one more second.
  Step(2);
  Cut({HamstringHitTag{}});
  Step(2);
  EXPECT_TRUE(speedFactor());  // the second cut has prolonged the limp
  Step(1);
  EXPECT_FALSE(speedFactor());
  EXPECT_FALSE(hamstring->IsLimping(*Victim));
}
}  // namespace

TEST(PlayerBleed, CountsPips) {
  EXPECT_EQ(PlayerBleed::PipsOf(0, 5), 0);
  EXPECT_EQ(PlayerBleed::PipsOf(0.01f, 5), 1);
  // Pips are rounded up: 0.4 x 5 is exactly 2, while 0.41 x 5 = 2.05 already lights a third. Any
  // fill above zero shows at least one.
  EXPECT_EQ(PlayerBleed::PipsOf(0.4f, 5), 2);
  EXPECT_EQ(PlayerBleed::PipsOf(0.41f, 5), 3);
  EXPECT_EQ(PlayerBleed::PipsOf(1, 5), 5);
}

TEST(BleedStream, FindsTheBoneThatWasCut) {
  const auto scene = Scenes::Create("Test", true);
  auto bone = [&](Transform* parent, Vec3 position) {
    Transform& made = scene->Create("bone", parent).Tf();
    made.SetPosition(position);
    return Ref<Transform>(&made);
  };
  // The thigh runs from 1 m down to 0.5 m and the shin from there to the ground. A wound belongs
  // to the bone at the upper end of its stretch, so a cut at 0.8 m goes to the hip and one at 0.3
  // m to the knee.
  const Ref<Transform> root = bone(nullptr, {}), hip = bone(root.Get(), {0, 1, 0}),
                       knee = bone(hip.Get(), {0, 0.5f, 0}), foot = bone(knee.Get(), {0, 0, 0});
  const Ref<Transform> bones[] = {hip, knee, foot};
  EXPECT_EQ(BleedStream::WoundBoneOf(nullptr, *root, bones, {0.1f, 0.8f, 0}), hip);
  EXPECT_EQ(BleedStream::WoundBoneOf(nullptr, *root, bones, {0.1f, 0.3f, 0}), knee);
  EXPECT_EQ(BleedStream::WoundBoneOf(nullptr, *root, bones, {0.1f, 0.5f, 0}), knee);  // the deeper of equally near ones
  EXPECT_EQ(BleedStream::WoundBoneOf(nullptr, *root, {}, {}), nullptr);
}
