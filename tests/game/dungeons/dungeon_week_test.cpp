// The weeks of a dungeon as the save, the mail and the wallet see them.
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_objectives.hpp"
#include "game/dungeons/logic/run/objective_run.hpp"
#include "game/dungeons/meta/dungeon_daily_chest_store.hpp"
#include "game/dungeons/meta/dungeon_meta_service.hpp"
#include "game/dungeons/meta/dungeon_week_mail.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/economy/mail/mail_service.hpp"
#include "game/items/definitions/item_data.hpp"
#include "tests/game/dungeons/dungeon_clock.hpp"

namespace {
struct DungeonWeek : GameTest {
  static constexpr StageKey First{1, 1}, Second{1, 2};

  DungeonClock Clock;
  Ptr<DungeonSettings> Crypt;
  Ptr<DungeonRewardsTable> Table;

  void SetUp() override {
    GameTest::SetUp();
    Clock.Use();
    Clock.Synced = true;
    Crypt = Load<DungeonSettings>("Dungeon-Crypt");
    Table = Crypt->Rewards;
    Meta().EndPastWeek(Crypt);  // stores the week of the test's clock
  }
  static DungeonMetaService& Meta() { return *DungeonServices::Meta.As<DungeonMetaService>(); }
  DungeonProgress Progress() { return Meta().For(Crypt).value(); }
  void Earn(StageKey stage, StarMask stars) { Progress().Store().SetStars(stage, stars); }
  static void LetCalendarLook() { Step(DungeonCalendar::PollInterval + 1); }
  void PassWeek() {
    Clock.Time = Clock.Time.AddDays(7);
    LetCalendarLook();
  }
  static auto Gold() { return HeroSave().Wallet[CurrencyType::Gold].Amount.Value(); }
  static std::vector<MailEntry> Letters() { return MailService::Visible(); }

  Reward FirstReward(int floor, int tier) const {
    return Table->TryToRewards(Table->Bounty()->GetTier(floor, tier)).value().front();
  }
};

TEST_F(DungeonWeek, StarsArePaidOnceByATrustedClock) {
  std::vector<std::pair<int, int>> claimed;
  Meta().TierClaimed.Add(&Clock, [&](Ref<DungeonSettings>, int floor, int tier) { claimed.emplace_back(floor, tier); });
  Earn(First, StarMask::Clear | StarMask::Trial);
  EXPECT_FALSE(Meta().ClaimTier(Crypt, 1, 0, false)) << "it lacks a star";
  Earn(First, StarMask::All);
  Clock.Synced = false;
  EXPECT_FALSE(Meta().ClaimTier(Crypt, 1, 0, false));
  Clock.Synced = true;

  const auto before = Gold();
  EXPECT_TRUE(Meta().ClaimTier(Crypt, 1, 0, false));
  EXPECT_EQ(Gold(), before + FirstReward(1, 0).Currency->Amount);
  EXPECT_FALSE(Meta().ClaimTier(Crypt, 1, 0, false));
  EXPECT_EQ(Gold(), before + FirstReward(1, 0).Currency->Amount);
  EXPECT_EQ(claimed, (std::vector{std::pair(1, 0)}));
}

TEST_F(DungeonWeek, WhatNobodyClaimedComesByMail) {
  Earn(First, StarMask::All);
  Earn(Second, StarMask::All);
  Progress().MarkCompleted(Second);
  Meta().MarkVisit(Crypt);
  EXPECT_TRUE(Meta().ClaimTier(Crypt, 1, 0, false));
  Clock.Synced = false;
  PassWeek();
  EXPECT_EQ(Progress().FloorStars(1), 6) << "no week ends by the device's clock";
  EXPECT_TRUE(Letters().empty());

  // Listeners may look at the progress as soon as they are notified, even while the week ends.
  Meta().StarsChanged.Add(&Clock, [&](Ref<DungeonSettings>, StageKey, StarMask) {
    EXPECT_FALSE(Progress().HasCycleProgress()) << "the week has ended as a whole";
  });
  MailService::Changed.Add(&Clock, [&] {
    if (Letters().size() < 5) Progress();
  });
  Clock.Synced = true;
  LetCalendarLook();
  EXPECT_EQ(Progress().FloorStars(1), 0);
  EXPECT_FALSE(Progress().IsCompleted(Second));
  ASSERT_EQ(Letters().size(), 1u);
  MailLetter& letter = *Letters().front().Letter;
  EXPECT_EQ(letter.Kind.Value(), "dungeon");
  EXPECT_EQ(letter.BodyArg.Value(), "March 4 – 10");
  const auto rewards = MailService::RewardsOf(&letter);
  ASSERT_EQ(rewards.size(), Table->Bounty()->GetTier(1, 1).Entries.size()) << "of the second tier alone";
  EXPECT_EQ(rewards.front().Currency, FirstReward(1, 1).Currency);
  EXPECT_EQ(HeroSave().Progress.PendingDungeonWeeks.Count(), 0);

  const WeekNotice notice = Meta().PickWeekNotice(Crypt, false);
  EXPECT_EQ(notice.Kind, WeekNoticeKind::NewWeek);
  EXPECT_EQ(notice.Plan.OldStars, 6);
  Meta().AcknowledgeWeekNotice(Crypt);
  EXPECT_EQ(Meta().PickWeekNotice(Crypt, false).Kind, WeekNoticeKind::None);
  EXPECT_EQ(Letters().size(), 1u);
}

TEST_F(DungeonWeek, AWeekWaitsUntilItsRewardsCanBeMadeOut) {
  const std::string dungeon = Crypt->Guid.ToString();
  const auto week = [&](int cycle) { return WeekLeftover(cycle, {3}, {}); };
  DungeonWeekMail::Keep(HeroSave(), dungeon, week(12));
  DungeonWeekMail::Keep(HeroSave(), dungeon, week(10));
  DungeonWeekMail::Keep(HeroSave(), "another", week(10));
  HeroSave().Progress.PendingDungeonWeeks[PendingDungeonWeeks::KeyOf(dungeon, 12)].Floors[9].Stars = 9;

  const auto unknown = Assets::Create<DungeonRewardsTable>("Unknown");  // pays nothing for anything
  EXPECT_EQ(DungeonWeekMail::SendPending(HeroSave(), "another", *unknown), 0);
  EXPECT_EQ(HeroSave().Progress.PendingDungeonWeeks.Count(), 2) << "nothing was left to claim there";

  EXPECT_EQ(DungeonWeekMail::SendPending(HeroSave(), dungeon, *Table), 2);
  ASSERT_EQ(Letters().size(), 2u);
  EXPECT_EQ(Letters().back().Letter->BodyArg.Value(), DungeonWeekMail::WeekRange(10, *Table)) << "the older one first";

  std::vector<std::string> problems;
  EXPECT_FALSE(
      Table->TryToRewards({{{RewardKind::Currency, "Gold", 5}, {RewardKind::Currency, "gold", 5}}}, &problems));
  EXPECT_EQ(problems, std::vector<std::string>{"Currency 'gold' cannot be resolved"});
}

TEST_F(DungeonWeek, AChestStaysOpenUntilHeComesToAStageOfAnotherWeek) {
  const Guid chest = Guid::FromText("chest");
  const auto isOpened = [&] { return Meta().DailyChests(Crypt)->IsOpened(chest); };
  Meta().BeginPlan(Crypt, {2024, 3, 4});
  DungeonDailyChestStore(Crypt->Guid.ToString()).MarkOpened(chest);
  Meta().BeginPlan(Crypt, {2024, 3, 4});
  PassWeek();
  EXPECT_TRUE(isOpened()) << "the week ends while he is still inside";
  Meta().BeginPlan(Crypt, {2024, 3, 11});
  EXPECT_FALSE(isOpened());
}

struct Objectives : Entity, IDungeonObjectives {
  DungeonRunEventBus Bus;
  std::shared_ptr<ObjectiveRun> Run;

