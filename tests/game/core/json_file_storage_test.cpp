/*
 * Checks that a slot keeps its newest whole text through damage, failing disks and killed
 * processes. A save is the text followed by its checksum, the one before it stays as a backup, and
 * Load chooses among the files it finds. The tests write and read those files directly, and make
 * steps fail through Files::BeforeChange, through folders that block a file name, or by killing a
 * child process.
 */
#include "game/core/json_file_storage.hpp"

#include <sys/wait.h>
#include <unistd.h>

#include <random>

#include "engine/core/frame_loop.hpp"
#include "engine/platform/codec.hpp"
#include "engine/platform/files.hpp"
#include "tests/logged.hpp"
#include "tests/support/failing_disk.hpp"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
namespace fs = std::filesystem;

namespace {
// The marker has 5 characters and the MD5 has 32, so a sealed text is 37 longer than the plain
// one.
std::string Sealed(const std::string& text) { return text + "hash:" + Codec::Md5Hex(text); }

class SaveFile : public testing::Test {
 protected:
  SaveFile() {
    fs::remove_all(Folder);
    fs::create_directories(Folder);
  }
  ~SaveFile() override {
    // The hook is shared by the whole process and would otherwise reach the next test if this one
    // ended early.
    Files::BeforeChange = nullptr;
    fs::remove_all(Folder);
  }

  void Put(const std::string& suffix, const std::string& content) {
    Files::WriteFlushed(Folder / ("slot" + suffix + ".json"), content);
  }
  std::optional<std::string> Get(const std::string& suffix) {
    return Files::Read(Folder / ("slot" + suffix + ".json"));
  }
  int CorruptFiles() {
    return int(std::ranges::count_if(fs::directory_iterator(Folder),
                                     [](auto& file) { return file.path().extension() == ".corrupt"; }));
  }

  // The process id keeps test processes that run side by side out of each other's folder. Storage
  // is built from Folder, so Folder must be declared first.
  const fs::path Folder = testing::TempDir() + "save_file_" + std::to_string(getpid());
  JsonFileStorage Storage{Folder, "slot"};
};
}  // namespace

TEST_F(SaveFile, KeepsTheTextAndTheOneBefore) {
  EXPECT_EQ(Storage.Load().SavedDataAsText, "");
  Storage.Save("{}");
  EXPECT_EQ(Get(""), "{}hash:99914b932bd37a50b983c5e7c90ae93b");
  EXPECT_EQ(Get("_backup"), std::nullopt);
  // The text contains the marker itself, so Load must not cut it at the first one.
  Storage.Save(R"({"a":"hash:"})");
  EXPECT_EQ(Storage.Load().SavedDataAsText, R"({"a":"hash:"})");
  EXPECT_EQ(Get("_backup"), Sealed("{}"));
  EXPECT_EQ(Get("_tmp"), std::nullopt);

  // Put adds the extension, so the file is slot_backup.json.old.corrupt.json, and DeleteAll must
  // leave it alone.
  Put("_backup.json.old.corrupt", "kept");
  Storage.DeleteAll().Result();
  EXPECT_TRUE(!Get("") && !Get("_backup") && Get("_backup.json.old.corrupt"));
}

TEST_F(SaveFile, LoadsTheNewestWholeTextAndLosesNothing) {
  const std::string good = Sealed("good"), newer = Sealed("newer");
  std::string upper = good, torn = good.substr(0, good.size() - 1);
  // Flipping the lowest bit of the last character spoils the checksum and keeps the length.
  upper.back() ^= 1;
  struct {
    // An empty optional means that there is no file, while "" means an empty one, which counts as
    // damaged.
    std::optional<std::string> Save, Backup, Unfinished;
    const char* Text;
    SaveRecovery Recovery;
    int Corrupt;
  } cases[] = {
      {good, {}, {}, "good", SaveRecovery::None, 0},
      {good, {}, newer, "newer", SaveRecovery::None, 0},
      {good, {}, torn, "good", SaveRecovery::None, 0},
      {{}, good, {}, "good", SaveRecovery::FromBackup, 0},
      {torn, good, {}, "good", SaveRecovery::FromBackup, 1},
      {upper, good, {}, "good", SaveRecovery::FromBackup, 1},
      {good + "\n", good, {}, "good", SaveRecovery::FromBackup, 1},
      {"", good, {}, "good", SaveRecovery::FromBackup, 1},
      {R"({"hero":{}})", torn, {}, "", SaveRecovery::StartedEmpty, 2},
      {{}, torn, {}, "", SaveRecovery::StartedEmpty, 2},
      {torn, {}, {}, "", SaveRecovery::StartedEmpty, 1},
  };
  for (int i = 0; auto& [save, backup, unfinished, text, recovery, corrupt] : cases) {
    SCOPED_TRACE(i++);
    fs::remove_all(Folder);
    fs::create_directories(Folder);
    if (save) Put("", *save);
    if (backup) Put("_backup", *backup);
    if (unfinished) Put("_tmp", *unfinished);

    SaveData data = Storage.Load();
    EXPECT_EQ(data.SavedDataAsText, text);
    EXPECT_EQ(data.Recovery, recovery);
    EXPECT_EQ(CorruptFiles(), corrupt);
    EXPECT_EQ(TakeErrors().size(), recovery == SaveRecovery::StartedEmpty ? 1 : 0);
    // The first Load may have moved or restored files, and a second one must still find the same
    // text.
    EXPECT_EQ(Storage.Load().SavedDataAsText, text);

    Storage.Save("next");
    EXPECT_EQ(Storage.Load().SavedDataAsText, "next");
    // The backup must hold the text that was loaded, even where the save file itself was damaged.
    if (*text) EXPECT_EQ(Get("_backup"), Sealed(text));
  }
}

