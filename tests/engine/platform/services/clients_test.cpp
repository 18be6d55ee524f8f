// Tests the stand-ins for online services on a desktop, and what all clients of services guarantee.
#include <sys/wait.h>

#include "engine/core/task_groups.hpp"
#include "engine/platform/files.hpp"
#include "engine/platform/services/desktop_system.hpp"
#include "engine/platform/services/local_ads.hpp"
#include "engine/platform/services/local_game_services.hpp"
#include "engine/platform/services/local_remote_config.hpp"
#include "engine/platform/services/local_reports.hpp"
#include "tests/support/await.hpp"
#include "tests/support/failing_disk.hpp"
#include "tests/support/loopback_server.hpp"
#include "tests/support/scripted_clients.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
PlatformSettings With(std::vector<std::pair<std::string, std::string>> values) {
  PlatformSettings settings;
  for (auto& [key, value] : values) settings.Set(key, value);
  return settings;
}
void Seconds(int count) {
  for (int i = 0; i < count * 10; ++i) FrameLoop::Step(0.1);
}

struct Listener : Entity {
  std::vector<std::pair<int, bool>> Heard;  // what, and whether on the main thread
  void OnNews(const AdNews& news) { Heard.emplace_back(news.What, OnMainThread()); }
};
}  // namespace

TEST(Clients, AnAnswerFromAnotherThreadArrivesOnTheMainOne) {
  ScriptedSignIn client;
  auto status = client.SignIn(false);
  auto inTime = AnsweredWithin(status, 5, Clock::Unscaled);
  Seconds(7);
  EXPECT_FALSE(inTime.Result());
  std::thread([answer = client.Asked.Next()] { answer.TrySet(SignInStatus::Success); }).join();
  EXPECT_FALSE(status.Done());
  FrameLoop::Step();
  EXPECT_EQ(status.Result(), SignInStatus::Success);
}

TEST(Clients, TheNewsOfAnAdComeInOrderAndOnlyWhileSomebodyCanHearThem) {
  auto ads = std::make_unique<ScriptedAds>();
  Listener listener;
  ads->News->Add(&listener, &Listener::OnNews);
  auto network = [&](int ad) {
    std::thread([&] {
      ads->News.Post({ad, AdNews::Opened});
      ads->News.Post({ad, AdNews::Rewarded, {"coins", 5}});
      ads->News.Post({ad, AdNews::Closed});
    }).join();
  };
  network(1);
  EXPECT_TRUE(listener.Heard.empty());
  FrameLoop::Step();
  EXPECT_EQ(listener.Heard, (std::vector<std::pair<int, bool>>{
                                {AdNews::Opened, true}, {AdNews::Rewarded, true}, {AdNews::Closed, true}}));
  network(2);
  ads.reset();
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_EQ(listener.Heard.size(), 3u);
}

TEST(Clients, LocalAdsEndAsTheSettingSays) {
  using enum AdNews::Kind;
  std::pair<std::string, std::vector<int>> fates[] = {
      {"watched", {Opened, Impression, Paid, Rewarded, Closed}},
      {"closed-early", {Opened, Impression, Paid, Closed}},
      {"fails-to-open", {FailedToOpen}},
      {"no-fill", {}},
  };
  for (auto& [fate, news] : fates) {
    LocalAds ads(With({{"ads", fate}}));
    Listener listener;
    ads.News->Add(&listener, &Listener::OnNews);
    auto loaded = ads.Load("unit");
    Seconds(1);
    int ad = loaded.Result().Id;
    EXPECT_EQ(ads.CanShow(ad), fate != "no-fill");
    ads.Show(ad);
    EXPECT_FALSE(ads.CanShow(ad));
    Seconds(2);
    std::vector<int> heard;
    for (auto& [what, onMain] : listener.Heard) heard.push_back(what);
    EXPECT_EQ(heard, news) << fate;
  }
}

