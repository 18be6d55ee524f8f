#include "game/dungeons/run/dungeon_run_layout.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
struct DungeonSettingsTest : DungeonTest {
  Ptr<DungeonLevelStageSettings> AddStage(int number) {
    auto stage = Stage->CreateRuntimeStage(number);
    Floor->Stages.push_back(stage);
    return stage;
  }
};

TEST_F(DungeonSettingsTest, EnemiesFollowTheCurveGiveOrTakeAFew) {
  struct Case {
    float Curve;
    int Least;
    double Unit;
    int Level;
  };
  for (auto [curve, least, unit, level] : std::initializer_list<Case>{{5, 1, 0, 4},
                                                                      {5, 1, 0.25, 5},
                                                                      {5, 1, 0.999, 7},
                                                                      {5, 1, 1, 7},
                                                                      {5, 1, -1, 4},
                                                                      {5, 9, 0.999, 9},
                                                                      {2.5f, 1, 0.25, 2},
                                                                      {3.5f, 1, 0.25, 4},
                                                                      {0.5f, 1, 0.7, 1},
                                                                      {0.5f, 1, 0.75, 2}}) {
    Floor->EnemyLevelPerPlayerLevel = Curve::Constant(curve);
    Floor->MinEnemiesLevel = least;
    EXPECT_EQ(Stage->EnemyLevelFor(unit), level) << curve << " at " << unit;
  }
}

TEST_F(DungeonSettingsTest, AFloorLeadsFromStageToStage) {
  const auto second = AddStage(2), fourth = AddStage(4);
  EXPECT_EQ(second->AssetName(), "Dungeon-Test-1-1-2");
  EXPECT_EQ(second->Level, Floor);
  EXPECT_EQ(Floor->GetNextStage(Stage), Ref<DungeonLevelStageSettings>(second));
  EXPECT_FALSE(Floor->GetNextStage(second)) << "the third is missing";
  EXPECT_FALSE(Floor->GetNextStage(fourth)) << "it is the last";
}
}  // namespace
