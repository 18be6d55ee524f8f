// Some devices play the same hero over a network that loses and delays calls, and lies. CLOUD_RUNS=1000 plays a
// thousand runs instead of a few.
#include <numeric>

#include "engine/core/guid_seed.hpp"
#include "engine/core/random.hpp"
#include "engine/core/task_groups.hpp"
#include "game/save/slots/save_account.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "game/save/slots/transfer/cloud_storage_migrator.hpp"
#include "tests/game/save/slots/two_devices.hpp"

using namespace TwoDevices;

namespace {
TimeSpan PlayTime(const CharacterStorage& hero) { return hero.CloudServices.TotalPlayedTime; }

class Dice {
 public:
  explicit Dice(int seed) : _random(seed) {}

 protected:
  bool Chance(double share) { return _random.Real() < share; }
  Fate RandomFate(double trouble) {
    auto delay = [&] {
      return Chance(0.25 * trouble) ? 15 + 90 * _random.Real() : Chance(0.7) ? 0 : 3 * _random.Real();
    };
    return {delay(), delay(), Chance(0.15 * trouble), Chance(0.15 * trouble), Chance(0.1 * trouble)};
  }
  RandomStream _random;
};

class Chaos : public World, Dice {
 public:
  explicit Chaos(int seed) : Dice(seed) {
    const double trouble = std::pow(_random.Real(), 2);  // mostly low: on a bad line too little gets through to collide
    for (Player& player : _players) player.Uses.Connection = [this, trouble](Call) { return RandomFate(trouble); };
    if (Chance(0.7)) PutInCloud(SaveText("beginning", 0));
  }

  void PlayFor(int frames) {
    for (int frame = 0; frame < frames && !testing::Test::HasFailure(); ++frame) {
      for (Player& player : _players) Act(player);
      FrameLoop::Step(0.5 + 2 * _random.Real());
      for (Player& player : _players) CheckTree(player);
      CheckCloud();
    }
  }

  // With a good line and after some launches, all devices and the cloud have the furthest progress that was ever saved.
  void ExpectAgreement() {
    TimeSpan furthest = _cloudTime;
    for (Player& player : _players) {
      player.Uses.Connection = {};
      player.Uses.SetOnline(true);
      player.Uses.Start();
      furthest = std::max(furthest, PlayTime(player.Uses.Hero()));
    }
    for (int round = 0; round < 3; ++round) {
      FrameLoop::Step(200);
      for (Player& player : _players) player.Uses.Launch();
    }
    for (Player& player : _players) player.Uses.Launch();
    EXPECT_GE(PlayTime(*HeroOf(CloudText())), furthest);
    for (Player& player : _players) {
      EXPECT_GE(PlayTime(player.Uses.Hero()), furthest);
      EXPECT_EQ(DeedsOf(player.Uses.Hero()), CloudDeeds());
    }
  }

 private:
  struct Player {
    Device& Uses;
    Task<bool> Opening = {};
    bool IsInPlay = false;  // the opening is over, and from now on only the player changes the tree
    Deeds Had = {};
    TimeSpan Played = {};
  };

  void Act(Player& player) {
    Device& device = player.Uses;
    if (Chance(0.02)) device.SetOnline(Chance(0.7));
    if (!device.Slots) {
      if (!Chance(0.1)) return;
      device.Start();
      // An empty task: the cloud isn't asked at the start, as for a hero who isn't the selected one.
      player.Opening = Chance(0.75) ? device.Cloud().ResolveGameOpen() : Task<bool>();
      player.IsInPlay = false;
      Note(player);
      return;
    }
    if (player.Opening.State() == TaskState::Running) return;
    player.IsInPlay = bool(player.Opening);
    device.Cloud().SetInPlay(player.IsInPlay);

    if (Chance(0.3)) {
      const int hours = Chance(0.1) ? _random.Int(1, 6) : 0;  // so that each device often has the most play time
      device.Play(fmt::format("deed {}", ++_deeds), hours);
      Note(player);
    }
    if (Chance(0.08)) device.Cloud().TriggerSave().Detach();
    if (Chance(0.02)) device.Cloud().TriggerSaveWithoutGap().Detach();
    if (Chance(0.08)) device.Cloud().ForceSave().Detach();
    if (Chance(0.02)) device.Cloud().SaveNow().Detach();
    if (Chance(0.02)) {
      if (Chance(0.7))
        device.Quit();
      else
        device.Kill();
    }
  }

