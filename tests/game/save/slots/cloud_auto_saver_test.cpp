// The rules by which saves go to the cloud and come from it, one situation at a time.
#include "game/platform/cloud/cloud_drive.hpp"
#include "game/save/slots/cloud/cloud_ledger.hpp"
#include "tests/game/save/slots/two_devices.hpp"

using namespace TwoDevices;
using enum CloudSaveState;
using Words = std::vector<std::string>;

namespace {
struct CloudSaves : testing::Test, World {
  // The phone runs, and the cloud has its two hours of play.
  void Settle() {
    // The phone takes this copy at its launch, plays one more hour and uploads, so the cloud ends
    // with both deeds. The reports of this are cleared, and a test that calls Settle sees only its
    // own.
    PutInCloud(SaveText("old", 1));
    Phone.Launch();
    Phone.Play("mine", 1);
    Finish(Phone.Cloud().TriggerSaveWithoutGap());
    ASSERT_EQ(CloudDeeds(), (Deeds{"old", "mine"}));
    Reports.clear();
  }
};

// Holds up one kind of call for the given seconds and lets the others through at once.
Line Slow(Call which, double seconds) {
  return [=](Call call) { return Fate{.Before = call == which ? seconds : 0}; };
}
Line Dead() {
  return [](Call) { return Fate{.IsLost = true}; };
}
}  // namespace

// Each row puts one copy into the cloud and opens the game on a phone with two hours of play.
// Readable copies of the same version are compared by play time: three hours in the cloud are
// taken, while one hour, or an equal two, is replaced by the phone's progress.
TEST(CloudRules, TheOpeningChoosesBetweenTheCopies) {
  const std::string poorer = SaveText("theirs", 1), richer = SaveText("theirs", 3);
  const Deeds mine{"mine"}, theirs{"theirs"};
  struct Row {
    const char* Name;
    std::string Cloud;
    std::string Report;
    CloudSaveState State;
    std::string PendingDelete = {};
    bool IsLate = false;
  };
  const Row rows[] = {
      {"empty", "", "empty_not_trusted", NotSavedYet},
      {"empty after a delete", "", "uploaded", Saved, "abc"},
      {"deleted here", richer, "uploaded", Saved, Fingerprint(richer)},
      {"no JSON", "{", "cloud_unreadable", CloudUnreadable},
      {"another slot's", R"({"other":{}})", "cloud_unreadable", CloudUnreadable},
      {"newer game", SaveText("theirs", 1, "1.10"), "newer_version 1.10", UpdateNeeded},
      {"richer, too late", richer, "deferred", NewerInCloud, "", true},
      {"richer", richer, "cloud_taken", Saved},
      {"as rich", SaveText("theirs", 2), "uploaded", Saved},
      {"poorer", poorer, "uploaded", Saved},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(row.Name);
    const bool isUploaded = row.Report == "uploaded", isTaken = row.Report == "cloud_taken";
    World world;
    Device& phone = world.Phone;
    if (!row.Cloud.empty()) world.PutInCloud(row.Cloud);
    if (!row.PendingDelete.empty())
      Files::Append(phone.Folder / (HeroSlot + ".cloud-delete-pending"), row.PendingDelete);
    // The first launch waits 45 seconds, so an answer after 50 comes when play has begun, within
    // the 10 seconds passed below. The richer copy is then only reported, since the tree isn't
    // replaced during play.
    if (row.IsLate) phone.Connection = Slow(Call::Open, 50);
    phone.Start();
    phone.Play("mine", 2);
    EXPECT_EQ(Finish(phone.Cloud().ResolveGameOpen()), isUploaded || isTaken);
    phone.Cloud().SetInPlay(true);
    Pass(10);

    EXPECT_EQ(world.Reports.back(), row.Report);
    EXPECT_EQ(phone.Cloud().State(), row.State);
    EXPECT_EQ(DeedsOf(phone.Hero()), isTaken ? theirs : mine);
    // Whichever copy loses is kept in a snapshot: the cloud's text as cloud-discarded, the phone's
    // tree as pre-cloud.
    EXPECT_EQ(phone.Snapshots("cloud-discarded"), isUploaded && !row.Cloud.empty() ? Words{row.Cloud} : Words());
    ASSERT_EQ(phone.Snapshots("pre-cloud").size(), isTaken);
    if (isTaken) EXPECT_EQ(DeedsOf(*HeroOf(phone.Snapshots("pre-cloud")[0])), mine);
    if (isUploaded) EXPECT_EQ(world.CloudDeeds(), mine);
    // While the slot is unresolved, even a forced save has to leave the cloud as it was.
    if (!phone.Cloud().IsSavesResolved()) {
      Finish(phone.Cloud().ForceSave());
      EXPECT_EQ(world.CloudText(), row.Cloud);
    }
    EXPECT_EQ(TakeErrors().empty(), row.State != CloudUnreadable);
  }
}

