/*
 * Places enemies, allies and the hero at chosen distances, lets the finders look round for a Tick,
 * and compares the target each one reports. The cases go from plain choice by distance to
 * sneaking, vetoes, redirects, blindness, hits and targets that don't exist yet. Ignores and
 * NoticeDelays are set on the TargetFinder class and not on one finder, so their callbacks must
 * tell the finders apart themselves if they mean just one.
 */
#include "engine/physics/simple_colliders.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/framework/targeting/target_markers.hpp"
#include "game/masteries/moves/stealth/player_crouch.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
constexpr double Tick = 1.2;  // in seconds; every finder looks round within this time
struct Ghostly : Component, IGhost {};
using TargetFinderTest = EnemyTest;
}  // namespace

TEST_F(TargetFinderTest, TakesTheNearestFoeInRangeAndKeepsHimUntilThereIsAReason) {
  AI& zombie = Statue("Enemy-Zombie", {0, 0, 12});
  Statue("Enemy-Boar", {2, 0, 12});
  Step(Tick);
  EXPECT_EQ(TargetOf(zombie), nullptr);

  AI& near = Ally({0, 0, 16});
  AI& farther = Ally({-6, 0, 12});
  Step(Tick);
  EXPECT_EQ(TargetOf(zombie), &near.Object());

  // Now 7 away from the zombie while the other ally is 6 away; being nearer is no reason to
  // switch.
  near.Teleport({0, 0, 19});
  Step(Tick);
  EXPECT_EQ(TargetOf(zombie), &near.Object()) << "in range he stays, also if another is nearer";

  near.Teleport({0, 0, 30});
  Step(Tick);
  EXPECT_EQ(TargetOf(zombie), &farther.Object());

  farther.Teleport({-20, 0, 12});
  Step(Tick);
  EXPECT_EQ(TargetOf(zombie), &farther.Object()) << "out of range he stays while there is no other";

  farther.Health()->Kill();
  Step(Tick);
  EXPECT_EQ(TargetOf(zombie), nullptr);
}

TEST_F(TargetFinderTest, SneakersVetoesAndDelaysKeepTheHeroUnnoticed) {
  Hero().Find<PlayerCrouch>()->SetEnabled(false);  // otherwise it would change the sneaker that is set below
  // The positions lie on both sides of the 5.5: the zombie at 5 notices him and the one at 6.2
  // doesn't. The one at 4 is nearest, but looks the other way.
  TargetFinder::SetSneaker(&Hero().Object(), 0.75f, 5.5f, 2);
  AI& facing = Statue("Enemy-Zombie", {0, 0, 5});
  AI& turnedAway = Statue("Enemy-Zombie", {0, 0, -4});
  AI& tooFar = Statue("Enemy-Zombie", {6.2f, 0, 0}, {}, -90);
  Step(Tick);
  EXPECT_EQ(TargetOf(facing), &Hero().Object());
  EXPECT_EQ(TargetOf(turnedAway), nullptr);
  EXPECT_EQ(TargetOf(tooFar), nullptr);

  TargetFinder::SetSneaker(nullptr);
  TargetFinder::Ignores.Set(
      "mask", {&tooFar, [&](TargetFinder& finder, SceneObject&) { return &finder.Object() == &tooFar.Object(); }});
  TargetFinder::NoticeDelays.Set("shade", [](TargetFinder&, SceneObject&) { return true; });
  Step(Tick);
  EXPECT_EQ(TargetOf(turnedAway), nullptr);

  TargetFinder::NoticeDelays.Remove("shade");
  Step(Tick);
  // Even a target that is set directly is hidden by the veto, as the last check shows.
  tooFar.TargetFinder()->SetTarget(&Hero().Object());
  EXPECT_EQ(TargetOf(turnedAway), &Hero().Object());
  EXPECT_EQ(TargetOf(tooFar), nullptr);
}

TEST_F(TargetFinderTest, RedirectsAndBlindnessHideItsOwnTargetWithoutLosingIt) {
  AI& zombie = Statue("Enemy-Zombie", {0, 0, 4}, {{.Name = "target-player"}});
  TargetFinder& finder = *zombie.TargetFinder();
  SceneObject& lure = Create("lure");
  AI& fellow = Statue("Enemy-Boar", {3, 0, 4});

  finder.Redirect("lure", &Hero().Object());
  finder.Redirect("frenzy", &fellow.Object());
  finder.Redirect("lure", &lure);  // "lure" has a new target, but "frenzy" still counts more
  EXPECT_EQ(TargetOf(zombie), &fellow.Object());

  fellow.Health()->Kill();
  // The redirect is still registered after its target's death but no longer holds, so the next
  // one, the lure, takes over.
  EXPECT_TRUE(finder.IsRedirectedBy("frenzy") && !finder.Holds("frenzy"));
  EXPECT_EQ(TargetOf(zombie), &lure);

  finder.Blindness.Activate("sand");
  EXPECT_EQ(TargetOf(zombie), nullptr);
  finder.Blindness.TryDeactivate("sand");
  finder.EndRedirect("lure");
  // The hero was never set again: he was the target underneath the redirects and the blindness all
  // the time.
  EXPECT_EQ(TargetOf(zombie), &Hero().Object());
}

