/*
 * Plays endless runs of the Crypt through the static DungeonEndless and checks what a run tells,
 * keeps and records. Begin makes the run and its first stage, Continue goes one stage deeper, and
 * End closes the run, after which Continue returns nothing. The run and its map cache are shared
 * static state, so a test has to call Begin before anything that asks about a stage. Records go
 * straight into the hero's save, where the tests read them back.
 */
#include "game/dungeons/endless/dungeon_endless.hpp"

#include "game/dungeons/endless/dungeon_endless_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct DungeonEndlessTest : GameTest {
  Ptr<DungeonSettings> Crypt;
  Ptr<DungeonEndlessSettings> Settings;

  void SetUp() override {
    GameTest::SetUp();
    Crypt = Load<DungeonSettings>("Dungeon-Crypt");
    Settings = Crypt->Endless;
  }
  Ptr<DungeonLevelStageSettings> Begin() {
    return DungeonEndless::Begin(Settings, std::make_shared<EndlessRun>(7, DungeonEndless::Record(Crypt)));
  }
};

TEST_F(DungeonEndlessTest, StagesAreMadeOnTheWayDownAndForgotten) {
  std::string told;
  DungeonEndless::RunStarted.Add(&*Settings, [&](EndlessRun&) { told += "started "; });
  DungeonEndless::StageEntered.Add(&*Settings, [&](EndlessRun& run) { told += fmt::format("{} ", run.Stage()); });
  DungeonEndless::RunEnded.Add(&*Settings, [&](EndlessRun&) { told += "ended"; });

  const Ref<DungeonLevelStageSettings> first = Begin();
  const Guid block = Guid::FromText("block");
  // MapCache hands out a reference into the cache of the current stage, so the flag set here is
  // lost as soon as Continue makes the next one.
  DungeonEndless::MapCache(block).IsRevealed = true;
  EXPECT_TRUE(DungeonEndless::MapCache(block).IsRevealed);
  const Ref<DungeonLevelStageSettings> second = DungeonEndless::Continue();
  EXPECT_FALSE(DungeonEndless::MapCache(block).IsRevealed) << "another stage has other rooms";
  EXPECT_TRUE(first) << "the hero may still be on his way out of it";
  const Ref<DungeonLevelStageSettings> third = DungeonEndless::Continue();
  // A Ref does not own its stage and turns false when the stage is gone. The run holds on to the
  // current stage and the one before it: with stage 3 made, stage 1 is dropped and stage 2
  // remains.
  EXPECT_FALSE(first);
  EXPECT_TRUE(second);
  EXPECT_EQ(DungeonEndless::KeyOf(third), (StageKey{StageKey::EndlessFloor, 3}));
  // The first stage adds no levels, so the third is 3 - 1 = 2 steps above the template.
  EXPECT_EQ(third->EnemyLevelFor(0.3),
            Settings->Template()->EnemyLevelFor(0.3) + 2 * Settings->Rules().EnemyLevelsPerStage);

  DungeonEndless::End(RunEndReason::Failed);
  // The second End must change nothing: the reason stays Failed, and "ended" is told once.
  DungeonEndless::End(RunEndReason::Completed);
  EXPECT_FALSE(DungeonEndless::Continue());
  EXPECT_EQ(DungeonEndless::LastRun->EndReason(), RunEndReason::Failed);
  EXPECT_EQ(told, "started 1 2 3 ended");
}

TEST_F(DungeonEndlessTest, ASpotThatAlwaysHoldsAChestDoesSoThereToo) {
  const Ref<DungeonLevelStageSettings> stage = Begin();
  const auto holdsNone = [&](float wooden, float silver) {
    const GuardedChestOdds odds = DungeonEndless::ChestOdds(stage, {.Wooden = wooden, .Silver = silver});
    // A roll of 0.9999 finds no chest just when the odds leave a gap below 1. Odds of 0.3 + 0.1
    // leave one, while 0 + 1 and 0.6 + 0.4 fill the whole range, and the stage's changes to the
    // odds must not open a gap there.
    return GuardedChests::TierOf(0.9999, odds) == GuardedChestTier::None;
  };
  EXPECT_TRUE(holdsNone(0.3f, 0.1f));
  EXPECT_FALSE(holdsNone(0, 1));
  EXPECT_FALSE(holdsNone(0.6f, 0.4f));
}

TEST_F(DungeonEndlessTest, TheRecordOfTheFirstDungeonStaysWhereItWas) {
  Begin();
  DungeonEndless::Continue();
  // The record is written on entering a stage, so it is 2 here although the run has not ended.
  EXPECT_EQ(HeroSave().Progress.DungeonEndless.DeepestStage, 2);
  EXPECT_EQ(DungeonEndless::DeepestOf(Crypt), 2);

  const auto another = Assets::Create<DungeonSettings>("Dungeon-Another");
  another->Guid = Guid::FromText("another");
  EXPECT_EQ(DungeonEndless::DeepestOf(another), 0);
  DungeonEndless::Record(another).Submit(4);
  // The Crypt has a field of its own in the save, and the other dungeon is stored in a map under
  // the text of its guid. A mix-up would overwrite the 2 of the Crypt with this 4.
  EXPECT_EQ(HeroSave().Progress.DungeonEndlessRecords[another->Guid.ToString()].DeepestStage, 4);
  EXPECT_EQ(DungeonEndless::DeepestOf(Crypt), 2);
}
}  // namespace
