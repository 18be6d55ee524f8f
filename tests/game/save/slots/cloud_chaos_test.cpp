// Two devices play the same hero over a line that loses, delays and lies. CLOUD_RUNS=1000 plays more than the usual
// few.
#include "engine/core/random.hpp"
#include "tests/game/save/slots/two_devices.hpp"

using namespace TwoDevices;

namespace {
TimeSpan PlayTime(const CharacterStorage& hero) { return hero.CloudServices.TotalPlayedTime; }

class Chaos : public World {
 public:
  explicit Chaos(int seed) : _random(seed) {
    const double trouble = std::pow(_random.Real(), 2);  // on a bad line too little gets through to collide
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

  // On a good line and after some launches, the furthest progress that was ever saved is everywhere.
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
    bool IsInPlay = false;  // the opening is over, so that the tree is his alone
    Deeds Had = {};
    TimeSpan Played = {};
  };

  bool Chance(double share) { return _random.Real() < share; }
  Fate RandomFate(double trouble) {
    auto delay = [&] {
      return Chance(0.25 * trouble) ? 15 + 90 * _random.Real() : Chance(0.7) ? 0 : 3 * _random.Real();
    };
    return {delay(), delay(), Chance(0.15 * trouble), Chance(0.15 * trouble), Chance(0.1 * trouble)};
  }

  void Act(Player& player) {
    Device& device = player.Uses;
    if (Chance(0.02)) device.SetOnline(Chance(0.7));
    if (!device.Slots) {
      if (!Chance(0.1)) return;
      device.Start();
      player.Opening = Chance(0.75) ? device.Cloud().ResolveGameOpen() : Task<bool>();  // or he picks the hero later
      player.IsInPlay = false;
      Note(player);
      return;
    }
    if (player.Opening.State() == TaskState::Running) return;
    player.IsInPlay = bool(player.Opening);
    device.Cloud().SetInPlay(player.IsInPlay);

    if (Chance(0.3)) {
      const int hours = Chance(0.1) ? _random.Int(1, 6) : 0;  // so that the lead changes hands often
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

  // Deeds leave a tree only before play, for a copy that is further on, and are then in a snapshot.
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

  // The cloud never goes back.
  void CheckCloud() {
    auto file = Files::Read(Folder / "cloud" / HeroSlot);
    if (file == _cloudFile) return;
    _cloudFile = std::move(file);
    const TimeSpan time = PlayTime(*HeroOf(CloudText()));
    EXPECT_GE(time.Ticks(), std::exchange(_cloudTime, time).Ticks());
  }

  RandomStream _random;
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
