#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/scene/scene.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/layout/layout_pass.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_image.hpp"

namespace {
struct Hud {
  Ptr<Scene> Place = Scenes::Create("Bench", true);
  UiDriver Driver;
  Hud() {
    Localisation::Load("content/strings");
    (void)Assets::Open("content");
    Assets::Spawn("Hud-Sample").Detach();
    UiDriver::Pass(3);
  }
  ~Hud() { Scenes::Unload(*Place); }
};

void FrameWithAHud(benchmark::State& state) {
  Hud hud;
  const uint64_t before = LayoutPass::Layouts + LayoutPass::Meshes;
  for (auto _ : state) FrameLoop::Step();
  for (auto* canvas : UiCanvas::Shown()) {
    auto view = canvas->View();
    state.counters["batches"] = double(view.Batches.size());
    state.counters["vertices"] = double(view.Vertices.size());
  }
  state.counters["layouts and meshes"] = double(LayoutPass::Layouts + LayoutPass::Meshes - before);
}
BENCHMARK(FrameWithAHud);

void FrameWithAHudInAFight(benchmark::State& state) {  // two bars and a number change in each frame
  Hud hud;
  auto& health = *hud.Driver.Find("health/fill").Find<UiImage>();
  auto& boss = *hud.Driver.Find("bossHealth/fill").Find<UiImage>();
  auto& number = *hud.Driver.Find("health").FindBelow<UiText>();
  int frame = 0;
  for (auto _ : state) {
    health.SetFill(float(++frame % 100) / 100);
    boss.SetFill(float(frame % 77) / 77);
    number.SetText(fmt::format("{} / 400", frame % 400));
    FrameLoop::Step();
  }
}
BENCHMARK(FrameWithAHudInAFight);

void OpenAWindow(benchmark::State& state) {  // with all its widgets, laid out once
  Hud hud;
  for (auto _ : state) {
    auto window = Assets::Spawn("Gallery");
    FrameLoop::Step();
    window.Result()->DestroyNow();
  }
}
BENCHMARK(OpenAWindow)->Unit(benchmark::kMillisecond);
}  // namespace
