#include "game/dungeons/echoes/echoes_trial.hpp"

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
struct CountToThree {
  int Count = 0;
  bool IsSolved() const { return Count >= 3; }
  void Solve() { Count = 3; }
};

class CountingTrial : public EchoesTrial<CountToThree> {
 public:
  using EchoesTrial::IsAwake;
  using EchoesTrial::Puzzle;
  using EchoesTrial::SpawnWave;
  using EchoesTrial::Wake;
  int Woken = 0;

  LocString TaskText() const override { return {"Master", "close"}; }

 private:
  CountToThree Roll(const Guid&, std::string_view, int) const override { return {}; }
  void Arrange() override {}
  void OnWoken() override { ++Woken; }
};
REGISTER_TYPE(CountingTrial);

struct EchoesTrials : DungeonTest {
  void SetUp() override {
    DungeonTest::SetUp();
    Played.Enter();
    Stage->BaseEnemyGroup = Load<DungeonEnemyGroupSettings>("Crypt-Dead");
    Block = &PlaceBlock();
  }

  // A trial with three points for its waves, 10 m apart.
  CountingTrial& Place(const Guid& slot = {}, bool isSolved = false) {
    SceneObject& object = Scenes::Active().Create("Trial", nullptr, false);
    NamedEntities points;
    for (std::string_view name : {"a", "b", "c"}) {
      Transform& point = object.InScene()->Create(std::string(name), &object.Tf()).Tf();
      point.SetLocalPosition({10.f * float(points.size()), 0, 0});
      points.emplace_back(name, &point);
    }
    auto& trial = Configure(object.Add<CountingTrial>(), R"({"wavePoints": ["a", "b", "c"]})", points);
    if (isSolved) trial.StartSolved();
    Initialize(object, *Block, slot);
    object.SetActive(true);
    Step(0.1);
    return trial;
  }

  PlayedStage Played;
  Ref<DungeonBlock> Block;
};

TEST_F(EchoesTrials, AreFoundAsTheHeroLeftThemUntilAnotherRunBegins) {
  CountingTrial& first = Place();
  first.Puzzle().Count = 2;
  first.Wake();
  first.Wake();
  EXPECT_EQ(first.Woken, 1);

  CountingTrial& again = Place();
  EXPECT_TRUE(again.IsAwake() && again.Puzzle().Count == 2);
  again.Wake();
  EXPECT_EQ(again.Woken, 0);
  CountingTrial& ofASlot = Place(Guid::FromText("slot"));
  EXPECT_FALSE(ofASlot.IsAwake() || ofASlot.Puzzle().Count > 0);

  Played.Enter();
  CountingTrial& fresh = Place();
  EXPECT_FALSE(fresh.IsAwake() || fresh.Puzzle().Count > 0);
  EXPECT_EQ(fresh.State(), GatesValidationState::Locking);
  EXPECT_EQ(Place(Guid::FromText("other"), true).State(), GatesValidationState::Unlocked);
}

TEST_F(EchoesTrials, SendTheSameEnemiesToTheirPointsInTurn) {
  const float expected[2][2] = {{0, 10}, {20, 0}};
  for (int wave = 0; wave < 2; ++wave) {
    const auto sent = Place().SpawnWave("count", "count-wave", wave);
    const auto sentAgain = Place().SpawnWave("count", "count-wave", wave);
    ASSERT_EQ(sent.size(), 2u);
    ASSERT_EQ(sentAgain.size(), 2u);
    for (size_t i = 0; i < 2; ++i) {
      EXPECT_NEAR(sent[i]->Tf().Position().X, expected[wave][i], 0.01);
      EXPECT_EQ(sent[i]->Guid, sentAgain[i]->Guid);
      EXPECT_EQ(sent[i]->Template.Key(), sentAgain[i]->Template.Key());
      EXPECT_TRUE(sent[i]->Overrides.Has("skeleton-appear-from-ground"));
    }
    EXPECT_EQ(sent[1]->Template.Key(), "Enemy-SkeletonArcher");
  }
}
}  // namespace