TEST_F(SaveFile, LoadsFromTheBackupThoughTheDiskHasNoRoomToPutThingsRight) {
  for (const bool isThere : {true, false}) {
    fs::remove(Folder / "slot.json");
    if (isThere) Put("", "damaged");
    Put("_backup", Sealed("good"));
    {
      // The full disk lasts until the end of this block, so the Save after it has room again.
      const FullDisk disk;
      const SaveData data = Storage.Load();
      EXPECT_EQ(data.SavedDataAsText, "good");
      EXPECT_EQ(data.Recovery, SaveRecovery::FromBackup);
    }
    Storage.Save("next");
    EXPECT_EQ(Storage.Load().SavedDataAsText, "next");
  }
  EXPECT_EQ(TakeWarnings().size(), 2);
}

TEST_F(SaveFile, DoesWithoutAnAtomicReplace) {
  Storage.Save("first");
  fs::create_directory(Folder / "slot_backup.json.new");  // this folder blocks both the link and the copy
  // The file inside keeps the folder from being removed as an empty one.
  Put("_backup.json.new/x", "");
  Storage.Save("second");
  fs::remove_all(Folder / "slot_backup.json.new");
  Storage.Save("third");
  EXPECT_EQ(Storage.Load().SavedDataAsText, "third");
  // The second save got through without its backup, so the third still had "second" to keep.
  EXPECT_EQ(Get("_backup"), Sealed("second"));
  EXPECT_THAT(TakeWarnings(), ElementsAre(StartsWith("slot: File.Replace failed (filesystem_error: "),
                                          StartsWith("slot: the backup copy failed (filesystem_error: ")));
}

TEST_F(SaveFile, TellsOfFailuresAndKeepsTheOldText) {
  Storage.Save("first");
  Files::BeforeChange = [] { throw std::runtime_error("disk full"); };
  // The failure comes out of Result and not out of the call that starts the task.
  auto save = Storage.SaveAsync("second");
  auto deletion = Storage.DeleteAll();
  FrameLoop::Step();
  EXPECT_THROW(save.Result(), std::runtime_error);
  EXPECT_THROW(deletion.Result(), std::runtime_error);
  Files::BeforeChange = nullptr;
  EXPECT_EQ(Storage.Load().SavedDataAsText, "first");

  fs::remove(Folder / "slot.json");
  fs::create_directory(Folder / "slot.json");
  auto load = Storage.LoadAsync();
  FrameLoop::Step();
  // A save that cannot be read gives no text at all, unlike a missing one, which gives "".
  EXPECT_EQ(load.Result().SavedDataAsText, std::nullopt);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("slot.json")));
}

TEST_F(SaveFile, NothingThatStandsInTheWayOfItsStepsStopsASave) {
  Storage.Save("first");
  // Each of these folders has a folder inside, so a plain remove fails on it.
  for (const char* name : {"slot_tmp.json", "slot_prepared.json"}) fs::create_directories(Folder / name / "in the way");
  Storage.Save("second");
  EXPECT_EQ(Storage.Load().SavedDataAsText, "second");
  Storage.UsePrepared(Storage.Prepare("third"));
  EXPECT_EQ(Storage.Load().SavedDataAsText, "third");
  EXPECT_EQ(Get("_backup"), Sealed("second"));
  TakeErrors();
}