// The phone finds the other copy while it uploads: simply in the cloud, or in conflict with what it has saved offline.
TEST(CloudRules, ACopyThatComesDuringPlayIsOnlyReplacedByABetterOne) {
  struct Row {
    const char* Name;
    std::string Theirs;
    std::string Report = {};  // empty: the phone's progress replaces theirs
    CloudSaveState State = Saved;
    bool CannotCompare = false;
  };
  const Row rows[] = {
      {"poorer", SaveText("theirs", 2)},
      {"richer", SaveText("theirs", 9), "uploads_stopped richer", NewerInCloud},
      {"newer game", SaveText("theirs", 1, "2.0"), "newer_version 2.0", UpdateNeeded},
      {"unreadable", "{", "uploads_stopped unreadable", CloudUnreadable},
      {"uncomparable", SaveText("theirs", 2), "uploads_stopped uncomparable", NewerInCloud, true},
  };
  for (auto& row : rows)
    for (bool inConflict : {false, true}) {
      SCOPED_TRACE(fmt::format("{}, in conflict: {}", row.Name, inConflict));
      World world;
      Device& phone = world.Phone;
      world.PutInCloud(SaveText("old", 1));
      phone.Launch();
      phone.Play("mine", 2);
      // The save made offline never reaches the cloud, so the phone's copy and the other one are
      // in conflict once the line is back.
      if (inConflict) {
        phone.SetOnline(false);
        Finish(phone.Cloud().ForceSave());
        phone.SetOnline(true);
      }
      world.PutInCloud(row.Theirs);
      world.Reports.clear();
      // Without the factory the comparison fails, though the copy is readable. Its two hours would
      // otherwise lose, as in the first row.
      if (row.CannotCompare) phone.Slots->StorageFacade->CharacterStorage[0].StorageFactory->Die();
      // The first upload is refused because the cloud has changed, and a later one can decide. The
      // repeated attempts also show that the reason is reported only once.
      for (int i = 0; i < 3; ++i) {
        phone.Play("more", 1);
        Finish(phone.Cloud().ForceSave());
      }

      // Of two copies in conflict, one that can't be read counts as empty.
      const bool isReplaced = row.Report.empty() || (inConflict && row.State == CloudUnreadable);
      EXPECT_EQ(world.Reports, isReplaced ? Words() : Words{row.Report});
      EXPECT_EQ(phone.Cloud().State(), isReplaced ? Saved : row.State);
      EXPECT_EQ(DeedsOf(phone.Hero()), (Deeds{"old", "mine", "more"}));
      if (isReplaced)
        EXPECT_EQ(world.CloudDeeds(), DeedsOf(phone.Hero()));
      else
        EXPECT_EQ(world.CloudText(), row.Theirs);
      EXPECT_FALSE(TakeErrors().empty()) << "the first upload is refused in any case";
    }
}

TEST_F(CloudSaves, ProgressFollowsThePlayer) {
  Settle();
  Tablet.Launch();
  Tablet.Play("on the tablet", 1);
  Finish(Tablet.Cloud().ForceSave());
  Phone.Launch();
  EXPECT_EQ(DeedsOf(Phone.Hero()), (Deeds{"old", "mine", "on the tablet"}));
  // Gives the taken copy time to reach the disk without an explicit save. Start then shows what
  // the disk holds, before the cloud is asked.
  Pass(6);
  Phone.Kill();
  Phone.Start();
  EXPECT_TRUE(DeedsOf(Phone.Hero()).contains("on the tablet")) << "what was taken is saved like any change";
}

