// The start of the game, and a long walk through a world that streams.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <fstream>

#include "benches/game/frame_times.hpp"
#include "benches/game/whole_game.hpp"
#include "benches/limits.hpp"
#include "engine/assets/assets.hpp"
#include "engine/core/log.hpp"
#include "engine/core/workers.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/scene/scene.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/app/menu/menu.hpp"
#include "game/app/startup/project_context.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
// Splits the way to the menu into four steps and measures the CPU time of this thread for each.
// Counters and the whole are written over in every iteration, so what is reported and held against
// the limit is the last of the three starts.
void BootToMenu(benchmark::State& state) {
  double whole = 0;
  for (auto _ : state) {
    const double start = OwnMilliseconds();
    double last = start;
    // Each call closes the step that began at the previous call, so a note must directly follow
    // its step. The clock is read again for the new start, which keeps the writing of the counter
    // out of the next step.
    auto note = [&](const char* step) {
      state.counters[step] = OwnMilliseconds() - last;
      last = OwnMilliseconds();
    };
    WholeGame game("content", ProjectContext::Start::ByBoot);
    note("1 content ms");
    Assets::LoadScene("Boot", SceneMode::Alone);
    WholeGame::StepUntil([] { return bool(Scenes::Find("Logo")); });
    note("2 services ms");
    WholeGame::StepUntil(&Menu::IsOpen);
    note("3 logo ms");
    WholeGame::StepUntil(&Menu::IsHeroReady);
    note("4 menu ms");
    // The last note has just set last, so the whole ends where the menu is ready and leaves out
    // the taking down of the game.
    whole = last - start;
  }
  Limits limits;
  limits.Add("whole ms", whole, 600);
  limits.Report(state);
}
BENCHMARK(BootToMenu)->Unit(benchmark::kMillisecond)->Iterations(3);

// Two rows of five areas, each with ground for navigation, scenery and spawners. The hero runs through all in a
// circle.
constexpr int Columns = 5, Areas = 2 * Columns;
constexpr float Side = 64, Speed = 6;
// The first row runs up in x and the second runs back, so that neighbours in number also touch,
// the last and the first included. Area 4 lies at x 64 * 4 - 30 = 226 and z -33, area 5 at the
// same x and z 31, and area 9 is back at x -30.
Vec3 MiddleOf(int area) {
  return {Side * float(area < Columns ? area : Areas - 1 - area) - 30, 4, (area < Columns ? 0 : Side) - 33};
}

// Copies the real content and adds a scene for each area, plus one with the triggers that name
// them. The content must already have a world folder, because ofstream creates no directories.
void WriteWorld(const std::filesystem::path& content) {
  constexpr const char* Scenery[] = {"Olive", "Cypress", "Rock", "Column", "Bush", "Amphora"};
  copy(std::filesystem::path("content"), content, std::filesystem::copy_options::recursive);
  std::string triggers;
  for (int area = 0; area < Areas; ++area) {
    const Vec3 at = MiddleOf(area);
    std::string roots = fmt::format(R"({{"position": [{0}, 3.5, {1}], "components": [
      {{"$type": "BoxCollider", "size": [{2}, 1, {2}]}}, {{"$type": "NavSurface"}}]}})",
                                    at.X, at.Z, Side);
    // Twelve by twelve things, 5 apart, reach 27.5 to each side of the middle and so stay inside
    // the area. As 7 leaves 1 when divided by 6, the names simply take turns: thing 13 gives 91 %
    // 6 = 1, a cypress.
    for (int i = 0; i < 144; ++i) {
      const float x = at.X + float(i % 12) * 5 - 27.5f, z = at.Z + float(i / 12) * 5 - 27.5f;
      roots += fmt::format(R"(, {{"template": "Scenery-{}", "position": [{}, 4, {}]}})", Scenery[i * 7 % 6], x, z);
    }
    for (float x : {-20.f, 20.f})
      roots += fmt::format(R"(, {{"position": [{}, 4, {}], "components": [
        {{"$type": "AsyncObjectSpawner", "template": "Enemy-Boar", "guid": "{}"}}]}})",
                           at.X + x, at.Z + (area < Columns ? -25 : 25), Guid::New().ToString());
    std::ofstream(content / fmt::format("world/area-{}.json", area))
        << fmt::format(R"({{"$type": "Scene", "$name": "Area-{}", "roots": [{}]}})", area, roots);
    // A trigger is 100 wide around an area of 64, so neighbours overlap by 36. Walking from area 0
    // at x -30, the hero enters the trigger of area 1 at 34 - 50 = -16 and leaves that of area 0
    // only at 20.
    triggers += fmt::format(R"({}{{"layer": "Ignore Raycast", "position": [{}, 0, {}], "components": [
      {{"$type": "BoxCollider", "size": [100, 80, 100], "isTrigger": true}},
      {{"$type": "WorldStreamingTrigger", "mainScene": "Area-{}"}}]}})",
                            area ? ", " : "", at.X, at.Z, area);
  }
  std::ofstream(content / "world/triggers.json")
      << fmt::format(R"({{"$type": "Scene", "$name": "_Triggers_Start", "roots": [{}]}})", triggers);
}

