#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/camera/screen.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/scene/scene.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/layout/layout_pass.hpp"
#include "engine/ui/ui_canvas.hpp"

namespace {
// Stands for a crowded HUD: 150 labels on a canvas of their own.
struct Hud {
  Ptr<Scene> In = Scenes::Create("Hud", true);
  std::vector<UiText*> Labels;
  Hud() {
    auto& canvas = In->Create<UiRect>("Canvas").Add<UiCanvas>();
    for (int i = 0; i < 150; ++i) {
      auto& label = In->Create<UiRect>("Label", &canvas.Tf()).Add<UiText>();
      label.Area().SetSize({200, 40});
      label.SetText(fmt::format("<b>{}</b> / 150", i));
      Labels.push_back(&label);
    }
    FrameLoop::Step();
  }
  ~Hud() {
    Scenes::Unload(*In);
    FrameLoop::Step();
  }
};

void AFrameInWhichNothingChanges(benchmark::State& state) {
  Hud hud;
  const auto meshes = LayoutPass::Meshes;
  for (auto _ : state) FrameLoop::Step();
  state.counters["meshes"] = double(LayoutPass::Meshes - meshes);
}
BENCHMARK(AFrameInWhichNothingChanges);

void WriteEqualText(benchmark::State& state) {
  Hud hud;
  for (auto _ : state) hud.Labels[0]->SetText("<b>0</b> / 150");
}
BENCHMARK(WriteEqualText);

void AFrameWithNewTexts(benchmark::State& state) {
  Hud hud;
  int number = 0;
  for (auto _ : state) {
    for (int i = 0; i < state.range(0); ++i) hud.Labels[size_t(i)]->SetText(fmt::format("{} / 150", ++number % 1000));
    FrameLoop::Step();
  }
}
BENCHMARK(AFrameWithNewTexts)->Arg(1)->Arg(10)->Arg(150);

void MeasureAParagraph(benchmark::State& state) {
  Hud hud;
  const std::string text =
      "Sing, O goddess, the anger of Achilles son of Peleus, that brought countless ills upon the Achaeans. Many a "
      "brave "
      "soul did it send hurrying down to Hades, and many a hero did it yield a prey to dogs and vultures.";
  for (auto _ : state) benchmark::DoNotOptimize(hud.Labels[0]->Preferred(text, 600));
}
BENCHMARK(MeasureAParagraph);
}  // namespace
