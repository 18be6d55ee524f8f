// A very heavy fight: thirty enemies of different kinds, each under a status, against a hero whose equipment has powers
// and who has summoned skeletons.
#include <cstdlib>
#include <map>

#include "benches/game/field.hpp"
#include "benches/game/played_game.hpp"
#include "benches/limits.hpp"
#include "engine/core/stack_trace.hpp"
#include "engine/input/input.hpp"
#include "game/combat/health/stamina.hpp"
#include "tests/allocations.hpp"

namespace {
constexpr std::string_view Ordinary[]{"Enemy-Hound", "Enemy-Boar",   "Enemy-Zombie",
                                      "Enemy-Satyr", "Enemy-Archer", "Enemy-SatyrArcher"};
// The length of this list is also the number of enemies in the measured fight, so a new name makes
// the fight larger while the ordinary one stays at 30.
constexpr std::string_view Mixed[]{
    "Enemy-Hound",         "Enemy-Boar",           "Enemy-Zombie",     "Enemy-Satyr",
    "Enemy-Archer",        "Enemy-Spider",         "Enemy-DemonDog",   "Enemy-Bat",
    "Enemy-Cobra",         "Enemy-HarpyCaster",    "Enemy-Wasp",       "Enemy-Scorpion",
    "Enemy-Turtle",        "Enemy-Mushroom",       "Enemy-HalfSlider", "Enemy-Skeleton",
    "Enemy-SkeletonMage",  "Enemy-SkeletonArcher", "Enemy-Soldier",    "Enemy-SoldierArcher",
    "Enemy-Fishman",       "Enemy-FishmanArcher",  "Enemy-Wraith",     "Enemy-Weeper",
    "Enemy-MarbleStatue",  "Enemy-Limos",          "Enemy-Minotaur",   "Enemy-SatyrBrute",
    "Enemy-SatyrChampion", "Enemy-Mantis"};

// Every four seconds the hero walks forward, strikes light and heavy blows, blocks and rolls.
void Strike(InputDevice& pad, int frame) {
  // Forward in frames 0 to 29, at rest until 194, then backward until the round ends at 240.
  Input::Queue(pad, PadControl::LeftStick, frame < 30 ? Vec2{0, 1} : frame >= 195 ? Vec2{0, -1} : Vec2{});
  // True in frames 30, 60 and 90 and false in those between, so each press is released again
  // before the next one.
  Input::Queue(pad, PadControl::ButtonEast, frame >= 30 && frame < 120 && frame % 30 == 0);
  Input::Queue(pad, PadControl::RightShoulder, frame == 125);
  Input::Queue(pad, PadControl::LeftShoulder, frame >= 160 && frame < 190);
  // One frame after the stick was pulled back, so the roll already has a direction.
  Input::Queue(pad, PadControl::ButtonNorth, frame == 196);
}

// With WHERE=1 in the environment it prints where most allocations came from.
class AllocationSites {
 public:
  // The hook is a plain function pointer, which is why Note and the stacks it fills are static.
  AllocationSites() { OnOwnAllocation = std::getenv("WHERE") ? &Note : nullptr; }
  ~AllocationSites() {
    // The hook has to go first: the containers below allocate, and would otherwise add to the
    // stacks that are being counted.
    OnOwnAllocation = nullptr;
    std::map<std::string, int> counts;
    for (const StackTrace& stack : std::exchange(_stacks, {})) ++counts[stack.ToString()];
    // The count comes first in the pair, so that sorting with greater puts the most frequent site
    // on top. Equal stacks were merged by their text.
    std::vector<std::pair<int, std::string>> sites;
    for (auto& [stack, count] : counts) sites.emplace_back(count, stack);
    std::ranges::sort(sites, std::greater());
    sites.resize(std::min(sites.size(), size_t(40)));
    for (auto& [count, stack] : sites) fmt::print(stderr, "{} times:\n{}\n", count, stack);
  }

