// Commands that play the arena, and that control the local stand-in for the store (sign-in and scores).
#include "engine/core/enum_names.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/platform/services/local_game_services.hpp"
#include "game/arena/arena.hpp"
#include "game/arena/arena_board.hpp"
#include "game/arena/arena_record.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/services/facade.hpp"

namespace {
// Turns a missing arena into a readable error. The commands that need one call this first, before
// they change anything.
Arena& RequireArena() {
  if (!Facade::Arena) throw std::logic_error("there is no arena here");
  return *Facade::Arena;
}

// Also serves PlayWaves, as its result and in its error message. The cloud entry belongs to the
// current score, not to the best one that is printed before it.
std::string ArenaState() {
  const Arena& arena = RequireArena();
  const ArenaRecord& record = *Facade::ArenaRecord;
  return fmt::format("{} {}, left {}, alive {}, cleared {}, score {}, record {}, cloud {}",
                     arena.IsTrialWave() ? "trial" : "wave", arena.WaveNumber(), arena.WaveLeft(),
                     arena.WaveEnemies().size(), arena.WavesCleared(), arena.Score(), record.Best(),
                     EnumName(record.CloudFor(arena.Score())));
}

// Counts the waves of the whole run, not further ones: with 2 cleared, a call for 3 plays one
// more, and a call for 2 returns the state at once.
Task<std::string> PlayWaves(int waves, bool byHand) {
  constexpr double SecondsPerWave = 180;
  const Ref<Arena> arena = &RequireArena();
  // Must come before the loop, which can take many frames. Five waves add 900 seconds.
  RemoteCommands::ExtendDeadline(waves * SecondsPerWave);
  while (arena->WavesCleared() < waves) {
    // Tested on every pass, since a run that ends early would otherwise leave the loop waiting for
    // waves that no longer come.
    if (!arena->IsRunning()) throw std::logic_error("no run is going on: " + ArenaState());
    if (const auto& enemies = arena->WaveEnemies(); !enemies.empty()) {
      // The nearest enemy is chosen anew on each pass, because the group changes as enemies die
      // and others appear. When clearing, one enemy is killed per pass; when fighting, the next
      // choice waits until GoToAsync is done.
      const auto nearest = std::ranges::min(enemies, {}, [](auto one) { return Finding::DistanceFromHero(one->Tf()); });
      if (byHand)
        co_await RemoteCommands::Create().Hero.GoToAsync(&nearest->Tf(), RemoteHero::WithinSwordsReach, true);
      else
        nearest->Kill();
    }
    // Also reached when no enemy is there, so between waves the loop lets the game run on.
    co_await Wait::NextFrame(arena);
  }
  co_return ArenaState();
}
Task<std::string> FightWaves(int waves) { return PlayWaves(waves, true); }
Task<std::string> ClearWaves(int waves) { return PlayWaves(waves, false); }

void SetFirstWave(std::string address, int count, std::optional<int> cap) {
  // Refers to the arena's own settings, so the assignment below changes them in place. Throws
  // std::out_of_range if the arena has no waves.
  ArenaWaveSettings& wave = RequireArena().InitialWaves.at(0);
  // Replaces the entire wave, so fields that aren't named here return to their defaults, and
  // "none" leaves the prefabs at theirs. A count of 10 with a cap of 3 gives a TotalCount of 10
  // and a RandomCount of 3; without a cap both are 10.
  wave = {
      .Type = ArenaWaveSettings::WaveType::TotalCount, .RandomCount = float(cap.value_or(count)), .TotalCount = count};
  if (address != "none") wave.EnemyPrefabs = {{.Prefab = AssetRef<Template>(address)}};
}

// The cast yields null both for another kind of client and for a missing one, so either ends in
// the same error.
template <class Local, class Client> Local& LocalClient(const std::unique_ptr<Client>& client) {
  auto* local = dynamic_cast<Local*>(client.get());
  if (!local) throw std::logic_error("the store isn't the one on this machine");
  return *local;
}

void SetSignInAnswer(std::string answer) { LocalClient<LocalSignIn>(Facade::Host->SignIn).SetAnswer(answer); }

void SetSending(bool takes, float seconds) {
  LocalClient<LocalScores>(Facade::Host->Scores).SetReporting(takes, seconds);
}

Task<std::string> BoardScore(std::optional<int> score) {
  const std::string board(ArenaBoard::Id());
  if (score) co_await LocalClient<LocalScores>(Facade::Host->Scores).Report(board, *score);
  co_return std::to_string((co_await Facade::Host->Scores->LoadOwn(board)).value_or(0));
}
}  // namespace

DEBUG_COMMAND(&ArenaState, {.Prefix = "arena", .Name = "state", .Description = "Print wave, score, record and cloud"});
DEBUG_COMMAND(&FightWaves, {.Prefix = "arena",
                            .Name = "fight",
                            .Description = "Fight until so many <waves> of the run are cleared",
                            .Options = {{"waves"}}});
DEBUG_COMMAND(&ClearWaves, {.Prefix = "arena",
                            .Name = "clear",
                            .Description = "Kill each enemy as it comes, until so many <waves> are cleared",
                            .Options = {{"waves"}}});
DEBUG_COMMAND(&SetFirstWave, {.Prefix = "arena",
                              .Name = "first-wave",
                              .Description = "Before the run: wave 1 is a <count> of one <address>, <cap> at a time",
                              .Options = {{"address"}, {"count", "1"}, {"cap", ""}}});
DEBUG_COMMAND(&SetSignInAnswer, {.Prefix = "store",
                                 .Name = "sign-in",
                                 .Description = "Set the store's <answer> to a sign-in: yes, no or never",
                                 .Options = {{"answer"}}});
DEBUG_COMMAND(&SetSending, {.Prefix = "store",
                            .Name = "takes-scores",
                            .Description = "Set whether the store <takes> a score, and after how many <seconds>",
                            .Options = {{"takes"}, {"seconds", "0"}}});
DEBUG_COMMAND(&BoardScore, {.Prefix = "store",
                            .Name = "score",
                            .Description = "Print the player's score on the arena's board, or raise it to a <score>",
                            .Options = {{"score", ""}}});
