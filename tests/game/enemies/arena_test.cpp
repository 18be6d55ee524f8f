// Each common kind of enemy, from first sight to its grave. ENEMY_SEEDS=100 runs a hundred seeds of each.
#include <cstdlib>

#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "tests/game/enemies/enemy_kinds.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// How a kind differs from enemies of a man's size that deal one blow at a time.
struct Build {
  std::string_view Kind;
  // Holds only for a good weapon; with a poor one the limit is 34.
  int MostBlows = 9;   // to kill the hero
  float Reach = 1.3f;  // of its corpse, from the middle
  // It can't come round a wall or follow the hero, so the tests bring him within its reach and
  // expect it to stay exactly at home.
  bool IsRooted = false;
  // Must be false for a kind whose leash has no state for returning, or the test of going home
  // fails.
  bool IsLeashed = true;
  float Lair = 0;         // in metres; when it is farther than this from its home, it turns back, without a leash
  bool Crumbles = false;  // and leaves no corpse
};
// Names must equal the test parameter, which lacks the "Enemy-" in front. A kind that isn't
// listed, or is misspelt, silently gets the defaults.
constexpr Build Builds[]{{"DemonDog", 20},
                         {"Wasp", 12},
                         {"Bat", 40},
                         {"Cobra", 60, 2.6f},
                         {"HarpyCaster", 40},
                         {"Scorpion", 30, 2.4f},
                         {"HalfSlider", 9, 1.7f},
                         {"HalfSliderSpear", 9, 1.7f},
                         {"HalfSliderShielded", 9, 1.7f},
                         {"GiantWorm", 9, 2.4f, true},
                         {"Plant", 9, 1.8f},
                         {.Kind = "Hound", .IsLeashed = false},
                         {.Kind = "Soldier", .IsLeashed = false},
                         {.Kind = "SoldierArcher", .MostBlows = 14, .IsLeashed = false},
                         {"SkeletonArcher", 14},
                         {"FishmanArcher", 14},
                         {.Kind = "MarbleStatue", .MostBlows = 10, .Crumbles = true},
                         {.Kind = "LegacyMinotaur", .Reach = 1.8f, .IsLeashed = false},
                         {.Kind = "LegacyMinotaurUnarmed", .Reach = 1.8f, .IsLeashed = false},
                         {.Kind = "Limos", .MostBlows = 100, .Reach = 2, .IsLeashed = false, .Lair = 15}};

class EachKind : public EnemyTest, public testing::WithParamInterface<std::string> {
 protected:
  // Runs the scene once for each seed, three times unless ENEMY_SEEDS says otherwise. GoogleTest
  // sets up the fixture for the first seed only, so later ones tear it down and build it again by
  // hand. A failed ASSERT leaves only the current run, and the next seed still follows.
  void ForEachSeed(FunctionRef<void()> run) {
    const char* asked = std::getenv("ENEMY_SEEDS");
    for (int seed = 1; seed <= (asked ? std::atoi(asked) : 3); ++seed) {
      SCOPED_TRACE(testing::Message() << "seed " << seed);
      if (seed > 1) {
        TearDown();
        SetUp();
      }
      // Seeded after the set-up, so that every random choice of the scene follows from the seed.
      Random::Seed(uint64_t(seed));
      run();
    }
  }
  // Compares the first damage with the base value, so a blade of 10 that is worn down to 7 is
  // poor. An enemy without a weapon isn't. Its fights get 300 seconds instead of 90.
  static bool HasPoorWeapon(const AI& enemy) {  // worn, dull or with several damages, which count as several blows
    const Ref<Weapon> weapon = enemy.FindBelow<Weapon>();
    const std::vector<DamagePair> damages = weapon ? weapon->ModifiedDamages() : std::vector<DamagePair>();
    return weapon && (damages.size() > 1 || damages.at(0).Value < weapon->Data()->BaseDamage()[0].Value);
  }
  // Faces a random way and has a target range of 9, so it has to notice the hero by itself.
  static AI& Kind(Vec3 position) {
    return Enemy("Enemy-" + GetParam(), position, {{.Name = "target-range", .Float = 9}}, Random::Float(0, 360));
  }
  // Searches the table by name and falls back to a Build with default values.
  static Build ItsBuild() {
    const Build* found = std::ranges::find(Builds, GetParam(), &Build::Kind);
    return found == std::end(Builds) ? Build() : *found;
  }
};
}  // namespace

