#include <gtest/gtest.h>

#include "game/dungeons/logic/week/daily_quest_flow.hpp"
#include "game/dungeons/logic/week/door_quest_flow.hpp"
#include "tests/game/dungeons/logic/memory_progress.hpp"

using enum QuestStepState;

namespace {
struct Step : IQuestStep {
  QuestStepState Now = None;
  QuestStepState State() const override { return Now; }
  bool Set(QuestStepState state) override { return std::exchange(Now, state) != state; }
};

struct DailyQuest : IDailyQuestStore {
  std::optional<std::pair<DungeonDate, DailyTarget>> Made;
  Step Whole, Clear, Reward;
  bool Pending = false, Paid = false;

  bool Exists() const override { return Made.has_value(); }
  DungeonDate Date() const override { return Made.value().first; }
  DailyTarget Target() const override { return Made.value().second; }
  IQuestStep& Quest() override { return Whole; }
  IQuestStep& ClearStage() override { return Clear; }
  IQuestStep& ClaimReward() override { return Reward; }
  bool ClearPending() const override { return Pending; }
  void SetClearPending(bool pending) override { Pending = pending; }
  bool Rewarded() const override { return Paid; }
  void SetRewarded(bool rewarded) override { Paid = rewarded; }
  void Create(DungeonDate date, const DailyTarget& target) override {
    *this = {};
    Made = {date, target};
  }
};

struct DailyQuestFlowTest : testing::Test {
  DailyQuest Quest;
  std::shared_ptr<MemoryProgress> Store = std::make_shared<MemoryProgress>();
  std::optional<DungeonProgress> Progress{std::in_place, Store, std::make_shared<BountyTable>()};

  bool Refresh(DungeonDate today, StageKey target = {3, 2}) {
    return DailyQuestFlow::Refresh(Quest, true, today, [&] { return DailyTarget::At(target); });
  }
  bool Apply() {
    return DailyQuestFlow::ApplyPending(Quest, [&] { return Progress; });
  }
};
}  // namespace

TEST_F(DailyQuestFlowTest, AsksForTheFirstStageThatIsNotCompleted) {
  EXPECT_EQ(DailyQuestFlow::PickTarget(std::nullopt), DailyTarget::At({1, 1}));
  for (int stage = 1; stage <= 3; ++stage) Progress->MarkCompleted({1, stage});
  Progress->MarkCompleted({2, 1});
  EXPECT_EQ(DailyQuestFlow::PickTarget(Progress).ToString(), "F2S2");
  for (int floor = 1; floor <= 8; ++floor)
    for (int stage = 1; stage <= 3; ++stage) Progress->MarkCompleted({floor, stage});
  EXPECT_EQ(DailyQuestFlow::PickTarget(Progress).ToString(), "Endless");
  EXPECT_THROW(DailyTarget::At({9, 1}), std::out_of_range);
}

TEST_F(DailyQuestFlowTest, TargetIsMetByItselfAndAllThatLiesDeeper) {
  DailyTarget target = DailyTarget::At({3, 2});
  for (StageKey met : {StageKey{3, 2}, {3, 3}, {5, 1}}) EXPECT_TRUE(target.IsMetBy(met, false)) << met.ToString();
  for (StageKey unmet : {StageKey{3, 1}, {2, 3}, {9, 1}, {4, 0}}) EXPECT_FALSE(target.IsMetBy(unmet, false));
  EXPECT_TRUE(target.IsMetBy({}, true));
  EXPECT_TRUE(DailyTarget::Endless().IsMetBy({}, true));
  EXPECT_FALSE(DailyTarget::Endless().IsMetBy({8, 3}, false));
}

TEST_F(DailyQuestFlowTest, QuestRunsFromItsStartToTheClaim) {
  DungeonDate monday{2024, 1, 1}, tuesday{2024, 1, 2};
  EXPECT_FALSE(DailyQuestFlow::Refresh(Quest, false, monday, DailyTarget::Endless));
  EXPECT_FALSE(Refresh({2024, 2, 30}));
  EXPECT_FALSE(DailyQuestFlow::StageCleared(Quest, {3, 2}, false));
  EXPECT_TRUE(Refresh(monday));
  EXPECT_FALSE(Refresh(monday));
  EXPECT_EQ(Quest.Clear.Now, Active);
  EXPECT_FALSE(Apply());

  EXPECT_FALSE(DailyQuestFlow::StageCleared(Quest, {3, 1}, false));
  EXPECT_TRUE(DailyQuestFlow::StageCleared(Quest, {3, 3}, false));
  EXPECT_FALSE(DailyQuestFlow::StageCleared(Quest, {3, 3}, false));
  EXPECT_FALSE(Refresh(tuesday));  // a cleared quest waits until its reward is claimed
  EXPECT_FALSE(DailyQuestFlow::Claim(Quest));

  EXPECT_TRUE(Apply());
  EXPECT_FALSE(Quest.Pending);
  EXPECT_EQ(Quest.Clear.Now, Completed);
  EXPECT_FALSE(Apply());
  EXPECT_FALSE(Refresh(tuesday));
  EXPECT_TRUE(DailyQuestFlow::Claim(Quest));
  EXPECT_FALSE(DailyQuestFlow::Claim(Quest));
  EXPECT_EQ(Quest.Whole.Now, Completed);
  EXPECT_TRUE(Refresh(tuesday));
}

