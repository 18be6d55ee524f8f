// The quests of the dungeons, with the real save. Their rules are tested in tests/game/dungeons/logic.
#include "game/dungeons/quests/dungeon_quests.hpp"

#include "game/dungeons/meta/dungeon_doors.hpp"
#include "game/dungeons/quests/dungeon_quest_data.hpp"
#include "game/dungeons/quests/dungeon_quest_stores.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/quests/quests_manager.hpp"
#include "tests/game/dungeons/dungeon_clock.hpp"

using enum QuestStepState;

namespace {
struct DungeonQuestsTest : GameTest {
  DungeonClock Clock;
  Ptr<DungeonSettings> Crypt;

  void SetUp() override {
    GameTest::SetUp();
    Clock.Use();
    Crypt = Load<DungeonSettings>("Dungeon-Crypt");
  }
  static DungeonDoorQuest& Door() { return HeroQuests().DungeonDoorVillage; }
  // The entry that a store for the Crypt works on, for looking at it or spoiling it behind the
  // store's back.
  DungeonDailyQuest& Daily() const { return HeroSave().Progress.DungeonDailyQuests[Crypt->Guid.ToString()]; }
};

TEST_F(DungeonQuestsTest, ADayKnowsItsTargetWhateverTheSaveHolds) {
  DungeonDailyQuestStore store(HeroSave().Progress.DungeonDailyQuests, Crypt->Guid.ToString());
  EXPECT_FALSE(store.Exists());
  // With nothing saved, the target reads as endless and needs no check of Exists first.
  EXPECT_TRUE(store.Target().IsEndless());
  store.Create({2025, 3, 7}, DailyTarget::At({2, 3}));
  EXPECT_EQ(store.Date(), (DungeonDate{2025, 3, 7}));
  EXPECT_EQ(store.Target(), DailyTarget::At({2, 3}));
  // Floor 9 does not exist, so the whole target falls back to the first stage, and the saved stage
  // 3 is not kept.
  Daily().TargetFloor = 9;
  EXPECT_EQ(store.Target(), DailyTarget::At({1, 1}));

  EXPECT_TRUE(store.ClaimReward().Set(Active));
  store.SetRewarded(true);
  store.SetClearPending(true);
  // A new day must also reset the reward, the pending clear and the claim. Otherwise yesterday's
  // flags would count for today's quest.
  store.Create({2025, 3, 8}, DailyTarget::Endless());
  EXPECT_FALSE(store.Rewarded() || store.ClearPending());
  EXPECT_EQ(store.ClaimReward().State(), None);
  EXPECT_TRUE(store.Target().IsEndless());
}

TEST_F(DungeonQuestsTest, TheLockedDoorBeginsAQuestAndItsWindowEndsIt) {
  DungeonQuests::DoorLocked(Crypt);
  EXPECT_TRUE(Door().AskAboutTheDoor.IsActive());
  EXPECT_EQ(DungeonQuests::DoorBranch(Crypt), DoorQuestBranch::Ask);
  // The quest of the lighthouse decides the branch: until the beacon is rebuilt the hero has to
  // ask about the door, and afterwards he can get the key.
  MarkCompleted(HeroQuests().RestoreTheLighthouse.RebuildTheBeacon);
  EXPECT_EQ(DungeonQuests::DoorBranch(Crypt), DoorQuestBranch::Key);

  DungeonQuests::KeyHeardAsync(Crypt).Detach();
  // The second call comes without waiting for the first and must do no harm. As neither is
  // awaited, the checks below also need the key and the quest step to be set before any frame
  // passes.
  DungeonQuests::KeyHeardAsync(Crypt).Detach();
  EXPECT_TRUE(DungeonDoors::HasKey(Crypt));
  EXPECT_TRUE(Door().OpenTheDoor.IsActive());
  DungeonQuests::WindowOpened(Crypt);
  EXPECT_TRUE(Door().IsCompletedSuccessfully());
}

// Some heroes had earned the elder's trust before the game had the quest of the door.
TEST_F(DungeonQuestsTest, OldSavesGetTheQuestOfTheDoorOnce) {
  MarkCompleted(HeroQuests().RestoreTheLighthouse.RebuildTheBeacon);
  EXPECT_EQ(DungeonQuests::MigrateDoorQuests(), 1);
  EXPECT_TRUE(Door().AskAboutTheDoor.IsActive());
  // The quest now looks as if it had never been given. That the migration still returns 0 shows
  // that its having run is remembered outside the quest.
  Door().RestoreToDefaultValues();
  EXPECT_EQ(DungeonQuests::MigrateDoorQuests(), 0);
}

TEST_F(DungeonQuestsTest, AClaimThatCannotBePaidWaits) {
  DungeonDailyQuestStore store(HeroSave().Progress.DungeonDailyQuests, Crypt->Guid.ToString());
  store.Create({2024, 3, 6}, DailyTarget::At({1, 1}));
  store.ClaimReward().Set(Active);
  const auto settings = Load<DungeonQuestsSettings>(DungeonQuestsSettings::Address);
  // With this tier the reward cannot be paid. The claim must then stay open, so that the hero can
  // try again and does not lose it.
  settings->DailyRewardTier = 7;
  Finish(DungeonQuests::ClaimDailyAsync(Crypt));
  EXPECT_TRUE(DungeonQuests::CanClaimDaily(Crypt));
}
}  // namespace