TEST(Clients, LocalGameServicesRemember) {
  TempFolder folder;
  for (int start = 0; start < 2; ++start) {
    LocalAchievements achievements(folder / "achievements.json");
    LocalScores scores(folder / "scores.json");
    if (start == 0) {
      EXPECT_EQ(scores.LoadOwn("arena").Result(), std::nullopt);
      achievements.Increment("kills", 3).Detach();
      achievements.Increment("kills", 4).Detach();
      achievements.SetStepsAtLeast("kills", 5).Detach();
      scores.Report("arena", 5'000'000'000).Detach();
      scores.Report("arena", 7).Detach();
    }
    EXPECT_EQ(scores.LoadOwn("arena").Result(), 5'000'000'000);
  }
  EXPECT_EQ(Preferences(folder / "achievements.json").GetInt("kills"), 7);
}

TEST(LocalSavedGames, TwoDevicesAgreeOrHaveToChoose) {
  TempFolder folder;
  NetworkState online(With({{"network", "local"}})), train = online;
  LocalSavedGames phone(folder / "shared", folder / "phone", online),
      tablet(folder / "shared", folder / "tablet", train);
  auto write = [](LocalSavedGames& device, std::string text) {
    auto opened = device.Open("save").Result();
    EXPECT_FALSE(opened.Rival);
    return device.Commit(opened.Game, "by " + text, text).Result().Game;
  };
  auto read = [](LocalSavedGames& device) { return device.Read(device.Open("save").Result().Game).Result().Data; };

  EXPECT_EQ(read(phone), "");
  SavedGame first = write(phone, "one");
  SavedGame seen = tablet.Open("save").Result().Game;
  EXPECT_EQ(std::tuple(seen.Description, seen.Modified, seen.Version),
            std::tuple("by one", first.Modified, first.Version));
  write(tablet, "two\nlines");
  EXPECT_EQ(read(phone), "two\nlines");

  for (bool keepMine : {true, false}) {
    train.Pretend(Reachability::None);
    write(tablet, "offline");
    EXPECT_EQ(read(tablet), "offline");
    write(phone, "online");
    train.Pretend(Reachability::LocalNetwork);
    auto conflict = tablet.Open("save").Result();
    ASSERT_TRUE(conflict.Rival);
    EXPECT_EQ(std::tuple(conflict.Data, conflict.RivalData), std::tuple("online", "offline"));
    EXPECT_FALSE(tablet.Keep(keepMine ? *conflict.Rival : conflict.Game).Result().Rival);
    EXPECT_EQ(read(tablet), keepMine ? "offline" : "online");
    EXPECT_EQ(read(phone), read(tablet));
  }

  train.Pretend(Reachability::None);
  EXPECT_EQ(tablet.Delete({"save"}).Result(), SavedGameStatus::TimeoutError);
  EXPECT_EQ(phone.Delete({"save"}).Result(), SavedGameStatus::Success);
  train.Pretend(Reachability::LocalNetwork);
  EXPECT_EQ(read(tablet), "");
  EXPECT_EQ(phone.Open("../save").Result().Status, SavedGameStatus::BadInputError);
}

TEST(Clients, EventsAreLinesOfJsonInAFileThatStaysSmall) {
  TempFolder folder;
  EventFile file(folder / "events", 300);
  for (int i = 0; i < 20; ++i) file.Add("event", "Quote \"\n", {{"n", int64_t(i)}, {"real", 0.5}, {"text", "\u4e2d"}});
  std::string text = *Files::Read(folder / "events");
  EXPECT_LT(text.size(), 450u);
  auto last = PlainJson::Read(text.substr(text.rfind('\n', text.size() - 2) + 1));
  EXPECT_EQ(last[2], (NamedValue{"name", "Quote \"\n"}));
  EXPECT_EQ(PlainJson::Read(std::get<std::string>(last[3].Value)),
            (NamedValues{{"n", int64_t(19)}, {"real", 0.5}, {"text", "\u4e2d"}}));
  EXPECT_TRUE(exists(folder / "events.old"));
}

TEST(Clients, ACrashLeavesWhatWasKnownOfIt) {
  TempFolder folder;
  pid_t child = fork();
  if (!child) {
    LocalCrashReports reports(folder / "crash.txt");
    reports.SetKey("scene", "Menu");
    reports.SetKey("scene", "World");
    for (int i = 0; i < 100; ++i) reports.Log("line " + std::to_string(i));
    std::abort();
  }
  int status = 0;
  waitpid(child, &status, 0);
  EXPECT_EQ(WTERMSIG(status), SIGABRT);
  std::string report = Files::Read(folder / "crash.txt").value_or("");
  EXPECT_TRUE(report.starts_with("scene: World\n\nline 36\n")) << report;
  EXPECT_NE(report.find("line 99\n\n"), std::string::npos);
  EXPECT_NE(report.find("abort"), std::string::npos);
}

TEST(Clients, RemoteValuesStayActiveWhenTheServerIsGone) {
  TempFolder folder;
  HttpClient http;
  auto server = std::make_unique<LoopbackServer>(
      [](auto&) { return LoopbackAnswer{.Body = R"({"OfferRerun": {"Enabled":true}, "text": "a", "number": 3})"}; });
  auto settings = With({{"remote-config", server->Url("/values.json")}});
  for (int start = 0; start < 2; ++start) {
    LocalRemoteConfig config(settings, folder / "last.json", http);
    EXPECT_EQ(config.Active("text"), start ? "a" : "");
    if (start)
      EXPECT_THROW(Await(config.FetchAndActivate()), std::runtime_error);
    else
      Await(config.FetchAndActivate());
    EXPECT_EQ(config.Active("OfferRerun"), R"({"Enabled":true})");
    EXPECT_EQ(config.Active("number"), "3");
    EXPECT_EQ(config.Active("none"), "");
    server.reset();
  }
}

TEST(Clients, LinksReachTheSystemWhole) {
  TempFolder folder;
  Files::WriteFlushed(folder / "xdg-open", "#!/bin/sh\nprintf '%s\\n' \"$#\" \"$1\" >> \"${0%/*}/opened\"\n");
  permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
  std::string path = getenv("PATH");
  setenv("PATH", (folder.Path.string() + ":" + path).c_str(), 1);
  DesktopLinks links;
  links.Open("file:///etc/passwd");
  links.Open("--help");
  links.Open("mailto:a@b.c?subject=x; touch y $(z) 'q'");
  setenv("PATH", path.c_str(), 1);
  std::string expected = "1\nmailto:a@b.c?subject=x; touch y $(z) 'q'\n";
  EXPECT_TRUE(FramesUntil([&] { return Files::Read(folder / "opened") == expected; }));
}

namespace {
// Ends the restarted program before it runs any test.
const bool restarted = [] {
  if (getenv("TEST_RESTARTED")) _exit(42);
  return false;
}();
}  // namespace

TEST(Clients, RestartBeginsTheProgramAnew) {
  EXPECT_FALSE(restarted);
  pid_t child = fork();
  if (!child) {
    setenv("TEST_RESTARTED", "1", 1);
    DesktopRestart().Restart();
  }
  int status = 0;
  waitpid(child, &status, 0);
  EXPECT_EQ(WEXITSTATUS(status), 42);
}

TEST(PlatformHost, TheTestProfileTouchesNothingOutside) {
  TempFolder folder;
  auto openFiles = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {}); };
  auto before = openFiles();
  PlatformHost host(With({{"profile", "test"}, {"data", folder.Path.string()}, {"client-scores", "local"}}));
  auto silent = host.SignIn->SignIn(false), interactive = host.SignIn->SignIn(true);
  auto loaded = host.Ads->Load("unit");
  auto opened = host.SavedGames->Open("save");
  host.Analytics->Log("event", {});
  host.Links->Open("https://example.org");
  host.Clipboard->SetText("text");
  FrameLoop::Step();
  EXPECT_EQ(silent.Result(), SignInStatus::Canceled);
  EXPECT_EQ(interactive.Result(), SignInStatus::Success);
  EXPECT_FALSE(host.Ads->CanShow(loaded.Result().Id));
  EXPECT_EQ(host.SavedGames->Read(opened.Result().Game).Result().Data, "");
  EXPECT_EQ(host.Clipboard->Text(), "text");
  EXPECT_EQ(openFiles(), before + 1) << "the lock of the data folder";

  host.Scores->Report("arena", 3).Detach();
  EXPECT_EQ(host.Scores->LoadOwn("arena").Result(), 3) << "one service may differ from the profile";
  EXPECT_THROW(PlatformHost(With({{"profile", "device"}, {"data", (folder / "other").string()}})), std::runtime_error);
}