  void Note(Player& player) {
    player.Had = DeedsOf(player.Uses.Hero());
    player.Played = PlayTime(player.Uses.Hero());
  }

  // Deeds may only disappear from a hero's save before play begins, when a copy with more progress replaces it. Then a
  // snapshot has them.
  void CheckTree(Player& player) {
    if (!player.Uses.Slots) return;
    const CharacterStorage& hero = player.Uses.Hero();
    EXPECT_GE(PlayTime(hero), player.Played);
    if (!std::ranges::includes(DeedsOf(hero), player.Had)) {
      EXPECT_FALSE(player.IsInPlay);
      const auto snapshots = player.Uses.Snapshots("pre-cloud");
      ASSERT_FALSE(snapshots.empty());
      EXPECT_TRUE(std::ranges::includes(DeedsOf(*HeroOf(snapshots.back())), player.Had));
    }
    Note(player);
  }

  // The copy in the cloud is never replaced by one with less play time.
  void CheckCloud() {
    auto file = Files::Read(Folder / "cloud" / HeroSlot);
    if (file == _cloudFile) return;
    _cloudFile = std::move(file);
    const TimeSpan time = PlayTime(*HeroOf(CloudText()));
    EXPECT_GE(time.Ticks(), std::exchange(_cloudTime, time).Ticks());
  }

  Player _players[2]{{Phone}, {Tablet}};
  int _deeds = 0;
  std::optional<std::string> _cloudFile;
  TimeSpan _cloudTime;
};
}  // namespace

TEST(CloudChaos, NoProgressIsSilentlyDropped) {
  const char* wanted = std::getenv("CLOUD_RUNS");
  std::map<std::string, int> seen;
  for (int seed = 1; seed <= (wanted ? std::atoi(wanted) : 15) && !HasFailure(); ++seed) {
    SCOPED_TRACE(fmt::format("seed {}", seed));
    Chaos chaos(seed);
    chaos.PlayFor(400);
    chaos.ExpectAgreement();
    for (auto& report : chaos.Reports) ++seen[report.substr(0, report.find(' '))];
    TakeErrors();
    TakeWarnings();
    TakeInfos();
  }
  for (const char* result : {"cloud_taken", "uploaded", "upload_failed", "no_answer"})
    EXPECT_GT(seen[result], 0) << "the runs are too calm for " << result;
  if (wanted)
    for (auto& [result, count] : seen) fmt::print("{}: {}\n", result, count);
}

namespace {
// A player with a device, who does more than playing: he takes his progress to another device by a code, deletes the
// hero, and lets another account use the device.
struct Owner : Entity {
  Owner(Device& uses, Shelf& codes) : Uses(uses), Codes(codes) {}
  ~Owner() { Stop(); }

  Device& Uses;
  Shelf& Codes;
  Task<> Does;
  bool IsInPlay = false;
  int Imports = 0;
  double SilentUntil = 0;  // before this time, the cloud doesn't answer this player

  SaveSlots& Slots() const { return *Uses.Slots; }
  std::vector<Ref<ICloudAutoSaver>> Clouds() const { return Slots().StorageFacade->CloudAutoSavers; }