// The kind serves as the name of the test, and GoogleTest takes only letters, digits and
// underscores there.
INSTANTIATE_TEST_SUITE_P(Enemies, EachKind,
                         testing::ValuesIn(EnemyKind::Common({"HalfSliderShielded", "HalfSliderSpear", "HarpyCaster",
                                                              "SkeletonMage", "LegacyMinotaurUnarmed"})),
                         [](auto& kind) { return kind.param; });

TEST_P(EachKind, FindsAHeroBehindAWallAndKillsHim) {
  ForEachSeed([] {
    const Vec3 wall{6, 3, 1};
    // The obstacle has the size of the box, so the path leads round the wall instead of into it. A
    // rooted kind gets no wall and stands nearer.
    if (!ItsBuild().IsRooted) Box({0, 1.5f, 2.5f}, wall).Add<NavObstacle>().Size = wall;
    Step(0.2);
    AI& enemy = Kind({Random::Float(-1.5f, 1.5f), 0, ItsBuild().IsRooted ? 3 : 4.5f});
    const bool isPoor = HasPoorWeapon(enemy);
    int blows = 0;
    // Hits that do no damage don't count as blows.
    Hero().Health()->DamageTaken.Add(&enemy, [&](const DamageTakenEventArgs& hit) { blows += hit.Damage > 0; });

    auto isDead = [] {
      if (ItsBuild().IsRooted) Hero().Tf().SetPosition({});  // its blows would push the hero out of its reach
      return !Hero().Health()->IsAlive();
    };
    EXPECT_TRUE(StepUntil(isDead, isPoor ? 300 : 90))
        << "it stands at " << enemy.Tf().Position().X << ", " << enemy.Tf().Position().Z << " in " << Shows(enemy);
    EXPECT_GE(blows, 4) << "to kill a hero: its damages are too high";
    EXPECT_LE(blows, isPoor ? 34 : ItsBuild().MostBlows) << "to kill a hero: its damages are too low";
  });
}

// While AI::MayAttack returns false, no kind begins to strike, and one that is striking already soon stops.
TEST_P(EachKind, StrikesOnlyWhenItMay) {
  // Immortal rather than invulnerable: the hero must survive, but his wounds have to be counted.
  Hero().Health()->SetImmortal(true);
  int hurt = 0;
  Hero().Health()->DamageTaken.Add(&Hero(), [&](const DamageTakenEventArgs& hit) { hurt += hit.Damage > 0; });
  AI& enemy = Enemy("Enemy-" + GetParam(), {0, 0, 3}, {{.Name = "target-player"}});
  // Called at every step: it undoes pushes, refills the hero's health and tells whether he has
  // been hurt since the count was last cleared.
  auto stay = [&] {
    Hero().Tf().SetPosition({});
    Hero().Health()->Restore();
    return hurt > 0;
  };
  auto forbid = [](AI&, SceneObject&) { return false; };

  AI::AttackVetoes.Set("truce", forbid);
  EXPECT_FALSE(StepUntil(stay, 12)) << "in " << Shows(enemy);
  AI::AttackVetoes.Clear();
  // Proves that it was the veto that kept the peace, and not a kind that can't reach the hero.
  EXPECT_TRUE(StepUntil(stay, 30)) << "it stands in " << Shows(enemy);

  AI::AttackVetoes.Set("truce", forbid);
  Step(6);  // until the blows that it has begun are over
  // Cleared only now, so that blows begun before the veto don't count against it.
  hurt = 0;
  EXPECT_FALSE(StepUntil(stay, 10)) << "in " << Shows(enemy);
  // The vetoes are shared by all enemies and would otherwise bind the next kind.
  AI::AttackVetoes.Clear();
}