void StreamingForAnHour(benchmark::State& state) {
  // 64 / 6 * 60 makes 640 frames for an area and 6,400 for a round. An hour has 216,000 frames,
  // which gives 33 full rounds; the added one takes the walk just past the hour.
  constexpr int FramesPerArea = int(Side / Speed * 60), Rounds = 60 * 3600 / (Areas * FramesPerArea) + 1;
  TempFolder folder;
  WriteWorld(folder / "content");
  for (auto _ : state) {
    WholeGame game(folder / "content", ProjectContext::Start::AtOnce);
    Assets::LoadScene(Gameplay::SceneAddress, SceneMode::Alone);
    WholeGame::StepUntil([] { return Gameplay::GameplayStartedThisSession; });
    FrameLoop::SetRepeatable(false);  // loads are spread over frames, as in a window

    double longest = 0, sum = 0;
    int loads = 0, above8 = 0;
    // Counting begins only after gameplay has started, so scenes loaded on the way there are left
    // out.
    Scenes::Loaded.Add(Facade::Gameplay.Get(), [&](Scene&, bool) { ++loads; });
    for (int round = 0; round < Rounds; ++round) {
      for (int frame = 0; frame < Areas * FramesPerArea; ++frame) {
        const int area = frame / FramesPerArea;
        const float along = float(frame % FramesPerArea) / FramesPerArea;
        // Frame 700 lies in area 1 with 60 / 640 of the way done. The remainder by Areas leads
        // from area 9 back to area 0, so the next round begins without a jump.
        Facade::Player->Tf().SetPosition(Lerp(MiddleOf(area), MiddleOf((area + 1) % Areas), along));
        const double before = OwnMilliseconds();
        FrameLoop::Step();
        Workers::Finish();  // waiting takes no CPU time of this thread, but delivering the results does
        const double spent = OwnMilliseconds() - before;
        // Has to come before longest is raised, since it compares with the old value. Frames are
        // numbered through all rounds: frame 10 of the second round is 6,410.
        if (spent > longest) state.counters["longest is frame"] = round * Areas * FramesPerArea + frame;
        longest = std::max(longest, spent);
        sum += spent;
        above8 += spent > 8;
      }
      // By now the hero has been through each area once, so a much higher figure at the end means
      // that memory grows with the rounds.
      if (round == 0) state.counters["MB after round 1"] = MegabytesInUse();
    }
    state.counters["MB at the end"] = MegabytesInUse();
    state.counters["loads"] = loads;
    state.counters["mean frame ms"] = sum / (Rounds * Areas * FramesPerArea);
    state.counters["longest frame ms"] = longest;
    state.counters["frames above 8 ms"] = above8;
  }
}
BENCHMARK(StreamingForAnHour)->Unit(benchmark::kSecond)->Iterations(1);
}  // namespace