 private:
  static void Note() {
    // The cap bounds the memory and the time for the summary. Later allocations go unrecorded, so
    // the printed counts may fall short of the real ones.
    if (_stacks.size() < 20'000) _stacks.push_back(StackTrace::Here(3));
  }
  static inline std::vector<StackTrace> _stacks;
};

// Do steps the game until a line has finished before it begins the next. The lines can therefore
// build on one another: the skill is learned before it takes a slot, and the waits pass before the
// buttons are let go.
void DressTheHero() {
  RemoteCommands::Create();
  Do({"hero.level 30",
      "hero.equip-plain Item-HarmodiusSword",
      "hero.equip-plain Item-AristogeitonDagger LeftArm",
      "hero.equip-plain Item-ScorpionHelmet",
      "hero.equip-plain Item-ScorpionCuirass",
      "hero.equip-plain Item-ScorpionGreaves",
      "hero.equip-plain Item-ScorpionGauntlets",
      "hero.equip-plain Item-RingAthens Ring1",
      "hero.equip-plain Item-RingPhalanx Ring2",
      "save Progress.Player.Stats.Intelligence.Points 60",
      "mastery.learn Spirit-Base",
      "mastery.learn SummonMeleeSkeleton 4",
      "mastery.learn CorpselessSkeletons",
      "mastery.learn AddSkeleton-1",
      "mastery.learn AddSkeleton-2",
      "skill.slot 1 SummonMeleeSkeleton",
      "hero.god off",
      "wait 0.5",
      "hero.mana 200",
      "hold rightTrigger",
      "hold buttonNorth 0.1",
      "wait 2",
      "release"});
}

// The yardstick for the median limit, taken on the same machine in the same run. Its field is gone
// when the function returns, so the two fights never exist side by side.
double MedianOfAnOrdinaryFight() {
  Field field;
  Field::Surround(Ordinary, 30);
  Field::Run(2);
  FrameTimes frames;
  while (frames.Count() < 1200) frames.Step();
  return frames.Share(0.5);
}

void WorstFight(benchmark::State& state) {
  const double ordinary = MedianOfAnOrdinaryFight();
  Field field;
  DressTheHero();
  Player& hero = *Facade::Player;
  // This must come before the enemies are spawned: whatever AI is found here counts as an ally and
  // is made immortal.
  for (const auto ally : Scenes::FindAll<AI>()) ally->Health()->SetImmortal(true);
  state.counters["allies"] = double(Scenes::FindAll<AI>().size());
  const auto enemies = Field::Surround(Mixed, int(std::size(Mixed)));
  // Deals out seven statuses in turn: enemies 0, 7, 14, 21 and 28 get the first. AllDots has to
  // hold at least seven entries.
  for (size_t i = 0; i < enemies.size(); ++i) enemies[i]->AllDots()[i % 7]->TryStart(100, 1, 1000);
  InputDevice& pad = Input::Connect({.Kind = DeviceKind::Gamepad, .Name = "bench"});

  FrameTimes frames;
  std::vector<long> allocations;
  int frame = 0;
  auto step = [&] {
    // Without this reset the hero would drift away from the crowd and run out of stamina from one
    // round to the next.
    if (frame == 0) {
      hero.Mover().Warp({});
      hero.Stamina().Restore();
    }
    Strike(pad, frame);
    frame = (frame + 1) % 240;
    // Read after the input is queued and again before the list grows, so the difference belongs to
    // the frame alone.
    const long before = OwnAllocations();
    frames.Step();
    allocations.push_back(OwnAllocations() - before);
  };
  // Two full rounds of 240 frames to warm up. They bring frame back to 0, so the measurement
  // starts with a fresh round.
  for (int i = 0; i < 480; ++i) step();
  frames = {};
  allocations.clear();
  // Room for the whole run is taken now, so that the list does not allocate while the sites are
  // being recorded.
  allocations.reserve(state.max_iterations);
  {
    // Lives just as long as the measured loop, so neither the warm-up nor the evaluation below
    // shows up among the sites.
    AllocationSites sites;
    for (auto _ : state) step();
  }

  // Sorted so that the entry a third of the way up can be read as a limit: it is 0 if more than a
  // third of the frames allocated nothing.
  std::ranges::sort(allocations);
  Limits limits;
  // Relative to the ordinary fight: if that has a median of 0.4 ms, this one may take 1 ms. The
  // limit for p99 is absolute.
  limits.Add("median ms", frames.Share(0.5), 2.5 * ordinary);
  limits.Add("p99 ms", frames.Share(0.99), 2);
  // Blows, numbers that fly up and new moves allocate; a third of the frames have none of them.
  limits.Add("allocations in a quiet frame", double(allocations[allocations.size() / 3]), 0);
  limits.Report(state);
  state.counters["quiet_frames"] = double(std::ranges::count(allocations, 0)) / double(allocations.size());
}
}  // namespace
BENCHMARK(WorstFight)->Iterations(2400)->Unit(benchmark::kMillisecond);