TEST_P(EachKind, LedAwayItGoesHomeAndHealsThenPaysOnceForItsDeath) {
  ForEachSeed([] {
    const Vec3 home{0, 0, 30}, lead{0, 0, -8};
    Hero().Health()->SetInvulnerable(true);
    // The hero stands 8 m away, just within the target range of 9.
    Hero().Tf().SetPosition(home + lead);
    AI& enemy = Kind(home);
    Step();
    if (ItsBuild().Crumbles) Step(4);  // stone takes no harm until it has woken
    // Provokes the enemy and leaves a wound, without which the healing at home couldn't be seen.
    Hit(enemy, 10, Hero().Object());

    float farthest = 0;
    // Keeps the hero 8 m ahead of the enemy, so it follows without catching him. It ends when the
    // enemy turns back, or 40 m from home for kinds that never do.
    auto leadOn = [&] {
      farthest = std::max(farthest, Distance(enemy.Tf().Position(), home));
      Hero().Tf().SetPosition(Vec3{0, 0, enemy.Tf().Position().Z} + lead);
      return enemy.Leash().IsReturning() || enemy.Tf().Position().Z < -10;
    };
    const Build build = ItsBuild();
    // A rooted kind never gets away, and one with a lair turns round without the state that leadOn
    // looks for, so for both the wait has to run out.
    ASSERT_EQ(StepUntil(leadOn, build.IsRooted ? 6 : 60), !build.IsRooted && build.Lair == 0)
        << "it stands at " << enemy.Tf().Position().Z << " in " << Shows(enemy);
    if (build.IsRooted) {
      EXPECT_EQ(enemy.Tf().Position(), home);
    } else if (build.Lair > 0) {
      EXPECT_GT(farthest, build.Lair);
      EXPECT_LT(farthest, build.Lair + 10) << "a leap may carry it out";
    } else if (enemy.Leash().ReturnState()) {
      // It stops returning at the edge of its home, not in the middle, and heals there.
      EXPECT_NEAR(Distance(enemy.Tf().Position(), home), enemy.Leash().HomeRadius(), 2);
      EXPECT_TRUE(StepUntil([&] { return enemy.Health()->NormalizedValue() == 1; }, 30));
      EXPECT_LT(Distance(enemy.Tf().Position(), home), 2.1);
      EXPECT_EQ(TargetOf(enemy), nullptr);
    } else {
      EXPECT_FALSE(build.IsLeashed);
    }

    Hero().Tf().SetPosition(enemy.Tf().Position() + Vec3{4, 0, 0});
    if (build.Crumbles) Step(4);
    // Read while it lives, since a kind that crumbles is gone when the reward is checked.
    const int before = Experience(), reward = enemy.ExpReward();
    const Ref<AI> corpse = &enemy;
    Hit(enemy, 1000, Hero().Object());
    Step(4);
    // Noted after the first death, so that any gold from striking the corpse would show as a
    // difference.
    const Decimal paid = Gold();
    ASSERT_EQ(!corpse, build.Crumbles);
    if (corpse) {
      // Neither another blow nor another kill may pay a second time.
      Hit(enemy, 1000, Hero().Object());
      enemy.Health()->Kill();
    }
    Step(3);
    EXPECT_EQ(Experience() - before, reward);
    EXPECT_GT(paid, 0);
    EXPECT_EQ(Gold(), paid);
    // Leaves this seed only; nothing is left whose bones could be measured.
    if (!corpse) return;
    EXPECT_NEAR(enemy.RagdollCenter()->Tf().Position().Y, 0.2, 0.35) << "it lies on the ground";
    for (auto bone : enemy.Bodies())
      EXPECT_LT(Distance(bone->Tf().Position(), enemy.RagdollCenter()->Tf().Position()), ItsBuild().Reach)
          << "in one piece";
  });
}
