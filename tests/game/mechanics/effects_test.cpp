// The effects that powers show, and enemies that powers hold on the ground.
#include "engine/particles/particle_system.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/renderer.hpp"
#include "game/effects/ring_gauge.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/effects/falling_copies.hpp"
#include "game/mechanics/effects/ground_ring.hpp"
#include "game/mechanics/effects/leg_webs.hpp"
#include "game/mechanics/effects/lying_hold.hpp"
#include "game/mechanics/effects/mechanic_dome.hpp"
#include "game/mechanics/effects/timer_ring.hpp"
#include "game/mechanics/effects/wall_detection.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "tests/allocations.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// Tries the building blocks of powers on their own, without the powers that use them: pooled
// effects, rings, webs, domes, falling copies, holds on lying enemies and the search for walls.
// Tests build the ground from plain boxes and check positions against their faces. Effects that
// aren't components here are ticked by the test itself, so after time has passed they change when
// Tick or LateTick is called.
struct PowerEffectsTest : EnemyTest {
  // The position is the middle of the box, so its top lies half the height above: a middle at 0.25
  // with height 0.5 ends at 0.5.
  static BoxCollider& Block(Vec3 middle, Vec3 size) {
    auto& block = Scenes::Active().Create("block").Add<BoxCollider>();
    block.Tf().SetPosition(middle);
    block.SetSize(size);
    return block;
  }
  // Every copy is asked to appear at (1, 2, 3) in the world, whatever its parent.
  static Ref<SceneObject> Play(EffectPool& pool, double lifetime, Transform* parent = nullptr) {
    return pool.Play({{1, 2, 3}, {}}, {.Lifetime = lifetime, .Parent = parent, .Scale = 2});
  }
  static LayerMask Ground() { return Layers::Mask({"Default"}); }
};
}  // namespace

TEST_F(PowerEffectsTest, APoolPlaysItsCopiesAgain) {
  EffectPool pool(Load<Template>("vfx-hit-sparks"));  // without a pool the effect would destroy itself
  const Ref<SceneObject> first = Play(pool, 2), second = Play(pool, 0.1);
  Step(0.2);
  pool.Tick();
  EXPECT_EQ(pool.BusyCount(), 1);
  EXPECT_FALSE(second->ActiveInTree());
  // The second copy ran out after 0.1 s and went back to the pool, so the next play must take the
  // same object and start its particles again.
  EXPECT_EQ(Play(pool, Infinity), second);
  EXPECT_TRUE(second->Find<ParticleSystem>()->IsEmitting());

  pool.Fade(first, 10);
  // The first copy had 2 s to live and 0.2 s are gone, so after 1.9 s more it is over, although
  // the fade asked for 10.
  Step(1.9);
  pool.Tick();
  EXPECT_EQ(pool.FreeCount(), 1) << "a fade never lengthens a life";
  pool.Release(second);
  EXPECT_EQ(pool.FreeCount(), 2);

  SceneObject& carrier = Scenes::Active().Create("carrier");
  carrier.Tf().SetPosition({5, 0, 0});
  const Ref<SceneObject> carried = Play(pool, Infinity, &carrier.Tf());
  EXPECT_EQ(carried->Tf().Position(), Vec3(1, 2, 3));
  // The carried copy dies with its carrier. The pool must drop it and not count it as free: of the
  // two free copies one had been lent out, so one is left.
  carrier.DestroyNow();
  pool.Tick();
  EXPECT_EQ(pool.BusyCount(), 0);
  EXPECT_EQ(pool.FreeCount(), 1);
}

// The ring has radius 3 and floats 0.06 above what it finds. Share 0 lies ahead and 0.25 to the
// right, on a step 0.5 high, so the height there is 0.56. On the left the block is 2 high, and the
// ring stays at the floor.
TEST_F(PowerEffectsTest, AGroundRingClimbsStepsButNoWalls) {
  Block({3, 0.25f, 0}, {2, 0.5f, 2});
  Block({-3, 1, 0}, {2, 2, 2});
  GroundRing& ring = GroundRing::Create("ring", Material::Create("line"), Color::White, 0.1f);
  ring.Plant({}, 3, Ground());
  const auto height = [&](float share) { return ring.PointAt(share).Y; };
  EXPECT_NEAR(height(0), 0.06f, 0.01f);
  EXPECT_NEAR(height(0.25f), 0.56f, 0.01f) << "to the right, since it runs clockwise";
  EXPECT_NEAR(height(0.75f), 0.06f, 0.01f);

  const auto& shown = ring.Find<LineRenderer>()->Points();
  ring.ShowFill(0.51f);
  // The arc holds its start, every whole corner passed and one end between two corners. With 64
  // segments 0.51 makes 32.64, so there are 32 + 2 = 34 points.
  EXPECT_EQ(int(shown.size()), int(0.51f * float(ring.Segments())) + 2);
  EXPECT_LT(Distance(shown.back(), ring.PointAt(0.51f)), 0.001f);
  ring.Move({0, 5, 1});
  // The centre moves to z = 1 and the radius is 3, so the front lies at 4. Its height still comes
  // from the ground and not from the 5 in the new centre.
  EXPECT_LT(Distance(shown.front(), {0, 0.06f, 4}), 0.01f);
  ring.ShowFill(0);
  EXPECT_TRUE(shown.empty());
}