TEST_F(DailyQuestFlowTest, StageThatIsAlreadyCompletedCounts) {
  Refresh({2024, 1, 1});
  Progress->MarkCompleted({3, 1});
  EXPECT_FALSE(Apply());
  std::exchange(Progress, std::nullopt)->MarkCompleted({4, 1});
  EXPECT_FALSE(Apply());  // there is no progress to read
  Progress.emplace(Store, std::make_shared<BountyTable>());
  EXPECT_TRUE(Apply());

  DailyQuestFlow::Claim(Quest);
  DailyQuestFlow::Refresh(Quest, true, {2024, 1, 2}, DailyTarget::Endless);
  EXPECT_FALSE(Apply());
}

namespace {
struct DoorQuest : IDoorQuestStore {
  Step Whole, Ask, Trust, Key, Open;
  bool Given = false;

  IQuestStep& Quest() override { return Whole; }
  IQuestStep& AskAboutTheDoor() override { return Ask; }
  IQuestStep& EarnTheTrust() override { return Trust; }
  IQuestStep& ReceiveTheKey() override { return Key; }
  IQuestStep& OpenTheDoor() override { return Open; }
  bool KeyGiven() const override { return Given; }
  void SetKeyGiven(bool given) override { Given = given; }
};
}  // namespace

TEST(DoorQuestFlow, LeadsFromTheLockedDoorThroughIt) {
  DoorQuest quest;
  EXPECT_EQ(DoorQuestFlow::Branch(quest, true), DoorQuestBranch::None);
  EXPECT_TRUE(DoorQuestFlow::DoorLocked(quest));
  quest.Whole.Now = Active;  // as QuestsManager does once a step is active
  EXPECT_FALSE(DoorQuestFlow::DoorLocked(quest));
  EXPECT_EQ(DoorQuestFlow::WaitingStep(quest), DoorQuestStep::Ask);
  EXPECT_EQ(DoorQuestFlow::Branch(quest, false), DoorQuestBranch::Ask);

  DoorQuestFlow::AskHeard(quest, false);
  EXPECT_EQ(DoorQuestFlow::WaitingStep(quest), DoorQuestStep::Trust);
  EXPECT_EQ(DoorQuestFlow::Branch(quest, true), DoorQuestBranch::Key);
  EXPECT_FALSE(DoorQuestFlow::SyncTrust(quest, false));
  EXPECT_TRUE(DoorQuestFlow::SyncTrust(quest, true));
  EXPECT_EQ(DoorQuestFlow::WaitingStep(quest), DoorQuestStep::Key);
  EXPECT_FALSE(DoorQuestFlow::WindowOpened(quest));

  EXPECT_TRUE(DoorQuestFlow::KeyHeard(quest));
  EXPECT_FALSE(DoorQuestFlow::KeyHeard(quest));
  EXPECT_EQ(DoorQuestFlow::WaitingStep(quest), DoorQuestStep::None);
  EXPECT_TRUE(DoorQuestFlow::WindowOpened(quest));
  EXPECT_FALSE(DoorQuestFlow::WindowOpened(quest));
  EXPECT_EQ(quest.Whole.Now, Completed);
}

TEST(DoorQuestFlow, KeyMayBeHeardOfBeforeTheQuestion) {
  DoorQuest quest;
  DoorQuestFlow::DoorLocked(quest);
  EXPECT_TRUE(DoorQuestFlow::KeyHeard(quest));
  EXPECT_EQ(quest.Ask.Now, Completed);
  EXPECT_EQ(quest.Trust.Now, None);
  EXPECT_EQ(quest.Open.Now, Active);
}

TEST(DoorQuestFlow, StartsOnceInOldSavesForThoseWhoAreTrusted) {
  DoorQuest trusted, hasKey, stranger, running;
  running.Whole.Now = Active;
  struct Door {
    IDoorQuestStore& Quest;
    bool HasKey, Trusted;
  };
  std::vector<Door> doors{
      {trusted, false, true}, {hasKey, true, true}, {stranger, false, false}, {running, false, true}};
  bool done = false;
  auto migrate = [&] { return DoorQuestFlow::MigrateOnce([&] { return done; }, [&] { done = true; }, doors); };
  EXPECT_EQ(migrate(), 1);
  EXPECT_EQ(trusted.Ask.Now, Active);
  EXPECT_TRUE(done);
  trusted.Ask.Now = None;
  EXPECT_EQ(migrate(), 0);
}
