/*
 * Checks how elemental statuses react with each other on satyrs, the hero and breakable things. A
 * status is started directly on its dot, and depending on what already runs it may cancel another,
 * freeze, root or blast. Tests then step time and look at the running statuses, the lost health,
 * the covering material or the holds on movement. Reactions use what is left of both statuses, so
 * the durations given to them matter.
 */
#include "engine/particles/particle_system.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/elemental_health.hpp"
#include "game/combat/statuses/elemental_compatible_implementation.hpp"
#include "game/combat/statuses/shatter_hit.hpp"
#include "game/effects/particle_skinned_surface_attach.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/world/breakables/destructible.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
using Kind = DamageType;

class StatusesTest : public EnemyTest {
 protected:
  // A satyr without armour who doesn't move by himself, and who gets an element's status at its first touch.
  static AI& Victim(Vec3 position = {0, 0, 8}) {
    AI& satyr = Statue("Enemy-Satyr", position);
    satyr.Health()->SetMaxValue(1000);
    satyr.Health()->SetValue(1000);
    for (const auto pool : satyr.FindAll<ElementalHealthBase>()) {
      pool->SetMaxValue(0);
      pool->SetValue(0);
    }
    return satyr;
  }
  static ADot& StatusOf(CharacterBase& who, DamageType element) {
    // Matches by kinship in the type tree, so asking for Fire also finds the status named Burn;
    // the first match wins.
    for (const auto status : who.AllDots())
      if (Kind::FromGuid(status->DotTypeGuid()).Is(element)) return *status;
    throw std::invalid_argument("no such status");
  }
  static bool Apply(CharacterBase& who, DamageType element, float perSecond = 0, float seconds = 3) {
    return StatusOf(who, element).TryStart(0, perSecond, seconds);
  }
  // Water and cold of a second each make ice that lasts about 1 + 1 = 2 seconds; the steps of 1.5
  // and 2.1 in later tests count on that.
  static void Freeze(CharacterBase& who) {
    Apply(who, Kind::Water, 0, 1);
    Apply(who, Kind::Cold, 40, 1);
  }
  static std::string Running(const CharacterBase& who) {
    std::string all;
    for (const auto status : who.AllDots())
      if (status->IsActive()) all += fmt::format("{} ", status->DotTypeGuid());
    return all + (who.IsFrozen() ? "frozen" : "") + (who.IsRooted() ? "rooted" : "");
  }
  static std::string Looks(const Component& body) {
    const SkinnedRenderer& skin = *body.FindBelow<SkinnedRenderer>();
    return (skin.Covering() ? skin.Covering() : skin.Materials()[0].Get())->AssetName();
  }
  static int Lost(const CharacterBase& who) { return who.Health()->MaxValue() - who.Health()->Value(); }
};

TEST_F(StatusesTest, TheOrderOfTheElementsDecidesWhatComesOfThem) {
  const struct {
    std::vector<DamageType> Applied;
    std::string_view Left;
  } cases[] = {
      {{Kind::Water, Kind::Fire}, ""},
      {{Kind::Fire, Kind::Cold}, ""},
      {{Kind::Water, Kind::Cold, Kind::Fire}, ""},
      {{Kind::Water, Kind::Cold, Kind::Water, Kind::Cold}, "frozen"},
      {{Kind::Earth, Kind::Water, Kind::Water, Kind::Earth}, "rooted"},
      {{Kind::Electro, Kind::Cold, Kind::Earth, Kind::Water}, "Freeze Rooting "},  // the shock uses up the water first
      {{Kind::Cold, Kind::Earth, Kind::Water}, "Rooting frozen"},                  // freezing is tried before rooting
      {{Kind::Water, Kind::Air, Kind::Cold}, "Weathered frozen"},                  // freezing is tried before frostbite
      {{Kind::Poison, Kind::Fire, Kind::Air}, "Poison "},
  };
  float x = -30;
  for (const auto& [applied, left] : cases) {
    AI& satyr = Victim({x += 6, 0, 8});
    for (const DamageType element : applied) Apply(satyr, element);
    EXPECT_EQ(Running(satyr), left) << "at " << x;
  }
}