TEST_F(PowerEffectsTest, AWebHoldsTheLegsUntilItsEnemyIsGone) {
  struct Look : LegWebLook {
    // The leading colons are needed because the method has the same name as the type and hides it
    // inside this struct.
    Ptr<::Template> Template() const override { return Load<::Template>("Power-LegWeb"); }
  } look;
  LegWebs webs(look);
  const Ref<AI> satyr = &Statue("Enemy-Satyr", {0, 0, 4});
  webs.Show(satyr);
  const Ref<SceneObject> web = webs.Of(satyr);
  ASSERT_TRUE(web);
  satyr->Teleport({2, 0, 4});
  Step(0.3);
  webs.LateTick();
  EXPECT_LT(Distance(web->Tf().Position(), satyr->Tf().Position()), 0.01f);
  EXPECT_LT(Distance(web->Tf().LocalScale(), look.SizeOf(*satyr)), 0.001f);

  satyr->Object().DestroyNow();
  // The web can't follow a destroyed enemy, so it passes from the shown ones to the fading ones,
  // and returns to the pool once the fade is over.
  webs.LateTick();
  EXPECT_EQ(webs.Count(), 0);
  EXPECT_EQ(webs.FadingCount(), 1);
  Step(0.5);
  webs.LateTick();
  EXPECT_EQ(webs.Pool().FreeCount(), 1);
}

TEST_F(PowerEffectsTest, WhatIsDrawnInEveryFrameAllocatesNothing) {
  struct Look : LegWebLook {
    Ptr<::Template> Template() const override { return Load<::Template>("Power-LegWeb"); }
  } look;
  LegWebs webs(look);
  webs.Show(&Statue("Enemy-Satyr", {0, 0, 4}));
  FadingDome dome;
  dome.Show("dome", Load<Material>("power-dome"), {}, 4, {.Color = Color::White, .FadeIn = 100});
  GroundRing& ring = GroundRing::Create("ring", Load<Material>("power-ring"), Color::White, 0.1f);
  ring.Plant({}, 3, Ground());
  auto drawFrame = [&](float fill) {
    webs.Tick();
    webs.LateTick();
    dome.Tick();
    ring.ShowFill(fill);
    ring.Tint(Color::White);
  };
  // One frame goes uncounted, so that buffers can grow to their size. It draws the full ring,
  // which needs the most points, so the shorter arcs in the loop fit in.
  drawFrame(1);
  const long before = Allocations();
  for (int i = 0; i < 100; ++i) drawFrame(float(i) / 100);
  EXPECT_EQ(Allocations(), before);
}

TEST_F(PowerEffectsTest, ACopyIsAsLargeAsItsOriginal) {
  AI& brute = Statue("Enemy-SatyrBrute", {0, 0, 4});  // whose figure is scaled
  const FallingCopies::Copy copy = FallingCopies::Model(&brute, "copy");
  ASSERT_TRUE(copy.Root);
  // The figure has its own scale, and a copy that left it out would have the wrong height.
  EXPECT_NEAR(copy.Box.Size().Y, 2.46f, 0.3f);

  const Ref<SceneObject> falling = FallingCopies::Drop(&brute, 1, {}, Vec3::Right);
  Step(0.5);
  EXPECT_GT(falling->Tf().Position().X, 0.5f);
  Step(0.6);
  EXPECT_FALSE(falling);
}

TEST_F(PowerEffectsTest, WhoFallsLiesForLonger) {
  const std::vector<LyingWindow> windows{{"HeavyHit-LaunchBackward", 0.13f, 0.6f}};
  // Knocks a new satyr down and returns how long he lies. The hold begins inside the knockdown
  // event, as powers would start it. A scale of 1 leaves nothing to slow, so the callback stays
  // silent; at 3 it must be told exactly once.
  auto secondsDown = [&](float lyingScale) {
    AI& satyr = Statue("Enemy-Satyr", {0, 0, 4});
    LyingHold hold("test");
    int told = 0;
    CharacterBase::S_KnockedDown.Add(&hold, [&](CharacterBase&, const DamageTakenEventArgs&) {
      hold.Hold(&satyr, windows, lyingScale, 1, {&satyr, [&told](AI&) { ++told; }});
    });
    EnemyReactions::TryKnockDown(Hero(), &satyr);
    EXPECT_TRUE(StepUntil([&] { return satyr.IsKnockedDown(); }));
    const double from = Time::Now();
    EXPECT_TRUE(StepUntil([&] { return !satyr.IsKnockedDown(); }));
    EXPECT_EQ(told, lyingScale > 1 ? 1 : 0);
    // The hold must take its own entry out of the animator's speeds, or the satyr would go on
    // moving slowly after he got up.
    EXPECT_FALSE(satyr.Animator()->SpeedScaler.TryGetValue("test"));
    satyr.Object().DestroyNow();
    return Time::Now() - from;
  };
  const double usual = secondsDown(1);
  EXPECT_GT(secondsDown(3), usual + 1);
}

