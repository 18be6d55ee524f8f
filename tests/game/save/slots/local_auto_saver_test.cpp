// A slot's file: when it is written, and what happens if it can't be read or written.
#include "game/core/json_file_storage.hpp"
#include "game/save/slots/save_version.hpp"
#include "tests/game/save/slots/two_devices.hpp"
#include "tests/support/failing_disk.hpp"

using namespace TwoDevices;

namespace {
struct LocalSaves : testing::Test, World {
  JsonFileStorage File{Phone.Folder.Path, HeroSlot};
  Deeds OnDisk() {
    Workers::Finish();
    return DeedsOf(*HeroOf(*File.Load().SavedDataAsText));
  }
};
}  // namespace

TEST_F(LocalSaves, ComeFiveSecondsAfterAChangeAndAtMostFifteenAfterTheFirst) {
  Phone.Start();
  Phone.Play("lone", 0);
  Pass(4.75);
  EXPECT_EQ(OnDisk(), Deeds());
  Pass(0.5);
  EXPECT_EQ(OnDisk(), Deeds{"lone"});

  Pass(60);
  for (int i = 0; i < 7; ++i) {
    Phone.Play(std::to_string(i), 0);
    Pass(2);
  }
  EXPECT_EQ(OnDisk().size(), 1);
  Pass(1.25);
  EXPECT_EQ(OnDisk().size(), 8);
  EXPECT_NEAR(Phone.Hero().CloudServices.TotalPlayedTime->TotalSeconds(), 20, 0.3) << "the idle minute isn't play";
  EXPECT_TRUE(SaveVersion::IsStampedWith(Phone.Hero(), "1.0.0", "phone"));
}

TEST_F(LocalSaves, CountTheTimeThatHitchesTakeButNotASuspendedGames) {
  Phone.Start();
  Phone.Play("deed", 0);
  for (int hitch = 0; hitch < 3; ++hitch) FrameLoop::Step(0.1, 2);
  EXPECT_EQ(OnDisk(), Deeds{"deed"});
  EXPECT_NEAR(Phone.Hero().CloudServices.TotalPlayedTime->TotalSeconds(), 6, 0.3);

  // Play time can decide which of two copies is ahead, so the hour in which the game was suspended doesn't count.
  Phone.Play("last", 0);
  FrameLoop::Step(0.1, 3600);
  EXPECT_EQ(OnDisk(), (Deeds{"deed", "last"}));
  EXPECT_NEAR(Phone.Hero().CloudServices.TotalPlayedTime->TotalSeconds(), 6, 0.5);
}

TEST_F(LocalSaves, HaveWhatChangesDuringASlowWrite) {
  Phone.Start();
  Phone.Play("before", 0);
  FrameLoop::Step(0.1, 6);
  Phone.Play("meanwhile", 0);
  FrameLoop::Step(0.1, 20);
  Pass(1);
  EXPECT_EQ(OnDisk(), (Deeds{"before", "meanwhile"}));
}

TEST_F(LocalSaves, AnOlderWriteNeverReplacesANewerOneOrADelete) {
  Phone.Start();
  for (size_t round = 1; round <= 10; ++round) {
    Phone.Local().ForceSave().Detach();
    Phone.Play(std::to_string(round), 0);
    Phone.Local().SaveImmediate();
    ASSERT_EQ(OnDisk().size(), round);
  }
  for (int i = 0; i < 3; ++i) Phone.Local().ForceSave().Detach();
  Finish(Phone.Local().DeleteSaves());
  EXPECT_EQ(OnDisk(), Deeds());
}

TEST_F(LocalSaves, AFailedWriteIsTriedAgain) {
  Phone.Start();
  Phone.Play("deed", 0);
  {
    FailingDisk disk(0, FailingDisk::Fails);
    Pass(6);
  }
  EXPECT_EQ(TakeErrors().size(), 1);
  EXPECT_EQ(OnDisk(), Deeds());
  Pass(5);
  EXPECT_EQ(OnDisk(), Deeds{"deed"});
}

TEST_F(LocalSaves, AFileThatIsNoSaveOfTheSlotIsLeftAlone) {
  File.Save(R"({"other":{}})");
  Phone.Start();
  EXPECT_EQ(Reports, std::vector<std::string>{"local_unreadable parse"});
  EXPECT_EQ(TakeErrors().size(), 1);
  Phone.Play("deed", 0);
  Finish(Phone.Local().ForceSave());
  Phone.Quit();
  EXPECT_EQ(File.Load().SavedDataAsText, R"({"other":{}})");

  Phone.Start();
  TakeErrors();
  Phone.Local().BeginAnew();  // lets the slot save again, as the import of a save does
  Phone.Play("deed", 0);
  {
    FullDisk full;
    EXPECT_FALSE(Phone.Local().SaveImmediate());
  }
  TakeErrors();
  EXPECT_EQ(File.Load().SavedDataAsText, R"({"other":{}})");
  Phone.Quit();
  EXPECT_EQ(OnDisk(), Deeds{"deed"});
}

TEST_F(LocalSaves, ABrokenFileGivesWayToItsBackupAndSavingGoesOn) {
  File.Save(SaveText("older", 1));
  File.Save(SaveText("newer", 2));
  Files::WriteAtomically(Phone.Folder / (HeroSlot + ".json"), "garbage");
  Phone.Start();
  EXPECT_EQ(Reports, std::vector<std::string>{"local_backup_used"});
  Phone.Play("deed", 0);
  Phone.Quit();
  EXPECT_EQ(OnDisk(), (Deeds{"older", "deed"}));
}

TEST_F(LocalSaves, TellOfADamagedSaveUntilAnotherCopyTakesItsPlace) {
  File.Save("garbage");
  Files::WriteAtomically(Phone.Folder / (HeroSlot + ".json"), "garbage");
  auto replacesDamaged = [&] { return Phone.Hero().Progress.Player.ReplacesDamagedSave.Value(); };
  Phone.Start();
  EXPECT_EQ(Reports, std::vector<std::string>{"local_corrupt"});
  EXPECT_EQ(TakeErrors().size(), 1);
  EXPECT_TRUE(replacesDamaged());
  Phone.Quit();
  PutInCloud(SaveText("of the cloud", 1));
  Phone.Start();
  EXPECT_TRUE(replacesDamaged());
  EXPECT_TRUE(Finish(Phone.Cloud().ResolveGameOpen()));
  EXPECT_EQ(DeedsOf(Phone.Hero()), Deeds{"of the cloud"});
  EXPECT_FALSE(replacesDamaged());
}

TEST(SaveVersion, ComparesNumberByNumberAndDistrustsWhatIsNone) {
  const std::tuple<const char*, const char*, bool> rows[] = {
      {"1.10", "1.9", true},   {"2", "1.99.99", true}, {"3.0-beta.7", "3.0.6", true},
      {"1.2.0", "1.2", false}, {"2", "", false},       {"2.x", "1.0", false},
      {"2..1", "1", false},    {"2.-1", "1", false},   {"99999999999999999999", "1", false}};
  for (auto [savedBy, running, isNewer] : rows) EXPECT_EQ(SaveVersion::IsNewer(savedBy, running), isNewer) << savedBy;
  EXPECT_EQ(
      SaveVersion::WithoutStamp(R"({"ETag":0,"SavedByAppVersion":"1.0","SavedByDevice":"a\"b\\","SavedByMe":"x"})"),
      R"({"ETag":0,"SavedByMe":"x"})");
}