TEST_F(CloudSaves, AnEmptyCloudIsBelievedOnlyInALaterLaunchAfterFiveMinutes) {
  Phone.Launch();
  Phone.Play("mine", 1);
  EXPECT_FALSE(Phone.Launch());
  EXPECT_FALSE(Phone.Launch()) << "three answers, but within seconds";

  Tablet.Launch();
  // Five times 70 seconds is 350, more than the five minutes, but the tablet is still in its first
  // launch. The same time passes for the phone, whose next launch is therefore late enough to
  // believe the empty cloud.
  for (int i = 0; i < 5; ++i) {
    Pass(70);
    Finish(Tablet.Cloud().TriggerSave());
  }
  EXPECT_FALSE(Tablet.Cloud().IsSavesResolved()) << "long enough, but all in one launch";

  EXPECT_TRUE(Phone.Launch());
  EXPECT_EQ(CloudDeeds(), Deeds{"mine"});
  EXPECT_FALSE(Phone.File(".cloud-empty-seen"));
}

TEST_F(CloudSaves, ASilentCloudHoldsUpOnlyTheFirstLaunchForLong) {
  Phone.Connection = Slow(Call::Open, 1000);
  // The open call takes 1000 seconds, so each launch runs into its limit: 45 seconds for the
  // first, 20 for the next.
  for (int limit : {45, 20}) {
    const double start = Time::Now();
    EXPECT_FALSE(Phone.Launch());
    EXPECT_NEAR(Time::Now() - start, limit, 1);
    EXPECT_EQ(
        TakeWarnings(),
        Words{fmt::format("{}: the cloud did not answer in {} s. unresolved for now, retried later", HeroSlot, limit)});
  }
}

TEST_F(CloudSaves, OrdinaryUploadsKeepTheirGapAndAForcedOneNeedsNoFurtherFrame) {
  Settle();
  int commits = 0;
  Phone.Connection = [&](Call call) {
    commits += call == Call::Commit;
    return Fate();
  };
  Phone.Play("a", 0);
  for (int i = 0; i < 3; ++i) Phone.Cloud().TriggerSave().Detach();
  // The wishes still wait after 89 seconds. The further 200 let the gap end, and the first upload
  // then carries everything, so one commit serves all three.
  Pass(89);
  EXPECT_EQ(commits, 0);
  Pass(200);
  EXPECT_EQ(commits, 1) << "the other wishes find nothing new";

  Phone.Play("b", 0);
  Finish(Phone.Cloud().SaveNow());
  Phone.Play("c", 0);
  Phone.Cloud().TriggerSave().Detach();
  Phone.Cloud().ForceSave().Detach();
  // No time passes after ForceSave, so its upload must be complete when the call returns. The
  // three commits are those of a, b and c.
  EXPECT_TRUE(CloudDeeds().contains("c"));
  EXPECT_EQ(commits, 3);
}

TEST_F(CloudSaves, WhatIsAskedForDuringALateUploadFollowsIt) {
  Settle();
  // The commit outlasts the time an upload waits, so the save ends with NoConnection while the
  // call is still on its way.
  Phone.Connection = Slow(Call::Commit, 25);
  Phone.Play("a", 0);
  Finish(Phone.Cloud().ForceSave());
  EXPECT_EQ(Phone.Cloud().State(), NoConnection);
  Phone.Connection = {};
  Phone.Play("b", 0);
  Phone.Cloud().ForceSave().Detach();
  Phone.Cloud().TriggerSave().Detach();  // the less urgent save doesn't replace it
  // Seven seconds suffice for the forced save to follow the late upload, but not for the gap of an
  // ordinary one. So b can only arrive if the forced wish was kept.
  Pass(7);
  EXPECT_TRUE(CloudDeeds().contains("b"));
  EXPECT_EQ(Phone.Cloud().State(), Saved);
}