TEST_F(PowerEffectsTest, WhoLiesGetsUpAsUsualWhenThePowerGoes) {
  struct Power : Component {
    // The hold is tied to its component, so that destroying the power also ends the slowing.
    LyingHold Lying{"test", this};
  };
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 4});
  auto& power = Scenes::Active().Create("power").Add<Power>();
  CharacterBase::S_KnockedDown.Add(&power, [&](CharacterBase&, const DamageTakenEventArgs&) {
    power.Lying.Hold(&satyr, std::vector<LyingWindow>{{"HeavyHit-LaunchBackward", 0.13f, 0.6f}}, 3, 1);
  });
  EnemyReactions::TryKnockDown(Hero(), &satyr);
  ASSERT_TRUE(StepUntil([&] { return power.Lying.IsSlowing(&satyr); }));
  // The power goes while the satyr is still being slowed, so nothing but its end can remove the
  // entry.
  power.Object().DestroyNow();
  Step(2 * Frame);
  EXPECT_FALSE(satyr.Animator()->SpeedScaler.TryGetValue("test"));
}

TEST_F(PowerEffectsTest, WallsAreFoundBehindSlopesAndAboveSteps) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 4});
  const auto find = [&] { return WallDetection::TryFind(&satyr, Vec3::Forward, 3, Ground(), 0.3f); };
  EXPECT_FALSE(find());
  Block({0, 1, 7}, {6, 2, 1});
  const auto wall = find();
  ASSERT_TRUE(wall);
  // The wall has its middle at 7 and is 1 deep, so its near face is at 6.5, within 3 of the satyr
  // at 4. It is 2 high and therefore rises to 1.5 but not to 2.5.
  EXPECT_NEAR(wall->Point.Z, 6.5f, 0.01f);
  EXPECT_TRUE(WallDetection::RisesTo(&satyr, Vec3::Forward, *wall, 1.5f, Ground()));
  EXPECT_FALSE(WallDetection::RisesTo(&satyr, Vec3::Forward, *wall, 2.5f, Ground()));
  EXPECT_TRUE(WallDetection::HasGroundAlong(&satyr, Vec3::Forward, 2, Ground(), 0.4f));
  // The step reaches from z = 1 to 2 and is 0.5 high. Going back from 4, a limit of 0.4 stops at
  // it, while 0.6 lets the search climb, and it ends on top and returns the height 0.5.
  Block({0, 0.25f, 1.5f}, {6, 0.5f, 1});
  EXPECT_FALSE(WallDetection::HasGroundAlong(&satyr, -Vec3::Forward, 3, Ground(), 0.4f)) << "the step is too high";
  EXPECT_EQ(WallDetection::HasGroundAlong(&satyr, -Vec3::Forward, 2.5f, Ground(), 0.6f), 0.5f);

  // Turned by 45 degrees, the box shows a slope that ends at about 6.47, just before the wall. The
  // search must pass over it and still report 6.5.
  Block({0, 0, 5.9f}, {6, 0.8f, 0.8f}).Tf().SetRotation(Quat::Euler(45, 0, 0));  // a ramp in front of the wall
  ASSERT_TRUE(find());
  EXPECT_NEAR(find()->Point.Z, 6.5f, 0.01f);
}

TEST_F(PowerEffectsTest, ATimerRingShowsWhatWasSetBeforeItCame) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 4});
  TimerRing ring(&satyr.Tf(), {Color::White});
  // The bar doesn't exist yet, so the ring has to remember the value and hand it over when the bar
  // appears.
  ring.Set(0.4f);
  Step(2 * Frame);
  ASSERT_TRUE(ring.Bar());
  EXPECT_EQ(ring.Bar()->Value(), 0.4f);
  // Kept apart from the ring, to see that hiding destroys the bar's object and doesn't merely
  // switch it off.
  const Ref<SceneObject> shown = &ring.Bar()->Object();
  ring.Hide();
  Step(2 * Frame);
  EXPECT_FALSE(shown);
}