TEST_F(SaveFile, SavesOfOneSlotFollowEachOther) {
  std::vector<Task<>> saves;
  for (int i = 0; i < 20; ++i) saves.push_back(Storage.SaveAsync(std::string(100'000, char('a' + i))));
  FrameLoop::Step();
  for (auto& save : saves) save.Result();
  EXPECT_EQ(Storage.Load().SavedDataAsText->size(), 100'000);
  // 100,000 characters and the 37 of the seal: the backup is one whole save and not a mixture of
  // two.
  EXPECT_EQ(Get("_backup")->size(), 100'037);
}

namespace {
// Saves "1", "2", … in a process of its own until `kill` ends it. Returns the last number that it reported as saved.
template <class F> int SaveUntilKilled(const fs::path& folder, F kill) {
  int done[2];
  if (pipe(done)) throw std::runtime_error("no pipe");
  // The child never returns from its loop, so it cannot run on into the rest of the tests.
  const pid_t child = fork();
  if (child == 0) {
    JsonFileStorage storage(folder, "slot");
    for (int i = 1;; ++i) {
      // The number comes first so that atoi can read it back, and the long tail makes each save
      // take longer.
      storage.Save(std::to_string(i) + std::string(50'000, 'x'));
      // The number is sent only after Save has returned, so a reported number is one that must
      // survive.
      if (write(done[1], &i, sizeof i) != sizeof i) _exit(0);
    }
  }
  // While the parent holds this end open, read would wait forever instead of seeing the end of the
  // pipe.
  close(done[1]);
  kill(child);
  int saved = 0, status = 0;
  while (read(done[0], &saved, sizeof saved) == sizeof saved) continue;
  close(done[0]);
  waitpid(child, &status, 0);
  return saved;
}
}  // namespace

// KILLS=500 kills the process 500 times instead of 50.
TEST_F(SaveFile, AProcessKilledWhileItSavesLosesNothing) {
  // The fixed seed gives the same delays in each run.
  std::mt19937 moment(5);
  const char* kills = std::getenv("KILLS");
  int last = 0;
  for (int i = 0; i < (kills ? std::atoi(kills) : 50); ++i) {
    const int saved = SaveUntilKilled(Folder, [&](pid_t child) {
      usleep(moment() % 20'000);
      kill(child, SIGKILL);
    });
    const SaveData data = Storage.Load();
    const int loaded = std::atoi(data.SavedDataAsText->c_str());
    EXPECT_EQ(data.Recovery, SaveRecovery::None);
    // With nothing reported, the file is either still that of the round before or already the
    // child's first save.
    if (saved == 0)
      EXPECT_TRUE(loaded == last || loaded == 1) << loaded;
    else
      EXPECT_TRUE(loaded == saved || loaded == saved + 1) << loaded << " after " << saved;
    // Each child counts from 1 again, so the next round needs the number that this one left.
    last = loaded;
  }
  EXPECT_EQ(CorruptFiles(), 0);
}

TEST_F(SaveFile, AStopBeforeAnyChangeOfTheDiskLosesNothing) {
  static int changes;
  for (int stop = 0;; ++stop) {
    fs::remove_all(Folder);
    fs::create_directories(Folder);
    Storage.Save("oldest");
    Storage.Save("old");
    changes = stop;
    Files::BeforeChange = [] {
      // With stop at 2, two changes pass and the third throws, as does each one after it.
      if (changes-- <= 0) throw std::runtime_error("stopped");
    };
    bool finished = true;
    try {
      JsonFileStorage(Folder, "slot").Save("new");
    } catch (const std::runtime_error&) { finished = false; }
    // Load may change files itself, so the hook has to go first.
    Files::BeforeChange = nullptr;
    TakeWarnings();

    const SaveData data = Storage.Load();
    // The new text may be in place although Save threw, if the stop came after that step. The old
    // text is right only if Save did not finish.
    EXPECT_TRUE(data.SavedDataAsText == "new" || (!finished && data.SavedDataAsText == "old")) << "stop " << stop;
    EXPECT_EQ(data.Recovery, SaveRecovery::None);
    // The first stop count that lets Save finish ends the loop, so each earlier change has been
    // tried.
    if (finished) break;
  }
}

TEST_F(SaveFile, AWarmUpLeavesNothingBehindAndSurvivesAFullDisk) {
  static int changes;
  changes = 0;
  Files::BeforeChange = [] { ++changes; };
  JsonFileStorage::WarmUpOnMainThread(Folder);
  // An empty folder alone would prove little, so the count shows that the warm-up did change the
  // disk.
  EXPECT_GT(changes, 2);
  EXPECT_TRUE(fs::is_empty(Folder));

  Files::BeforeChange = [] { throw std::runtime_error("disk full"); };
  // The failure is logged and not thrown.
  JsonFileStorage::WarmUpOnMainThread(Folder);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("disk full")));
}