TEST_F(CloudSaves, ALateUploadDoesNotWriteOverWhatALaterCheckHasFound) {
  PutInCloud(SaveText("old", 1));
  Phone.Start();
  Phone.Play("mine", 2);
  // Only the second open is held, for 60 seconds. The copies are therefore compared in time, but
  // the upload that follows hangs until the game stops waiting for it.
  Phone.Connection = [opens = 0](Call call) mutable {
    return Fate{.Before = call == Call::Open && ++opens == 2 ? 60. : 0};
  };
  EXPECT_FALSE(Finish(Phone.Cloud().ResolveGameOpen()));
  Phone.Cloud().SetInPlay(true);
  PutInCloud(SaveText("theirs", 9));
  Finish(Phone.Cloud().SaveNow());
  EXPECT_EQ(Phone.Cloud().State(), NewerInCloud);
  // The held upload goes on now. It was decided against a copy with one hour and must not replace
  // the nine hours that came since.
  Pass(60);
  EXPECT_EQ(CloudDeeds(), Deeds{"theirs"});
  TakeErrors();
}

TEST_F(CloudSaves, ASlotThatASavePointHasResolvedIsGuardedToo) {
  PutInCloud(SaveText("old", 1));
  Phone.Start();
  Finish(Phone.Auth->ManualLogIn());
  // An ordinary save resolves the slot here, without ResolveGameOpen.
  Finish(Phone.Cloud().TriggerSave());
  ASSERT_TRUE(Phone.Cloud().IsSavesResolved());
  PutInCloud(SaveText("theirs", 9));
  // One refusal could merely mean that the cloud has changed; the second attempt shows that the
  // richer copy really holds.
  for (int i = 0; i < 2; ++i) Finish(Phone.Cloud().SaveNow());
  EXPECT_EQ(CloudDeeds(), Deeds{"theirs"});
  TakeErrors();
}

TEST(CloudRules, ADeletedHeroDoesNotComeBack) {
  struct Row {
    const char* Name;
    Line DuringUpload, DuringDelete;
    CloudSaveState State;
  };
  // In the fourth row the commit takes 100 seconds, so the doomed hero can reach the cloud after
  // the deletion has failed. In the fifth it has arrived, but the phone doesn't learn of it.
  const Row rows[] = {
      {"at once", {}, {}, Saved},
      {"unreachable", {}, Dead(), NoConnection},
      {"silent", {}, Slow(Call::Open, 1000), NoConnection},
      {"an upload lands afterwards", Slow(Call::Commit, 100), Dead(), NoConnection},
      {"an upload was never confirmed", [](Call call) { return Fate{.IsAnswerLost = call == Call::Commit}; }, Dead(),
       NoConnection},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(row.Name);
    World world;
    Device& phone = world.Phone;
    world.PutInCloud(SaveText("old", 1));
    phone.Launch();
    phone.Play("doomed", 5);
    phone.Connection = row.DuringUpload;
    Finish(phone.Cloud().ForceSave());

    phone.Connection = row.DuringDelete;
    // Otherwise a local save could write the hero back after his files are deleted.
    phone.Local().IsEnabled = false;
    Finish(phone.Local().DeleteSaves());
    Finish(phone.Cloud().DeleteSaves());
    EXPECT_EQ(phone.Cloud().State(), row.State);
    Pass(100);
    EXPECT_EQ(world.CloudText().empty(), row.State == Saved);

    // The deletion outlives the launch: with a good line, the copy left in the cloud gives way to
    // a hero without deeds, although it has more play time.
    phone.Connection = {};
    EXPECT_TRUE(phone.Launch());
    EXPECT_EQ(DeedsOf(phone.Hero()), Deeds());
    EXPECT_EQ(world.CloudDeeds(), Deeds());
    TakeErrors();
  }
}