  void Start() {
    Uses.Start();
    _migrator = std::make_unique<CloudStorageMigrator>(Slots().Serializer, Codes);
    IsInPlay = false;
    Does = Open();
  }
  void Stop() {  // as if the game were killed
    _migrator.reset();
    Uses.Kill();
  }
  void BackToMenu() {
    IsInPlay = false;
    for (auto saver : Clouds()) saver->SetInPlay(false);
    for (auto saver : Clouds())
      if (saver->IsBehind()) saver->TakeNews().Detach();
  }

  Task<> Play() {
    const Ref<StorageFacade> slots = Slots().StorageFacade;
    const Task<> looks = WhenAll({WithoutResult(slots->SharedStorage.CloudAutoSaver->TakeNews()),
                                  WithoutResult(slots->CharacterStorage[0].CloudAutoSaver->TakeNews())});
    co_await AnsweredWithin(looks, 5, Clock::Unscaled);
    Uses.Cloud().SetInPlay(true);
    IsInPlay = true;
  }
  Task<> Export() { co_await _migrator->ExportFromStorage(Slots().Storage, Slots().StorageFacade); }
  Task<> Import(Guid code) {
    co_await _migrator->ImportIntoStorage(Slots().Storage, Slots().StorageFacade, code);
    ++Imports;
  }

 private:
  Task<> Open() {
    const Ref<StorageFacade> slots = Slots().StorageFacade;
    const Ref<ICloudAuth> auth = Uses.Auth.get();
    for (auto saver : slots->LocalAutoSavers) co_await saver->ResolveGameOpenAsync();
    if (!co_await auth->ManualLogIn()) co_return;
    co_await UseSavesOf({Uses.Account}, SaveAccount(Uses.Folder.Path), slots, Slots().Storage);
    co_await slots->SharedStorage.CloudAutoSaver->ResolveGameOpen();
    co_await slots->CharacterStorage[0].CloudAutoSaver->ResolveGameOpen();
  }

  std::unique_ptr<CloudStorageMigrator> _migrator;
};

class Lives : public World, Dice {
 public:
  Lives(int seed, bool hasThird) : Dice(seed) {
    SeedNewGuids(uint64_t(seed), 1);  // the codes of exports are new GUIDs, and the player chooses among them
    for (Device* device : {&Phone, &Tablet, &_third})
      if (device != &_third || hasThird) _owners.push_back(std::make_unique<Owner>(*device, Codes));
    const double trouble = std::pow(_random.Real(), 2);
    for (auto& owner : _owners)
      owner->Uses.Connection = [this, &owner = *owner, trouble](Call) {
        return owner.SilentUntil > Time::Now(Clock::Unscaled) ? Fate{.IsLost = true} : RandomFate(trouble);
      };
  }

  Shelf Codes;
  int Deletions = 0;
  int Imports() const {
    return std::accumulate(_owners.begin(), _owners.end(), 0,
                           [](int all, auto& owner) { return all + owner->Imports; });
  }

  void PlayFor(int frames) {
    for (int frame = 0; frame < frames && !testing::Test::HasFailure(); ++frame) {
      for (auto& owner : _owners) Act(*owner);
      FrameLoop::Step(0.5 + 2 * _random.Real());
      if (frame % 10 == 0) ExpectAllToBeSomewhere();
    }
  }

 private:
  void Act(Owner& owner) {
    Device& device = owner.Uses;
    if (Chance(0.01)) owner.SilentUntil = Time::Now(Clock::Unscaled) + 200 * _random.Real();
    if (!device.Slots) {
      if (Chance(0.02)) device.Account = device.Account == FirstAccount ? "Guest" : FirstAccount;
      if (Chance(0.2)) owner.Start();
    } else if (Chance(0.01)) {
      owner.Stop();
    } else if (owner.Does.State() == TaskState::Running) {
      return;
    } else if (owner.IsInPlay) {
      PlayOn(owner);
    } else {
      ChooseInMenu(owner);
    }
  }