TEST(PlatformHost, RefusesADataFolderThatIsInUseOrCannotBeWritten) {
  TempFolder folder;
  auto startIn = [](std::filesystem::path data) {
    return [data] { PlatformHost host(With({{"profile", "test"}, {"data", data.string()}})); };
  };
  auto refused = [](const char* why) { return testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(why)); };
  {
    PlatformHost first(With({{"profile", "test"}, {"data", folder.Path.string()}}));
    EXPECT_THAT(startIn(folder.Path), refused("already running"));
  }
  {
    FailingDisk full(0, FailingDisk::Fails);
    EXPECT_THAT(startIn(folder.Path), refused("Nothing can be saved"));
  }
  EXPECT_THAT(startIn("/dev/null/saves"), refused("Nothing can be saved in /dev/null/saves"));
  EXPECT_NO_THROW(startIn(folder.Path)());
}

TEST(PlatformHost, TheDesktopProfileKeepsAllItsFilesInItsFolders) {
  TempFolder folder;
  PlatformHost host(With({{"data", (folder / "data").string()}, {"sign-in", "no"}}));
  auto signIn = host.SignIn->SignIn(true);
  auto game = host.SavedGames->Open("save").Result().Game;
  host.SavedGames->Commit(game, "", "text").Detach();
  host.Analytics->Log("event", {});
  Await(host.Share->Share("code"));
  EXPECT_EQ(host.Clipboard->Text(), "code");
  Seconds(1);
  EXPECT_EQ(signIn.Result(), SignInStatus::Canceled);
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path), {}), 1);
  EXPECT_TRUE(exists(folder / "data/services/analytics.jsonl"));
  EXPECT_TRUE(exists(folder / "data/services/saved-games/save"));
}
