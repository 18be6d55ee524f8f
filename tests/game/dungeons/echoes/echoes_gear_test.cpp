// What the quarry's trials and traps have in common: ropes, winches, loads, gates and wheels.
#include "engine/sound/sound_source.hpp"
#include "game/dungeons/echoes/dungeon_boss_gates.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/echoes/echoes_rope_post.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/dungeons/echoes/echoes_wheel.hpp"
#include "game/dungeons/echoes/echoes_winch.hpp"
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/effects/ring_gauge.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
// Tests the parts that the quarry's trials are built from, each spawned alone in the hero's scene.
// Ropes and winches report to their owner through events and act only while armed, so the tests
// arm them, play the owner and count what is raised. Loads are tried through the shared crush
// functions, with a weight that sets the damage and a record of recent hits that spares repeated
// victims. The rest covers flags that last for one run, gates that react to the hero's distance,
// and the axle about which a wheel turns.
struct EchoesGear : DungeonHeroTest {};

TEST_F(EchoesGear, OnlyTheHeroPullsARopeByABlowAndOnce) {
  auto& post = *Spawn("Echoes-RopePost", {0, 0, 2}).Find<EchoesRopePost>();
  const auto hitbox = post.FindBelow<Health>();
  SceneObject& skeleton = Spawn("Enemy-Skeleton", {9, 0, 0});
  int pulls = 0, winds = 0;
  post.Pulled.Add(&post, [&](EchoesRopePost&) { ++pulls; });
  post.WindPressed.Add(&post, [&](EchoesRopePost&) { ++winds; });
  // The same action pulls an armed rope and winds one that is merely windable. The post decides
  // which event to raise.
  auto use = [&] { post.Interact(post, *Hero().FindBelow<PlayerInteractor>()); };
  Step();

  hitbox->TakeDamage(50, {&Hero().Object(), &Hero().Object()});
  EXPECT_EQ(pulls, 0) << "nobody has armed it";
  EXPECT_FALSE(post.CanInteract());

  post.SetArmed(true);
  post.SetWindable(true);
  hitbox->TakeDamage(50, {&skeleton, &skeleton});
  EXPECT_EQ(pulls, 0);
  hitbox->TakeDamage(50, {&Hero().Object(), &Hero().Object()});
  // The first blow disarms the rope, so the second finds nothing to pull. Neither may wear down
  // the hitbox, or the post would break after enough blows.
  hitbox->TakeDamage(50, {&Hero().Object(), &Hero().Object()});
  EXPECT_EQ(pulls, 1);
  EXPECT_EQ(hitbox->Value(), hitbox->MaxValue());
  use();
  EXPECT_EQ(winds, 1);
  post.SetArmed(true);
  use();
  EXPECT_EQ(pulls, 2);
  EXPECT_EQ(winds, 1) << "an armed rope is pulled";
}

TEST_F(EchoesGear, ReachesTheHerosSwordAndHand) {
  Wear("Item-Xiphos");
  auto& post = *Spawn("Echoes-RopePost", {0, 0, 1.3f}).Find<EchoesRopePost>();
  post.SetArmed(true);
  Tap(LightAttack);
  Step(1);
  EXPECT_FALSE(post.Armed());
  // The post stands on the same line as the winch and nearer, so it has to go before the hero
  // reaches for the winch.
  post.Object().DestroyNow();

  auto& winch = *Spawn("Echoes-Winch", {0, 0, 2}).Find<EchoesWinch>();
  winch.SetArmed(true);
  bool isPressed = false;
  winch.Pressed.Add(&winch, [&](EchoesWinch&) { isPressed = true; });
  Step(1);
  Tap(Interact);
  Step(0.5);
  EXPECT_TRUE(isPressed);
}

TEST_F(EchoesGear, AWinchTurnsWhileTheHeroStaysNearItUnhurt) {
  auto& winch = *Spawn("Echoes-Winch", {0, 0, 1.5f}).Find<EchoesWinch>();
  const auto ring = winch.FindBelow<RingGauge>();
  Step();
  EXPECT_EQ(ring->Value(), 0);
  winch.SetArmed(true);

  // Progress belongs to the caller, not to the winch: the callback adds the seconds it is given,
  // shows them and returns true once the work is finished. As it is kept outside the callback, an
  // interrupted attempt isn't lost.
  float wound = 0;
  auto wind = [&] {
    return winch.Wind({}, {&winch, [&](float seconds) {
                             winch.ShowProgress(wound += seconds);
                             return wound >= 1;
                           }});
  };
  // Starts winding, interrupts it after 0.3 seconds and expects the work to end with false. An
  // interruption is a result, not an endless wait.
  auto slips = [&](auto whatHappens) {
    const auto work = wind();
    Step(0.3);
    EXPECT_TRUE(winch.IsWinding() && !winch.CanInteract());
    whatHappens();
    Step(0.1);
    EXPECT_TRUE(work.Done() && !work.Result());
  };
  slips([] { Hero().Health()->TakeDamage(1); });
  slips([] { Hero().Tf().SetPosition({0, 0, -2}); });
  // Two attempts of about 0.3 seconds add up to 0.6.
  EXPECT_NEAR(ring->Value(), 0.6f, 0.1f);

  // He has to be back beside the winch first. Another 0.6 seconds then bring the sum to about 1.2,
  // past the goal of 1, and the ring stops at 1.
  Hero().Tf().SetPosition({});
  const auto work = wind();
  Step(0.6);
  EXPECT_TRUE(work.Done() && work.Result());
  EXPECT_EQ(ring->Value(), 1);
}