TEST_F(TargetFinderTest, HitsTurnItOnlyAfterTheHoldTimeAndIfTheyAreHardOrItsTargetIsOutOfReach) {
  struct Case {
    const char* What;
    float HeroDistance, Held;
    int Damage, HerosDamage;
    Tags Kind;
    bool Taunted, Switches;
  };
  // Health is set to 100 below, so damage reads as percent: 15 turns the zombie and 14 doesn't.
  // The hold time ends between 3.5 and 4.2 seconds. At distance 6 even 1 point is enough, unless
  // it is a damage tick.
  const Case cases[]{
      {"hard", 2, 4.2f, 15, 0, {}, false, true},
      {"hard, but too soon", 2, 3.5f, 15, 0, {}, false, false},
      {"light", 2, 4.2f, 14, 0, {}, false, false},
      {"hard, but the target hits nearly as hard", 2, 4.2f, 15, 12, {}, false, false},
      {"light, and the target is out of reach", 6, 4.2f, 1, 0, {}, false, true},
      {"a tick, and the target is out of reach", 6, 4.2f, 1, 0, {TickDamageType::Dot}, false, false},
      {"quiet", 2, 4.2f, 50, 0, {QuietHitTag{}}, false, false},
      {"taunted", 2, 4.2f, 50, 0, {}, true, false},
  };
  AI& attacker = Ally({3, 0, 4});
  for (const Case& c : cases) {
    AI& zombie = Statue("Enemy-Zombie", {0, 0, c.HeroDistance}, {{.Name = "health", .Int = 100}});
    zombie.TargetFinder()->SetTarget(nullptr);
    if (c.Taunted)
      zombie.TargetFinder()->Taunt(&Hero().Object());
    else
      zombie.TargetFinder()->SetTarget(&Hero().Object());
    Step(c.Held);
    // The hero's blow comes first, so that it is already on record when the attacker's is weighed
    // against it.
    if (c.HerosDamage) Hit(zombie, c.HerosDamage, Hero().Object(), {FixedDamageTag{c.HerosDamage}});
    Hit(zombie, c.Damage, attacker.Object(), c.Kind);
    EXPECT_EQ(TargetOf(zombie), c.Switches ? &attacker.Object() : &Hero().Object()) << c.What;
    zombie.Object().DestroyNow();
  }
}

TEST(AttackerDamage, CountsTheLastSixSeconds) {
  AttackerDamage record;
  record.Add(5, 10.0, true);
  record.Add(2, 10.2, true);
  record.Add(3, 13.0, false);
  // The first hit is 5.9 seconds old here, so 5 + 2 + 3 count.
  EXPECT_EQ(record.DamageWithin(15.9), 10);
  // The hits at 10.0 and 10.2 share a slot that ages from the first, so both drop out at 16.0,
  // though the second is just 5.8 seconds old.
  EXPECT_EQ(record.DamageWithin(16.0), 3);
  record.Add(1, 16.0, false);  // reuses the slot of the first hit
  EXPECT_EQ(record.DamageWithin(16.0), 4);
  // The hits passed with false, at 13.0 and 16.0, don't move this time.
  EXPECT_EQ(record.LastHitAt, 10.2);
}

TEST_F(TargetFinderTest, SummonsLeaveSpawnRoomsAndGhostsThatTheyCannotHurtAlone) {
  Clone(Assets::Load<Template>("Arena-SpawnRoom").Result()->Root(), Place::At({0, 0, 10}));
  AI& inRoom = Statue("Enemy-Boar", {0, 0, 10});
  AI& ghost = Statue("Enemy-Boar", {3, 0, 6});
  ghost.Object().Add<Ghostly>();

  AI& summon = Ally({0, 0, 6});
  summon.IsSummoned = summon.TargetFinder()->PicksGhostsByDamage = true;
  summon.TargetFinder()->SetTarget(nullptr);
  Step(Tick);
  EXPECT_EQ(TargetOf(summon), nullptr);

  // Outside the room it is about 6.4 away and still gets chosen over the ghost, which is 3 away.
  inRoom.Teleport({5, 0, 10});
  Step(Tick);
  EXPECT_EQ(TargetOf(summon), &inRoom.Object());
}

TEST_F(TargetFinderTest, WaitsForASavedStateAndForTheSpawnOfItsTarget) {
  AI& sleeper = Statue("Enemy-Zombie", {0, 0, 3}, {{.Name = "wait-state", .String = "bell"}});
  auto& spawner = Create("later").Add<AsyncObjectSpawner>();
  AI& hunter = Statue("Enemy-Zombie", {0, 0, 15}, {{.Name = "target", .Object = &spawner.Object()}});
  Step(Tick);
  EXPECT_EQ(TargetOf(sleeper), nullptr);
  EXPECT_EQ(TargetOf(hunter), nullptr);

  HeroSave().Progress.RuntimeObjectStates["bell"].State = true;
  // Far from the hunter, so that the boar becomes its target through the spawner and not by being
  // near.
  spawner.Tf().SetPosition({-30, 0, 0});
  spawner.TemplateAddress = "Enemy-Boar";
  spawner.SpawnAsync();
  Step(2 * Tick);
  EXPECT_EQ(TargetOf(sleeper), &Hero().Object());
  ASSERT_TRUE(spawner.SpawnedInstance);
  EXPECT_EQ(TargetOf(hunter), spawner.SpawnedInstance.Get());
}
