// Packs are downloaded into a temporary folder, from a server inside the test. Some tests make the server fail.
#include "game/content/packs/content_pack_service.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/platform/codec.hpp"
#include "engine/platform/files.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/content/packs/files/content_pack_asset_bundle_provider.hpp"
#include "game/content/packs/files/content_pack_folder.hpp"
#include "game/content/packs/files/content_pack_simulation.hpp"
#include "game/content/packs/files/content_pack_web_downloader.hpp"
#include "game/services/facade.hpp"
#include "tests/logged.hpp"
#include "tests/support/loopback_server.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
using enum ContentPackError;
constexpr auto Place = ContentPackPlace::Debug;

PlatformSettings TestSettings(const TempFolder& data) {
  PlatformSettings settings;
  settings.Set("data", data.Path.string());
  settings.Set("profile", "test");
  settings.Set("network", "local");
  return settings;
}

// Makes the content of a file from its name alone, "a0a1a2..." up to at least 100,000 bytes. The
// manifest, the server and the checks can each compute it and must agree.
std::string BytesOf(std::string_view name) {
  std::string bytes;
  for (int i = 0; bytes.size() < 100'000; ++i) bytes += fmt::format("{}{}", name, i);
  return bytes;
}

// Answers in place of the player and counts how often he would have been asked. IsDropped lets the
// question end in a cancellation, which reaches the caller through the task, because the method is
// a coroutine.
struct ScriptedPrompt : IContentPackPrompt {
  int Questions = 0;
  bool Downloads = true, IsDropped = false;
  Task<bool> OfferAsync(IContentPacks& packs, std::string packId, ContentPackPlace place) override {
    ++Questions;
    if (IsDropped) throw ::Cancelled();
    co_return Downloads&& co_await packs.DownloadAsync({packId}, place);
  }
  // This one isn't a coroutine, so it throws at the call itself and not when its task is awaited.
  Task<bool> OfferPlayAsync(IContentPacks&, std::vector<std::string>) override {
    throw std::runtime_error("no window");
  }
  Task<bool> RecoverAsync(IContentPacks& packs, std::optional<std::string> packId) override {
    return OfferAsync(packs, packId.value_or(""), ContentPackPlace::SafetyNet);
  }
};

// The pack "crypt" has the files "a" and "shared", the pack "cave" has "shared" and "b".
class ContentPacksTest : public testing::Test {
 protected:
  ContentPacksTest() {
    StartUp::Run(StartUpMoment::ResetStatics);
    Facade::Host = &_host;
    FrameLoop::SetRepeatable(true);
    // The manifest, the list of scene files and the rooms must be on disk before the assets are
    // opened.
    WriteManifest({PackWith("crypt", {"a", "shared"}), PackWith("cave", {"shared", "b"})});
    Files::WriteFlushed(_content / "content-pack-files.json", R"({"Room-A": ["a"], "Room-B": ["b"]})");
    create_directories(_content / "rooms");
    Files::WriteFlushed(_content / "rooms/rooms.json", R"([
      {"$type": "Scene", "$name": "Room-A", "$file": "content-pack:a"},
      {"$type": "Scene", "$name": "Room-B", "$file": "content-pack:b"},
      {"$type": "Scene", "$name": "Hall"}])");
    EXPECT_TRUE(Assets::Open(_content.Path).empty());
    // Sends the downloads to the server of this test.
    ContentPackServer::Override = _server.Url() + "/";
  }
  ~ContentPacksTest() override {
    // The service goes first, while the frame loop, the assets and the host are still there.
    _service.reset();
    FrameLoop::End();
    Assets::DropAll();
    StartUp::Run(StartUpMoment::ResetStatics);
    // The host is a member and dies right after this body, so the global pointer may not outlast
    // it.
    Facade::Host = nullptr;
  }

  static ContentPackManifestEntry PackWith(std::string id, const std::vector<std::string>& names) {
    ContentPackManifestEntry pack{.Id = std::move(id), .KindNumber = 1};
    for (const auto& name : names) {
      const std::string bytes = BytesOf(name);
      pack.Files.push_back({.Name = name, .Size = int64_t(bytes.size()), .Md5 = Codec::Md5Hex(bytes)});
    }
    return pack;
  }
  void WriteManifest(std::vector<ContentPackManifestEntry> packs) {
    // The first fountain has an id that isn't a guid. It has to be passed over without spoiling
    // the second.
    const ContentPackManifest manifest{
        .Platform = "Linux",
        .Packs = std::move(packs),
        .Fountains = {{"no guid", "Hall"}, {"{5B1F0A52-7C3E-4D11-9A60-0F6A11000002}", "Room-A"}}};
    Files::WriteAtomically(_content / "content-packs.json", WriteJson(manifest));
  }

  ContentPackService& Packs() {
    // Made at the first use, so that a test can change the manifest or the folder before. After a
    // reset, the next call acts like a new launch of the game.
    if (!_service) _service = std::make_unique<ContentPackService>(_folder, _web, _prompt);
    return *_service;
  }
  // Waits for the server in real time, while the seconds of the game pass faster.
  template <class T> T Await(Task<T> task) {
    const auto start = std::chrono::steady_clock::now();
    while (!task.Done() && std::chrono::steady_clock::now() - start < std::chrono::seconds(20)) {
      // Each step is 0.05 seconds of the game for about a millisecond of real time, so a wait of
      // 20 seconds, as one server below asks for, takes some 400 steps.
      FrameLoop::Step(0.05);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(task.Done());
    return task.Result();
  }
  std::optional<std::string> OnDisk(const std::string& name) { return Files::Read(_folder.Folder() / name); }

  TempFolder _data, _content;
  PlatformHost _host{TestSettings(_data)};
  std::vector<LoopbackAnswer> _faults;  // the next answers; with status 200, an empty body is replaced by the file's
  LoopbackServer _server{[this](const LoopbackRequest& request) {
    // Guards the list of faults, which the tests fill while the server takes answers from it.
    const std::lock_guard guard(_lock);
    LoopbackAnswer answer;
    if (!_faults.empty()) {
      answer = _faults.front();
      _faults.erase(_faults.begin());
    }
    if (answer.Body.empty() && answer.Status == 200)
      answer.Body = BytesOf(request.Target.substr(request.Target.rfind('/') + 1));
    return answer;
  }};
  std::mutex _lock;
  ContentPackFolder _folder;
  ContentPackWebDownloader _web;
  ScriptedPrompt _prompt;
  std::unique_ptr<ContentPackService> _service;
};

// One file is fetched from a server that gives `Answer` this many `Times` before it works.
TEST_F(ContentPacksTest, NoAnswerOfAServerDoesHarm) {
  // `wrong` has the right length, so only the checksum can tell it from the sound file.
  const std::string sound = BytesOf("a"), wrong(sound.size(), 'x'), tooLong = sound + sound;
  WriteManifest({PackWith("one", {"a"})});
  // Three tries are the limit. Cut after 10 bytes each time, they ask from 0, 10 and 20 and leave
  // a part of 30 bytes. Wrong content is thrown away, so the next request starts without a range,
  // and after the third try no part is left.
  const struct {
    std::string What;
    LoopbackAnswer Answer;
    int Times;
    ContentPackError Error;  // in the end
    size_t Requests;
    std::string LastRange;
    std::string Part = "none";  // what is left of the partial file
  } cases[] = {
      {"cut once", {.CutAfter = 30'000}, 1, None, 2, "bytes=30000-"},
      {"cut for ever", {.CutAfter = 10}, 9, Interrupted, 3, "bytes=20-", sound.substr(0, 30)},
      {"stalls", {.StallAfter = 500}, 1, None, 2, "bytes=500-"},
      {"no such file", {.Status = 404, .Body = "sorry"}, 9, Server, 1, ""},
      {"out of order", {.Status = 503, .Body = "sorry"}, 2, None, 3, ""},
      {"too many requests", {.Status = 429, .Body = "sorry", .Headers = {"Retry-After: 20"}}, 1, None, 2, ""},
      {"wrong bytes", {.Body = wrong}, 1, None, 2, ""},
      {"only wrong bytes", {.Body = wrong}, 9, Corrupted, 3, ""},
      {"too long", {.Body = tooLong}, 9, Corrupted, 3, ""},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.What);
    const size_t before = _server.Requests().size();
    {
      const std::lock_guard guard(_lock);
      // Nine faults are more than the tries can use up. Assigning also drops what the case before
      // has left over.
      _faults.assign(size_t(c.Times), c.Answer);
    }
    EXPECT_EQ(Await(Packs().DownloadAsync({"one"}, Place)), c.Error == None);
    const ContentPackStatus status = Packs().GetStatus("one");
    EXPECT_EQ(EnumName(status.Error), EnumName(c.Error));
    if (c.Error == Server) EXPECT_EQ(status.ResponseCode, 404);
    // Compared inside EXPECT_TRUE, so that a failure doesn't print 100,000 bytes.
    EXPECT_TRUE(OnDisk("a").value_or("none") == (c.Error == None ? sound : "none"));
    EXPECT_EQ(OnDisk("a.part").value_or("none"), c.Part);
    const auto requests = _server.Requests();
    EXPECT_EQ(requests.size() - before, c.Requests);
    const auto& headers = requests.back().Headers;
    EXPECT_EQ(headers.contains("range") ? headers.at("range") : "", c.LastRange);
    // All cases share one folder and one service, so each has to leave them empty for the next.
    Packs().Delete("one");
  }
}

// The server ignores the range, answers with another one, or has a shorter file than the part.
TEST_F(ContentPacksTest, APartThatTheServerDoesNotGoOnWithIsFetchedAnew) {
  WriteManifest({PackWith("one", {"a"})});
  const LoopbackAnswer answers[] = {
      {.IgnoresRange = true}, {206, "other", {"Content-Range: bytes 0-4/5"}}, {416, "nothing there"}};
  Packs().StatusChanged.Add(&_prompt, [](const ContentPackStatus& status) { EXPECT_GE(status.DoneBytes, 0); });
  for (const auto& answer : answers) {
    SCOPED_TRACE(answer.Status);
    // A part of 700 bytes makes the first request ask for a range.
    Files::WriteFlushed(_folder.PartPath("a"), BytesOf("a").substr(0, 700));
    {
      const std::lock_guard guard(_lock);
      // After the odd answer comes one that is cut after 100 bytes. The last request goes on from
      // there, so the one before it is the fresh start, which may not have a range.
      _faults = {answer, {.CutAfter = 100}};
    }
    EXPECT_TRUE(Await(Packs().DownloadAsync({"one"}, Place)));
    const auto requests = _server.Requests();
    EXPECT_FALSE(requests[requests.size() - 2].Headers.contains("range"));
    EXPECT_TRUE(OnDisk("a") == BytesOf("a"));
    Packs().Delete("one");
  }
}

TEST_F(ContentPacksTest, PacksShareAFileAndOneThatIsGivenUpLeavesItToTheOther) {
  {
    const std::lock_guard guard(_lock);
    // Both files of "crypt" stall after 1000 bytes, which keeps the downloads open while the
    // second pack joins.
    _faults.assign(2, {.StallAfter = 1000});
  }
  const auto crypt = Packs().DownloadAsync({"crypt"}, Place);
  const auto cave = Packs().DownloadAsync({"cave"}, Place);
  EXPECT_EQ(Packs().GetStatus("cave").State, ContentPackState::Downloading);
  for (int i = 0; i < 50; ++i) {
    FrameLoop::Step(0.01);
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  // Two packs with two files each make three requests, as "shared" is fetched once for both.
  EXPECT_EQ(_server.Requests().size(), 3u);
  // The file "shared" is still wanted by "cave", so this cancel may not stop it.
  Packs().Cancel(std::vector<std::string>{"crypt"}, Place);
  EXPECT_FALSE(Await(crypt));
  // Giving up isn't a failure: the pack is just missing again.
  EXPECT_EQ(Packs().GetStatus("crypt").State, ContentPackState::Missing);
  EXPECT_TRUE(Await(cave));
  EXPECT_TRUE(OnDisk("shared") == BytesOf("shared"));
}

TEST_F(ContentPacksTest, APackThatIsGivenUpDoesNotWaitForTheFilesOfAnother) {
  {
    const std::lock_guard guard(_lock);
    _faults.assign(2, {.StallAfter = 1000});
  }
  const auto crypt = Packs().DownloadAsync({"crypt"}, Place);
  while (_server.Requests().size() < 2) FrameLoop::Step(0.001);
  const auto cave = Packs().DownloadAsync({"cave"}, Place);
  // "cave" also waits for "shared", which "crypt" is still fetching. Its task has to end at once
  // all the same, before that file is there.
  Packs().Cancel(std::vector<std::string>{"cave"}, Place);
  EXPECT_FALSE(Await(cave));
  EXPECT_EQ(Packs().GetStatus("crypt").State, ContentPackState::Downloading);
  EXPECT_TRUE(Await(crypt));
}

TEST_F(ContentPacksTest, WithoutNetworkOrSpaceNothingBegins) {
  _host.Network.Pretend(Reachability::None);
  EXPECT_FALSE(Await(Packs().DownloadAsync({"crypt"}, Place)));
  EXPECT_EQ(Packs().GetStatus("crypt").Error, NoInternet);
  _host.Network.Pretend(Reachability::LocalNetwork);
  // 40 MB count as no free bytes at all, because some space is held back as a reserve.
  _host.Device.FreeBytesSetting = 40 << 20;
  EXPECT_EQ(Packs().FreeBytes(), 0);
  EXPECT_FALSE(Await(Packs().DownloadAllAsync(Place)));
  EXPECT_EQ(Packs().GetStatus("cave").Error, NoSpace);
  EXPECT_TRUE(_server.Requests().empty());
}

// A background download doesn't report its failures to the player, unless he has asked for the same pack meanwhile. It
// can also be paused to make way for the player's own download.
TEST_F(ContentPacksTest, ASilentDownloadKeepsItsFailuresToItself) {
  // Nine equal answers outlast the tries of one download.
  const auto fail = [&](int status) {
    const std::lock_guard guard(_lock);
    _faults.assign(9, {.Status = status, .Body = "sorry"});
  };
  Await(Packs().InitializeAsync());
  fail(404);
  EXPECT_EQ(Await(Packs().DownloadAutoAsync("crypt")).Error, Server);
  // The error went to the caller only; for the player the pack is missing and not failed.
  EXPECT_EQ(Packs().GetStatus("crypt").State, ContentPackState::Missing);
  fail(429);
  // The server named no time, so the least wait after a 429 applies.
  EXPECT_EQ(Await(Packs().DownloadAutoAsync("crypt")).RateLimited->TotalSeconds(), 11);

  fail(404);
  const auto silent = Packs().DownloadAutoAsync("crypt");
  // The player asks for the pack that is already loading in the background. The download becomes
  // his own, so it no longer counts as automatic, and its failure shows in the status.
  const auto asked = Packs().DownloadPackAsync("crypt", Place);
  EXPECT_FALSE(Packs().AutoRunning());
  EXPECT_FALSE(Await(asked));
  EXPECT_EQ(Packs().GetStatus("crypt").State, ContentPackState::Failed);

  fail(404);
  _faults.clear();
  const auto paused = Packs().DownloadAutoAsync("crypt");
  Packs().PauseAuto();
  EXPECT_TRUE(Await(Packs().DownloadPackAsync("crypt", Place)));
  // Read without waiting: the paused download must have ended by the time the player's own is
  // done.
  EXPECT_EQ(paused.Result().Error, Cancelled);
}

TEST_F(ContentPacksTest, APackThatIsDeletedWhileItIsCheckedIsGone) {
  WriteManifest({PackWith("one", {"a"})});
  const auto download = Packs().DownloadAsync({"one"}, Place);
  // Goes on until the part has its full size, so that the deletion falls between the last byte and
  // the end of the check.
  for (int i = 0; i < 5000 && _folder.PartSizeOf("a") < int64_t(BytesOf("a").size()); ++i) {
    FrameLoop::Step(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  Packs().Delete("one");
  EXPECT_FALSE(Await(download));
  EXPECT_EQ(Packs().GetStatus("one").State, ContentPackState::Missing);
  EXPECT_TRUE(_folder.Names().empty());
}

TEST_F(ContentPacksTest, WhatANewBuildDoesNotKnowIsDeletedAtTheStart) {
  EXPECT_TRUE(Await(Packs().DownloadAllAsync(Place)));
  Files::WriteFlushed(_folder.PartPath("old"), "part");
  _service.reset();
  auto changed = PackWith("crypt", {"a", "b"});
  // With another checksum in the manifest, the "a" on disk is out of date. "shared" isn't in the
  // new manifest, and neither is the part "old", so just "b" survives.
  changed.Files[0].Md5 = "0";
  WriteManifest({changed});
  // Only "a" has to be fetched again, so the pack's bytes are the size of that one file.
  EXPECT_EQ(Packs().GetStatus("crypt").Bytes, changed.Files[0].Size);
  EXPECT_EQ(_folder.Names(), std::vector<std::string>{"b"});

  // Without a manifest there is nothing to compare with. Scenes count as loadable, nobody is
  // asked, and the files on disk are left alone.
  remove(_content / "content-packs.json");
  _service.reset();
  EXPECT_TRUE(Packs().PackIds().empty());
  EXPECT_TRUE(Packs().CanLoad("Room-A"));
  EXPECT_TRUE(Await(Packs().EnsureReadyAsync("crypt", Place)));
  EXPECT_EQ(_folder.Names(), std::vector<std::string>{"b"});
  EXPECT_EQ(_prompt.Questions, 0);
}

TEST_F(ContentPacksTest, AScenesMissingFileIsAskedForOnceAndElseLeadsToTheMenu) {
  ContentPackAssetBundleProvider provider(Packs());
  int exits = 0;
  Packs().ExitToMenu = {&provider, [&] { ++exits; }};
  EXPECT_EQ(Packs().PackOf("Room-A"), "crypt");
  EXPECT_FALSE(Packs().CanLoad("Room-A"));
  EXPECT_TRUE(Packs().CanLoad("Hall"));
  // A plain address is a file of the content folder and involves no pack.
  EXPECT_EQ(Await(provider.Bring("rooms/rooms.json")), _content / "rooms/rooms.json");

  _prompt.Downloads = false;
  // A refused question and a dropped one end alike: the load throws, and the exit to the menu
  // follows within the next frame.
  EXPECT_THROW(Await(provider.Bring("content-pack:a")), ContentPackMissingException);
  FrameLoop::Step(0.1);
  EXPECT_EQ(exits, 1);
  _prompt.IsDropped = true;
  EXPECT_THROW(Await(provider.Bring("content-pack:a")), ContentPackMissingException);
  FrameLoop::Step(0.1);
  EXPECT_EQ(exits, 2);
  _prompt.IsDropped = false;
  _prompt.Downloads = true;
  _prompt.Questions = 0;
  // Both files belong to "crypt". The second load joins the question that is already open instead
  // of asking again.
  const auto first = provider.Bring("content-pack:a"), second = provider.Bring("content-pack:shared");
  EXPECT_EQ(Await(first), _folder.Folder() / "a");
  EXPECT_EQ(Await(second), _folder.Folder() / "shared");
  EXPECT_EQ(_prompt.Questions, 1);
  EXPECT_TRUE(Packs().CanLoad("Room-A"));

  EXPECT_TRUE(Packs().GetStatus("crypt").IsReady());
  remove(_folder.Folder() / "a");  // as another program might
  // The status still said ready, so the provider has to look at the file itself. It finds it gone
  // and asks again.
  EXPECT_EQ(Await(provider.Bring("content-pack:a")), _folder.Folder() / "a");
  EXPECT_EQ(_prompt.Questions, 2);

  EXPECT_TRUE(Await(Packs().DownloadAllAsync(Place)));
  std::string damaged = BytesOf("b");
  // One changed bit leaves the size as it was, so only the content can show the damage. The file
  // is then fetched anew after a third question.
  damaged[7] ^= 1;
  Files::WriteFlushed(_folder.Folder() / "b", damaged);
  EXPECT_EQ(Await(provider.Bring("content-pack:b")), _folder.Folder() / "b");
  EXPECT_EQ(OnDisk("b"), BytesOf("b"));
  EXPECT_EQ(_prompt.Questions, 3);
}

TEST_F(ContentPacksTest, ADamagedListOfSoundFilesCostsNone) {
  EXPECT_TRUE(Await(Packs().DownloadAllAsync(Place)));
  _service.reset();
  Files::WriteFlushed(_folder.Folder() / "verified-md5.txt", "\1");
  // Blanks of the same length, which a check of the size would let pass.
  Files::WriteFlushed(_folder.Folder() / "b", std::string(BytesOf("b").size(), ' '));
  // Stands for the next launch, with nothing remembered from the first. As the list is useless,
  // the files themselves must be checked: "a" stays and "b" goes.
  ContentPackFolder nextLaunch;
  ContentPackService packs(nextLaunch, _web, _prompt);
  Await(packs.InitializeAsync());
  EXPECT_EQ(OnDisk("a"), BytesOf("a"));
  EXPECT_EQ(OnDisk("b"), std::nullopt);
  // Another new folder object reads this from disk, so the list has been written again.
  EXPECT_EQ(ContentPackFolder().VerifiedMd5("a"), Codec::Md5Hex(BytesOf("a")));
}

TEST_F(ContentPacksTest, PlayBeginsWhateverFails) {
  // The manifest has the same id with braces, dashes and capitals; they must still match.
  const Guid fountain = *Guid::Parse("5b1f0a527c3e4d119a600f6a11000002");
  EXPECT_EQ(Packs().SceneOfFountain(fountain), "Room-A");
  // The prompt throws here, yet the start goes ahead and the failure is only logged. A fountain
  // that the manifest doesn't know is no obstacle either.
  EXPECT_TRUE(Await(Packs().PrepareStartAsync(fountain)));
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_TRUE(Await(Packs().PrepareStartAsync(Guid::New())));
}

TEST_F(ContentPacksTest, ASimulationLeavesTheRealPacksAlone) {
  EXPECT_TRUE(Await(Packs().DownloadAllAsync(Place)));
  // The simulated packs take the place of the real ones until it is switched off, and the folder
  // must not change meanwhile.
  ContentPackSimulation::SetMissing(true);
  EXPECT_EQ(Packs().PackIds(), (std::vector<std::string>{"AncientCrypt", "Echoes", "HewnCave"}));
  EXPECT_EQ(Packs().GetStatus("Echoes").Bytes, 37'400'000);
  ContentPackSimulation::Error = Interrupted;
  EXPECT_FALSE(Await(Packs().DownloadAsync({"Echoes"}, Place)));
  EXPECT_EQ(Packs().GetStatus("Echoes").State, ContentPackState::Failed);
  ContentPackSimulation::Error = None;
  const double start = Time::Now(Clock::Real);
  EXPECT_TRUE(Await(Packs().DownloadAsync({"Echoes"}, Place)));
  // A simulated download takes its time, so that its progress can be seen.
  EXPECT_GT(Time::Now(Clock::Real), start + 0.4);

  ContentPackSimulation::SetMissing(false);
  EXPECT_TRUE(Packs().GetStatus("crypt").IsReady());
  EXPECT_EQ(_folder.Names().size(), 3u);
}

TEST_F(ContentPacksTest, TheListOfSoundFilesForgetsWhatHasGone) {
  const std::string md5 = Codec::Md5Hex("new");
  // A line is a checksum, a blank and a name, which may contain blanks itself. Lines without both,
  // and the 120 names that have no file, must drop out when the list is read and written back.
  std::string list = "00 a b\n no name\nnonsense\n";
  for (int i = 0; i < 120; ++i) list += fmt::format("{} gone{}\n", md5, i);
  Files::WriteFlushed(_folder.PartPath("a b"), "new");
  Files::WriteFlushed(_folder.Folder() / "a b", "old");
  Files::WriteFlushed(_folder.Folder() / "verified-md5.txt", list);
  EXPECT_EQ(_folder.VerifiedMd5("a b"), "00");
  EXPECT_EQ(OnDisk("verified-md5.txt"), "00 a b\n");

  std::string upper = md5;
  std::ranges::transform(upper, upper.begin(), [](char c) { return char(std::toupper(c)); });
  // The checksum is accepted in capitals but stored in small letters. The finished part replaces
  // the old file of the same name.
  EXPECT_TRUE(Await(_folder.CommitAsync({"a b", 3, upper})));
  EXPECT_EQ(OnDisk("a b"), "new");
  EXPECT_EQ(ContentPackFolder().VerifiedMd5("a b"), md5);
  Files::WriteFlushed(_folder.PartPath("a b"), "ne");
  // Two bytes instead of three: the commit fails, the part is removed and the earlier file stays.
  EXPECT_FALSE(Await(_folder.CommitAsync({"a b", 3, upper})));
  EXPECT_EQ(_folder.Names(), std::vector<std::string>{"a b"});
}

TEST_F(ContentPacksTest, AddressesAreEscapedAndManifestsNotTrusted) {
  ContentPackServer::Override = "http://packs//";
  // Slashes at the end of the override are dropped, an empty version leaves out its folder, and
  // "+" is escaped too, since some servers read it as a blank.
  EXPECT_EQ(ContentPackServer::FileUrl("Linux", "", "a b+c"), "http://packs/Linux/a%20b%2Bc");
  EXPECT_EQ(ContentPackServer::FileUrl("Linux", "v 2", "a"), "http://packs/Linux/v%202/a");
  auto pack = PackWith("evil", {"a"});
  // A name that leads out of the folder makes the whole manifest invalid: no packs, and one error
  // in the log.
  pack.Files[0].Name = "../shared-saves";
  WriteManifest({pack});
  EXPECT_TRUE(Packs().PackIds().empty());
  EXPECT_EQ(TakeErrors().size(), 1u);
}
}  // namespace