  DungeonRunEventBus& Events() override { return Bus; }
  std::shared_ptr<const ObjectiveRun> CurrentRun() const override { return Run; }
  Task<std::optional<StageObjectives>> GetObjectivesAsync(Ref<DungeonSettings>, StageKey, CancelToken) override {
    co_return std::nullopt;
  }
  std::optional<StageObjectives> TryGetCached(Ref<DungeonSettings>, StageKey) const override { return {}; }
  void BeginRun(Ref<DungeonLevelStageSettings>) override {}
  void Drain() override {}
  void EndRun() override {}
};

TEST_F(DungeonWeek, AClearedStageKeepsItsNewStars) {
  Objectives objectives;
  DungeonServices::Objectives = &objectives;
  std::vector<ObjectiveSlot> committed;
  Meta().StarCommitted.Add(
      &Clock, [&](Ref<DungeonSettings>, StageKey, const PickedObjective& star) { committed.push_back(star.Slot); });
  Meta().CommitClear(Crypt, First, 90);  // without any objectives
  EXPECT_TRUE(Progress().IsCompleted(First));
  EXPECT_EQ(Progress().Stars(First), StarMask::None);

  const Guid exit = Guid::FromText("exit");
  objectives.Run = std::make_shared<ObjectiveRun>(ObjectiveRunContext{.Stage = Second, .ExitBlockGuid = exit});
  objectives.Run->OnRunStarted({.Stage = Second});
  Meta().CommitClear(Crypt, Second, 90);
  EXPECT_EQ(Progress().Stars(Second), StarMask::None) << "it wasn't cleared";
  objectives.Run->OnBlockEntered({.Time = 90, .BlockGuid = exit});
  Meta().CommitClear(Crypt, Second, 90);
  Meta().CommitClear(Crypt, Second, 70);
  EXPECT_EQ(Progress().Stars(Second), StarMask::Clear);
  EXPECT_EQ(Progress().Record(Second).BestSeconds, 70);
  EXPECT_EQ(committed, std::vector{ObjectiveSlot::Clear});
}

TEST_F(DungeonWeek, WhatARunReachesAfterItsWeekCountsForNone) {
  const auto stage = Load<DungeonLevelStageSettings>("Crypt-1-1");
  Meta().OnRunStarted(*stage);
  EXPECT_FALSE(Meta().HasWeekOfRunEnded(Crypt));
  PassWeek();
  EXPECT_TRUE(Meta().HasWeekOfRunEnded(Crypt));
  Meta().OnStageCleared(stage);
  EXPECT_FALSE(Progress().IsCompleted(First)) << "it has other rooms now";

  Meta().OnRunStarted(*stage);
  Meta().OnStageCleared(stage);
  EXPECT_TRUE(Progress().IsCompleted(First));
}
}  // namespace
