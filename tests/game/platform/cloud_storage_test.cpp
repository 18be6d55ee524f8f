// One slot's copy in the cloud: a copy from another device is never overwritten unseen.
#include <gmock/gmock.h>

#include "game/platform/cloud/dummy_cloud_storage.hpp"
#include "game/platform/cloud/google_play_games_cloud_storage.hpp"
#include "tests/game/save/slots/two_devices.hpp"
#include "tests/support/scripted_clients.hpp"

namespace {
struct CloudCopies : testing::Test {
  CloudCopies() {
    for (NetworkState* network : {&Line, &OtherLine}) network->Pretend(Reachability::LocalNetwork);
    SignIn.SignedIn = true;
    Storage.SavedElsewhere.Add(&Storage, [this](const std::string& text) { Foreign.push_back(text); });
    Choose([](const MergeResolutionArgs&) { return MergeResolutionResult::Unmerged; });
  }
  ~CloudCopies() override { FrameLoop::End(); }

  template <class F> void Choose(F choice) { Storage.Initialize("save", MergeResolution(&Storage, choice)).Result(); }
  template <class T> std::string ErrorOf(const Task<T>& task) {
    for (int frame = 0; frame < 30 && !task.Done(); ++frame) FrameLoop::Step(0.1);
    try {
      task.Result();
    } catch (const std::exception& error) { return error.what(); }
    return "";
  }
  void WriteElsewhere(std::string text) {
    Other.Commit(Other.Open("save").Result().Game, "other", Codec::ToUtf16Bytes(text)).Result();
  }
  void BeInConflict() {
    EXPECT_EQ(ErrorOf(Storage.SaveGame("both")), "");
    Line.Pretend(Reachability::None);
    EXPECT_EQ(ErrorOf(Storage.SaveGame("mine")), "");
    WriteElsewhere("theirs");
    Line.Pretend(Reachability::LocalNetwork);
  }
  std::string InCloud() { return Codec::FromUtf16Bytes(Other.Read(Other.Open("save").Result().Game).Result().Data); }

  TempFolder Folder = TempFolder::InMemory();
  NetworkState Line{PlatformSettings()}, OtherLine = Line;
  ScriptedSignIn SignIn;
  FailingSavedGames Client{Folder / "cloud", Folder / "mine", Line};
  LocalSavedGames Other{Folder / "cloud", Folder / "other", OtherLine};
  GooglePlayGamesCloudStorage Storage{SignIn, Client, Line};
  std::vector<std::string> Foreign;
};
using testing::HasSubstr;
}  // namespace

TEST_F(CloudCopies, AForeignOneIsShownBeforeItIsReplaced) {
  EXPECT_EQ(ErrorOf(Storage.SaveGame("mine")), "");
  WriteElsewhere("theirs");
  EXPECT_THAT(ErrorOf(Storage.SaveGame("mine 2")), HasSubstr("save: another device saved to the cloud"));
  EXPECT_EQ(InCloud(), "theirs");
  EXPECT_EQ(ErrorOf(Storage.SaveGame("mine 2")), "");
  WriteElsewhere("mine 2");
  EXPECT_EQ(ErrorOf(Storage.SaveGame("mine 3")), "") << "nothing is lost with an equal one";
  EXPECT_EQ(InCloud(), "mine 3");
  EXPECT_EQ(Foreign, std::vector<std::string>{"theirs"});
}

TEST_F(CloudCopies, InConflictTheSaverChoosesAndNothingElseIsWritten) {
  for (bool isSaverBroken : {false, true}) {
    if (isSaverBroken)
      Choose([](const MergeResolutionArgs&) -> MergeResolutionResult { throw std::runtime_error("no choice"); });
    BeInConflict();
    EXPECT_THAT(ErrorOf(Storage.SaveGame("newer")), HasSubstr("save: the cloud copy was in conflict"));
    EXPECT_EQ(InCloud(), isSaverBroken ? "theirs" : "mine");
    EXPECT_EQ(ErrorOf(Storage.SaveGame("newer")), "");
  }
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(CloudCopies, NothingIsWrittenAfterAConflictWhoseEndWasAnError) {
  BeInConflict();
  Choose([this](const MergeResolutionArgs&) {
    Client.OpenFailures = {SavedGameStatus::InternalError};
    return MergeResolutionResult::Unmerged;
  });
  EXPECT_THAT(ErrorOf(Storage.SaveGame("newer")), HasSubstr("save: the cloud copy was in conflict"));
  EXPECT_EQ(InCloud(), "mine");
}

TEST_F(CloudCopies, FailuresSayWhy) {
  using enum SavedGameStatus;
  const std::pair<std::deque<SavedGameStatus>, std::string> openings[] = {
      {{InternalError}, ""},  // the call is repeated
      {{InternalError, InternalError}, "InternalError"},
      {{TimeoutError}, "TimeoutError"},
      {{AuthenticationError}, "AuthenticationError"},
  };
  for (auto& [failures, error] : openings) {
    Client.OpenFailures = failures;
    EXPECT_EQ(ErrorOf(Storage.LoadGame()), error);
  }
  Line.Pretend(Reachability::None);
  EXPECT_THAT(ErrorOf(Storage.LoadGame()), HasSubstr("save: Play Games holds no save while"));
  EXPECT_THAT(ErrorOf(Storage.Delete()), HasSubstr("save: no delete is sent"));
  SignIn.SignedIn = false;
  EXPECT_EQ(ErrorOf(Storage.SaveGame("mine")), "Sign in to Google Play Games first");
}

TEST(SavesWithoutServer, ComeBackFromTheirFileToWhoeverIsSignedIn) {
  StartUp::Run(StartUpMoment::ResetStatics);
  TempFolder folder;
  PlatformSettings settings;
  settings.Set("profile", "test");
  settings.Set("data", folder.Path.string());
  settings.Set("saves-without-server", "file");
  PlatformHost host(settings);
  GooglePlayServices auth(*host.SignIn);

  DummyCloudStorage_PlayerPrefs copy(auth, folder.Path);
  TwoDevices::Finish(copy.Initialize(TwoDevices::HeroSlot, {}));
  EXPECT_THROW(copy.SaveGame("text").Result(), std::logic_error);
  TwoDevices::Finish(auth.ManualLogIn());
  EXPECT_EQ(TwoDevices::Finish(copy.LoadGame()), "");
  copy.SaveGame(TwoDevices::SaveText("the deed", 1)).Result();

  SaveSlots slots(host, auth);
  const SaveSlotFacade& slot = slots.StorageFacade->CharacterStorage[0];
  TwoDevices::Finish(slot.LocalAutoSaver->ResolveGameOpenAsync());
  TwoDevices::Finish(slot.CloudAutoSaver->ResolveGameOpen());
  EXPECT_EQ(TwoDevices::DeedsOf(*slots.Storage->CharacterStorage[0]), TwoDevices::Deeds{"the deed"});

  Files::WriteFlushed(folder / ("DummyCloudStorage-" + TwoDevices::HeroSlot + ".json"), "{\"Dummy");
  EXPECT_THROW(TwoDevices::Finish(copy.LoadGame()), std::runtime_error) << "a damaged one isn't an empty one";
  copy.Delete().Result();
  EXPECT_EQ(TwoDevices::Finish(copy.LoadGame()), "");
}