TEST_F(EchoesGear, AHeavyLoadHurtsTheHeroByHisShareAndSparesWhomItHasJustStruck) {
  Health& hero = *Hero().Health();
  hero.SetMaxValue(250);
  hero.SetValue(250);
  Health& dummy = Dummy({1, 0, 0});
  const EchoesCrush::Weight weight{.EnemyDamage = 60, .PlayerShare = 0.35f};
  // Remembers for one second whom the load has struck. The second crush comes at the same moment
  // and does nothing, while the third, after 1.1 seconds, hurts the dummy again.
  EchoesCrush::LastHits lately(1);
  auto crush = [&] { EchoesCrush::HitAll({{0, 1, 0}, {2, 1, 2}, {}}, weight, EchoesCrush::KnockDown, &lately); };
  crush();
  crush();
  // The hero loses a share of his maximum, 0.35 * 250 = 87.5 or 88 in whole points, and not the 60
  // that enemies take.
  EXPECT_EQ(hero.Value(), 250 - 88);
  EXPECT_EQ(dummy.Value(), 1000 - 60);
  Step(1.1);
  crush();
  EXPECT_EQ(dummy.Value(), 1000 - 120);
}

TEST_F(EchoesGear, ALoadThatKillsIsATrapWhileARunIsOn) {
  SceneObject& trap = Scenes::Active().Create("Trap");
  EchoesCrush::Weight weight{.Marker = &trap.Add<DungeonTrapMarker>(), .EnemyDamage = 5000};
  // The order matters: the run is on at first, and EndRun at the end of the first round makes the
  // second one happen outside a run.
  for (const bool isRunOn : {true, false}) {
    const auto skeleton = Spawn("Enemy-Skeleton", {6, 0, 0}).Find<Health>();
    Step();
    // Filled by the Death event during the hit itself, as no step is made before it is read.
    std::optional<DungeonKillAttribution::Verdict> verdict;
    skeleton->Death.Add(
        &trap, [&](const DamageTakenEventArgs& hit) { verdict = DungeonKillAttribution::ClassifyKiller(hit); });
    EchoesCrush::Hit(skeleton, weight, EchoesCrush::FromAbove);
    ASSERT_TRUE(verdict);
    EXPECT_EQ(verdict->Killer == KillerClass::Trap, isRunOn);
    EndRun();
  }
}

TEST_F(EchoesGear, WhatHasFallenLiesThereUntilAnotherRunBegins) {
  PlayedStage played;
  played.Enter();
  const Guid piece = Guid::FromText("crane"), slot = Guid::FromText("slot");
  const PlacedDungeonBlock placed{.BlockGuid = Guid::FromText("block")};
  const PlacedDungeonBlock inSlot{.BlockGuid = placed.BlockGuid, .InstanceGuid = slot};
  // Made from the block, its slot, the piece and a name. Changing the name or the slot alone must
  // give another key, or two pieces would share one fate.
  const Guid key = EchoesRunFlags::Key(placed, piece, "crane");
  EchoesRunFlags::Set(key, {{1, 2, 3}});

  EXPECT_EQ(EchoesRunFlags::Get(EchoesRunFlags::Key(placed, piece, "crane")), Pose({1, 2, 3}));
  for (const Guid& other : {EchoesRunFlags::Key(placed, piece, "drum"), EchoesRunFlags::Key(inSlot, piece, "crane")})
    EXPECT_FALSE(EchoesRunFlags::Get(other));
  played.Enter();
  EXPECT_FALSE(EchoesRunFlags::Get(key));
}

TEST_F(EchoesGear, BossGatesFallBehindTheHeroUnlessHeComesBackAtOnce) {
  Spawn("SoundManager");
  SceneObject& gates = Spawn("Echoes-BossGates", {0, 0, 20});
  const auto grate = gates.Tf().FindChild("grate");
  ASSERT_TRUE(grate);
  auto isUp = [&] { return grate->LocalPosition().Y > 2; };
  auto goTo = [](float z, double seconds) {
    Hero().Tf().SetPosition({0, 0, z});
    Step(seconds);
  };
  Step(0.5);
  EXPECT_FALSE(isUp());
  goTo(18, 4);
  EXPECT_TRUE(isUp());
  const float top = grate->LocalPosition().Y;
  goTo(10, 0.6);
  goTo(18, 0.2);
  // He came back before the grate began to fall, so there must be no sound of chains.
  for (const auto& sound : Scenes::FindAll<SoundSource>())
    EXPECT_FALSE(sound->IsPlaying() && sound->Clip && sound->Clip->AssetName().contains("chain")) << "they are up";
  // He first left 1.6 seconds ago (0.6 + 0.2 + 0.8) but last left only 0.8 ago. Coming back must
  // start the delay anew.
  goTo(10, 0.8);
  EXPECT_EQ(grate->LocalPosition().Y, top) << "a second has passed since he left first, but not since he left last";
  goTo(10, 5);
  EXPECT_FALSE(isUp());

  // Opens the gates at once, without a step, and for good: leaving no longer closes them.
  gates.Find<DungeonBossGates>()->StartSolved();
  EXPECT_TRUE(isUp());
  goTo(18, 0.5);
  goTo(10, 5);
  EXPECT_TRUE(isUp());
}

TEST_F(EchoesGear, AWheelTurnsAcrossItsFlatSide) {
  SceneObject& winch = Spawn("Echoes-Winch", {}, Quat::Euler(0, 70, 0));
  const auto wheel = winch.Tf().FindChild("wheel");
  ASSERT_TRUE(wheel);
  // The axle is in the wheel's own space. In the world, the winch's turn of 70 degrees would leave
  // a Z of only about 0.34. Either direction along the axle will do.
  EXPECT_NEAR(std::abs(EchoesWheel::Axle(wheel).Z), 1, 0.001);
  EXPECT_EQ(EchoesWheel::Axle(nullptr), Vec3::Right);
}
}  // namespace
