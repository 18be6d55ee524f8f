/*
 * Puts the rogue's bleed, hamstring cut and blinding sand on one boss after another and checks
 * that each body copes with all three. A boss is spawned, measured, hit with every effect, stepped
 * through three seconds and destroyed before the next one comes. The flag beside its kind decides
 * both whether the splash must take hold and how much health must be gone.
 */
#include "game/masteries/moves/wounds/player_bleed.hpp"
#include "game/masteries/moves/wounds/player_hamstring.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "tests/game/enemies/enemy_test.hpp"

using BossesAndRogues = EnemyTest;

// Bosses have unusual bodies: the hydra's heads and the golem's legs have health of their own.
TEST_F(BossesAndRogues, BladesAndSandWorkOnAnyBody) {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  rogue->Bleed->StoreMasterySkill().Level = 1;
  rogue->Hamstring->StoreMasterySkill().Level = 1;
  const struct {
    std::string_view Kind;
    bool Bleeds;
  } bosses[] = {{"Enemy-Cyclops", true},     {"Enemy-Minotaur", true}, {"Enemy-Medusa", true},
                {"Enemy-Hydra", true},       {"Enemy-Orniskra", true}, {"Enemy-SkeletonGeneral", false},
                {"Enemy-RockMonster", false}};
  for (const auto& [kind, bleeds] : bosses) {
    SCOPED_TRACE(kind);
    AI& boss = Enemy(kind, {0, 0, 25});
    Step(1);
    const int whole = boss.Health()->Value();
    EXPECT_EQ(Hero().Find<PlayerBleed>()->Splash(boss, RogueMastery_Bleed::BarSize, nullptr, 0), bleeds);
    Hero().Find<PlayerHamstring>()->Cut(boss, *rogue->Hamstring);
    EnemyBlindness::FlinchWhenFree(&boss, 3, &Hero().Object());
    Step(3);
    // A bleeding boss with 1000 health must lose 37 to 43. One that doesn't bleed may lose 3 at
    // most, so neither the cut nor the sand may do real damage.
    EXPECT_NEAR(whole - boss.Health()->Value(), bleeds ? 0.04f * float(whole) : 0, 3) << "a third of what others lose";
    EXPECT_FALSE(EnemyBlindness::IsBlind(&boss));
    boss.Object().DestroyNow();
    Step();
  }
}