TEST_F(StatusesTest, ReactionsDealWhatWasLeftOfBothStatuses) {
  AI &shocked = Victim({-8, 0, 8}), &rooted = Victim({8, 0, 8}), &burnt = Victim(), &neighbour = Victim({1.5f, 0, 8});
  Hero().Tf().SetPosition({-1.5f, 0, 8});
  Apply(shocked, Kind::Water, 0, 5);
  Apply(shocked, Kind::Electro, 4, 3);
  Apply(rooted, Kind::Earth, 4, 1.5f);
  Apply(rooted, Kind::Water, 0, 1);
  Apply(burnt, Kind::Fire, 10, 3);
  Apply(burnt, Kind::Air, 0, 2);
  AI& filled = Victim({8, 0, -8});  // hit by a blade whose lightning has no duration
  Apply(filled, Kind::Water, 0, 5);
  Apply(filled, Kind::Electro, 14, 0);
  Step(0.7);

  // 4 a second for the 5 + 3 seconds left of both gives 32. The 14 a second of the other satyr
  // have no duration, so his reaction costs nothing.
  EXPECT_EQ(Lost(shocked), 32);
  EXPECT_EQ(Lost(filled), 0);
  EXPECT_EQ(Lost(rooted), 5);
  // Fire of 10 a second with 3 + 2 seconds left makes 50, whose third rounds to 17. The burnt
  // satyr loses three such on top of the blast, the neighbour none.
  const int blast = 17 + 10 + 17;  // its two damages, and the fire that they light
  EXPECT_EQ(Lost(neighbour), blast);
  EXPECT_EQ(Running(neighbour), "Burn ");
  EXPECT_EQ(Lost(burnt), blast + 3 * 17);
  EXPECT_EQ(Running(burnt), "");
  EXPECT_EQ(Lost(Hero()), 0);
}

TEST_F(StatusesTest, OnlyBlowsCrackAShellAndTheyHurtMore) {
  const struct {
    Tags Hit;
    int Damage, Dealt;
    bool Frees;
  } cases[] = {
      {{Kind::Strike}, 10, 20, true},
      {{Kind::Slash}, 3, 4, true},
      {{Kind::Dark}, 5, 8, true},
      {{Kind::Electro}, 10, 10, false},
      {{Kind::Slash}, 0, 0, false},
      {{}, 10, 10, false},
      {{Kind::Petrification}, 10, 10, false},
      {{Kind::Strike, TickDamageType::Dot}, 10, 10, false},
  };
  AI& satyr = Victim();
  // Strike doubles the damage. Slash and Dark add half, and a result between two numbers goes to
  // the even one: 3 gives 4.5 and so 4, 5 gives 7.5 and so 8. The rest pass unchanged and leave
  // the ice whole.
  for (const auto& [hit, damage, dealt, frees] : cases) {
    Freeze(satyr);
    for (int blow = 0; blow < 2; ++blow)  // the ice lasts until the end of the frame
      EXPECT_EQ(satyr.Health()->TakeDamage(damage, nullptr, hit)->ModifiedDamage, dealt);
    Step();
    EXPECT_EQ(satyr.IsFrozen(), !frees) << dealt;
  }
  EXPECT_EQ(ShatterHit::Fewer(2).Max, 1);
  EXPECT_EQ(ShatterHit::Fewer(10).Max, 4);
}

TEST_F(StatusesTest, WhoIsIceHimselfIsNeitherHurtMoreNorFreed) {
  struct Glacier : Component, IMaterialInIceOrStone {};
  AI& satyr = Victim();
  satyr.Object().Add<Glacier>();
  Freeze(satyr);
  EXPECT_EQ(satyr.Health()->TakeDamage(10, nullptr, {Kind::Strike})->ModifiedDamage, 10);
  Step();
  EXPECT_TRUE(satyr.IsFrozen());
}

TEST_F(StatusesTest, ShellsComeOffInAnyOrderAndLeaveWhatHeHasPutOnSince) {
  AI& satyr = Victim();
  Freeze(satyr);
  Apply(satyr, Kind::Petrification, 0, 3);
  EXPECT_EQ(Looks(satyr), "mat-ws-cliffs");
  // Put on under two shells, this must be what shows when the last is gone, and not the material
  // he wore when he was frozen.
  satyr.FindBelow<SkinnedRenderer>()->SetMaterial(Load<Material>("greybox-polished"));

  // The ice ends first, at 2 seconds, under the stone that came later. Its end must not uncover
  // him or let the animation run while the stone holds until 3.
  Step(2.1);
  EXPECT_FALSE(satyr.IsFrozen());
  EXPECT_EQ(Looks(satyr), "mat-ws-cliffs");
  EXPECT_EQ(satyr.Animator()->Animator().Speed, 0);
  Step(1);
  EXPECT_EQ(Looks(satyr), "greybox-polished");
  EXPECT_EQ(satyr.Animator()->Animator().Speed, 1);
  EXPECT_FALSE(satyr.MoverDisabler.IsActive());
}

TEST_F(StatusesTest, AThawByFireDoesntShortenTheNextFreeze) {
  AI& satyr = Victim();
  Freeze(satyr);
  Step(1.5);
  EXPECT_FALSE(Apply(satyr, Kind::Fire));
  Freeze(satyr);
  // This ends 3 seconds after the first ice began, and the end of that ice would have fallen
  // within this step.
  Step(1.5);
  EXPECT_TRUE(satyr.IsFrozen());
}