TEST_F(CloudSaves, ACopyOfANewerGameIsNeverDeleted) {
  Settle();
  PutInCloud(SaveText("theirs", 1, "1.1"));
  Finish(Phone.Cloud().DeleteSaves());
  EXPECT_EQ(Reports, Words{"newer_version 1.1"});
  EXPECT_FALSE(Phone.Launch());
  EXPECT_EQ(CloudDeeds(), Deeds{"theirs"});
}

TEST_F(CloudSaves, FailuresAreReportedOnceAndBlameTheDriveIfItIsOff) {
  Phone.Connection = Dead();
  Phone.Launch();
  Finish(Phone.Cloud().SaveNow());
  EXPECT_EQ(Phone.Cloud().State(), NoConnection);
  // Here true means that the drive is off, as the state below shows.
  CloudDrive::Report(true);
  Finish(Phone.Cloud().SaveNow());
  EXPECT_EQ(Phone.Cloud().State(), DriveOff);
  // Three attempts fail and log an error each, but the second has the same cause as the first and
  // isn't reported again.
  EXPECT_EQ(Reports, (Words{"error runtime_error: TimeoutError", "drive_off"}));
  EXPECT_EQ(TakeErrors().size(), 3);
}

TEST_F(CloudSaves, OnlyTheFiveNewestSnapshotsStay) {
  for (int hours = 1; hours <= 7; ++hours) {
    PutInCloud(SaveText(std::to_string(hours), hours));
    Phone.Launch();
  }
  const Words kept = Phone.Snapshots("pre-cloud");
  ASSERT_EQ(kept.size(), 5);
  // Each launch takes a richer copy and puts the replaced tree aside: first an empty one, then 1
  // to 6. Of these seven, the five newest are 2 to 6.
  EXPECT_EQ(DeedsOf(*HeroOf(kept.front())), Deeds{"2"});
}

TEST_F(CloudSaves, SnapshotsFromADayWhenTheClockWasAheadGoFirst) {
  for (int day = 1; day <= 5; ++day)
    Files::WriteAtomically(Phone.Folder / fmt::format("{}.pre-cloud.2031010{}-000000000.json", HeroSlot, day),
                           SaveText("ahead", day));
  for (int hours = 1; hours <= 2; ++hours) {
    PutInCloud(SaveText(std::to_string(hours), hours));
    Phone.Launch();
  }
  std::vector<Deeds> kept;
  for (auto& text : Phone.Snapshots("pre-cloud")) kept.push_back(DeedsOf(*HeroOf(text)));
  // The two launches put aside the empty tree and "1". To keep five, two of those dated ahead go,
  // although their dates are the latest.
  EXPECT_EQ(kept, (std::vector<Deeds>{{}, {"1"}, {"ahead"}, {"ahead"}, {"ahead"}}));
}

TEST(CloudSaveStatus, ShowsTheWorstOfTheSlots) {
  const DateTime nine(2026, 3, 1, 9), ten(2026, 3, 1, 10);
  auto of = [](std::vector<CloudSaveStatus> slots) { return CloudSaveStatus::Of(true, false, slots); };
  // If all slots are saved, the oldest known time is shown, so nine wins over ten and the slot
  // without a time doesn't matter.
  EXPECT_EQ(of({{Saved, ten}, {Saved}, {Saved, nine}}), (CloudSaveStatus{Saved, nine}));
  EXPECT_EQ(of({{Saved, ten}, {Saving, nine}}), CloudSaveStatus{Saving});
  EXPECT_EQ(of({{NoConnection}, {Checking}}), CloudSaveStatus{Checking});
  EXPECT_EQ(of({{DriveOff}, {Saved, ten}}), CloudSaveStatus{NoConnection});
  EXPECT_EQ(of({}), CloudSaveStatus{Checking});
  EXPECT_EQ(CloudSaveStatus::Of(false, true, {}), CloudSaveStatus{NotSignedIn});
  // On the same day the hour is enough; seen from the next day, the date is added.
  EXPECT_EQ(CloudSaveStatus::Time(nine, ten), "09:00");
  EXPECT_EQ(CloudSaveStatus::Time(nine, ten.AddDays(1)), "2026-03-01 09:00");
}