  void ChooseInMenu(Owner& owner) {
    if (Chance(0.3)) {
      owner.Does = owner.Play();
    } else if (Chance(0.05)) {
      owner.Does = owner.Export();
    } else if (Chance(0.05) && !Codes.Kept.empty()) {
      const auto code = std::next(Codes.Kept.begin(), _random.Int(int(Codes.Kept.size())));
      owner.Does = owner.Import(*Guid::Parse(code->first));
    } else if (Chance(0.03)) {
      _deleted.merge(DeedsOf(owner.Uses.Hero()));
      owner.Does = DeleteCharacter(owner.Slots().StorageFacade, &owner.Uses.Hero());
      ++Deletions;
    } else if (Chance(0.1)) {
      Save(owner);
      owner.Stop();
    }
  }

  void PlayOn(Owner& owner) {
    if (Chance(0.3)) owner.Uses.Play(fmt::format("deed {}", ++_deeds), Chance(0.3) ? _random.Int(1, 4) : 0);
    if (Chance(0.3)) Save(owner);
    if (Chance(0.1)) owner.Clouds()[0]->TriggerSave().Detach();
    if (Chance(0.1)) owner.Uses.Cloud().TriggerSave().Detach();
    if (Chance(0.05)) owner.Uses.Cloud().ForceSave().Detach();
    if (Chance(0.05)) owner.BackToMenu();
  }

  void Save(Owner& owner) {
    if (owner.Uses.Local().SaveImmediate()) _done.merge(DeedsOf(owner.Uses.Hero()));
  }

  // All deeds that were saved, and not deleted, are on some disk or in the cloud, or were put aside in a snapshot. A
  // backup doesn't count, since the next save replaces it.
  void ExpectAllToBeSomewhere() {
    Workers::Finish();  // otherwise workers might rename files meanwhile
    Deeds found;
    for (const Files::Path& folder : {Phone.Folder.Path, Tablet.Folder.Path, _third.Folder.Path, Folder / "cloud"})
      for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string name = entry.path().filename().string();
        const bool isAside = name.contains(".pre-") || name.contains(".cloud-discarded");
        if (!entry.is_regular_file() || !name.starts_with(HeroSlot) || name.contains("_backup")) continue;
        if (entry.path().string().contains("cloud-cache") || (isAside && !_read.insert(entry.path()).second)) continue;
        std::string text = *Files::Read(entry.path());
        std::erase(text, '\0');  // files in the cloud are UTF-16
        for (size_t at = 0; (at = text.find("\"deed ", at)) != std::string::npos;) {
          const size_t end = text.find('"', ++at);
          (isAside ? _aside : found).insert(text.substr(at, end - at));
        }
      }
    for (auto& deed : _done)
      EXPECT_TRUE(found.contains(deed) || _aside.contains(deed) || _deleted.contains(deed)) << deed;
  }

  Device _third{"third", Folder / "cloud"};
  std::vector<std::unique_ptr<Owner>> _owners;
  int _deeds = 0;
  Deeds _done, _deleted, _aside;
  std::set<Files::Path> _read;
};
}  // namespace

TEST(CloudChaos, WhatIsLostOfAnyPlayLiesAside) {
  const char* wanted = std::getenv("CLOUD_RUNS");
  size_t exports = 0;
  int imports = 0, deletions = 0;
  for (int seed = 1; seed <= (wanted ? std::atoi(wanted) : 3) && !HasFailure(); ++seed)
    for (bool hasThird : {false, true}) {
      SCOPED_TRACE(fmt::format("seed {}, {} devices", seed, hasThird ? 3 : 2));
      Lives lives(seed, hasThird);
      lives.PlayFor(1000);
      exports += lives.Codes.Kept.size();
      imports += lives.Imports();
      deletions += lives.Deletions;
      TakeErrors();
      TakeWarnings();
      TakeInfos();
    }
  EXPECT_TRUE(exports && imports && deletions) << exports << " " << imports << " " << deletions;
}