TEST_F(StatusesTest, VinesAndHoldsLetGoEachForThemselves) {
  AI& satyr = Victim();
  Apply(satyr, Kind::Earth);
  Apply(satyr, Kind::Water);
  satyr.RootHold().Activate("net");
  satyr.RootHold().TryDeactivate("net");
  EXPECT_TRUE(satyr.MovementDeactivator.IsActive());

  satyr.RootHold().Activate("net");
  // Lets go of net and vines together. The mover is free at once, while the root itself lasts
  // until the next step.
  satyr.ClearRoot();
  EXPECT_FALSE(satyr.MoverDisabler.IsActive());
  EXPECT_TRUE(satyr.IsRooted());
  Step();
  EXPECT_FALSE(satyr.IsRooted());
  EXPECT_FALSE(satyr.MovementDeactivator.IsActive());
}

TEST_F(StatusesTest, VinesThatCantBeMadeHoldNobody) {
  AI& satyr = Victim();
  // Without their template the vines can't be spawned, and a root that waited for them to vanish
  // would never end.
  Assets::Destroy(*Load<Template>("RootedVfx"));
  Apply(satyr, Kind::Earth);
  Apply(satyr, Kind::Water);
  Step();
  EXPECT_FALSE(satyr.IsRooted());
  EXPECT_FALSE(satyr.MovementDeactivator.IsActive());
  TakeErrors();
}

TEST_F(StatusesTest, AThingThatDiesInIceShattersWhenThatEnds) {
  const Ref<ElementalCompatibleImplementation> strawMan =
      Spawn("StrawMan", {0, 0, 5}).Find<ElementalCompatibleImplementation>();
  strawMan->Implementation(IWet{}).TryStart(0, 0, 1);
  strawMan->Implementation(IFreezable{}).TryStart(0, 20, 1);
  // An immortal pool would stop at 1, and the straw man has to die inside the ice.
  strawMan->Health()->SetImmortal(false);
  strawMan->Health()->Kill();
  // Though dead, he still stands in ice until the 1 + 1 seconds of both statuses are over.
  Step(1.9);
  EXPECT_EQ(Looks(*strawMan), "IceDebris");
  Step(0.2);
  EXPECT_FALSE(strawMan);
}

TEST_F(StatusesTest, APotBurnsInsideItsIceAndBreaksIntoIceInsteadOfShards) {
  const Ref<Destructible> pot = Spawn("Pot", {0, 0, 5}).Find<Destructible>();
  pot->Implementation(IWet{}).TryStart(0, 0, 5);
  pot->Implementation(IFreezable{}).TryStart(0, 0, 5);
  // Unlike the satyr, the pot takes fire without thawing; the first tick of 10, after a second,
  // breaks it in its ice.
  EXPECT_TRUE(pot->Implementation(IFlammable{}).TryStart(0, 10, 5));
  EXPECT_TRUE(pot->IsFrozen());
  Step(1.2);
  EXPECT_FALSE(pot);
  EXPECT_TRUE(Scenes::FindAll<DestructibleShards>().empty());
}

TEST_F(StatusesTest, RimeGoesWithTheBodyAndLeavesNothingBehind) {
  AI& satyr = Victim();
  Apply(satyr, Kind::Cold, 0, 1);
  Step(0.5);
  ParticleSystem& rime = *satyr.FindBelow<ParticleSkinnedSurfaceAttach>()->Find<ParticleSystem>();
  satyr.Teleport({5, 0, 8});
  Step();
  ASSERT_GT(rime.Count(), 5);
  // The crystals were made around X 0 and must have moved with the teleported body within one
  // step.
  for (const Particle& crystal : rime.Live()) EXPECT_NEAR(crystal.Position.X, 5, 1);
  Step(2.6);
  EXPECT_FALSE(satyr.FindBelow<ParticleSkinnedSurfaceAttach>() || satyr.FindBelow<SkinnedBoneMatrixProvider>());
}

TEST_F(StatusesTest, AShieldThatStopsPoisonStopsOnlyThatOfAnAttacker) {
  Hero().Blocker().PoisonStops.Add([] { return true; });
  // An empty pool lets poison start at once, so a refusal can only come from the blocker.
  Hero().PoisonHealth().SetValue(0);
  ADot& poison = StatusOf(Hero(), Kind::Poison);
  SceneObject& snake = Create("snake");
  poison.SetDamager(Make<DamagerWrapper>(&snake, &snake).Get());
  EXPECT_FALSE(poison.TryStart(0, 1, 1));
  // With its damager gone the poison has no attacker left, and the blocker lets it through.
  snake.DestroyNow();
  EXPECT_TRUE(poison.TryStart(0, 1, 1));
}
}  // namespace
