// The greybox scene with a crowd that walks, drawn at 1280 x 720 by whatever driver is there.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "engine/animation/animator.hpp"
#include "engine/app/window.hpp"
#include "engine/assets/assets.hpp"
#include "engine/render/gl/gl_port.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/scene/scene.hpp"

namespace {
struct Walker : Component {  // swings arms and legs, and goes round in a circle
  Vec3 Middle;
  float Radius = 2, Phase = 0;
  // Each limb with its widest swing in degrees. The pointers lead to parts of the walker's own
  // figure.
  std::vector<std::pair<Transform*, float>> Limbs;

  void OnCreated() override {
    Find<Animator>()->SetEnabled(false);  // animations aren't measured
    Object().Walk([&](SceneObject& part) {
      // Left and right have opposite signs, and so have the arm and the leg of one side, as in a
      // human walk. Parts with other names keep their pose.
      constexpr std::pair<std::string_view, float> Swings[]{{"LeftUpperLeg", 32},  {"RightUpperLeg", -32},
                                                            {"LeftUpperArm", -26}, {"RightUpperArm", 26},
                                                            {"LeftLowerLeg", -18}, {"RightLowerLeg", 18}};
      for (auto [name, degrees] : Swings)
        if (part.Name == name) Limbs.emplace_back(&part.Tf(), degrees);
    });
  }
  void OnFrame() override {
    // Dividing by the radius gives every figure the same pace: 70 degrees a second at radius 1 and
    // 35 at radius 2 are both about 1.2 units along the circle.
    float turn = float(Time::Now()) * 70 / Radius + Phase;
    Vec3 out = Quat::Euler(0, turn, 0) * Vec3::Forward;
    // The figure stands in the direction of turn from the middle, and 90 degrees further is the
    // way it is going.
    Tf().SetPose(Middle + out * Radius, Quat::Euler(0, turn + 90, 0));
    float step = std::sin(float(Time::Now()) * 7 + Phase);
    for (auto [limb, degrees] : Limbs) limb->SetLocalRotation(Quat::Euler(step * degrees, 0, 0));
  }
};

void GreyboxWithWalkers(benchmark::State& state) {
  for (auto& problem : Assets::Open("content")) state.SkipWithError(problem.c_str());
  {
    Window window({.OffScreen = true});
    Render::SetPort(MakeGlPort(window, "content/shaders"));
    auto handle = Assets::LoadScene("Greybox", SceneMode::Alone);
    for (int i = 0; i < 3; ++i) FrameLoop::Step();
    const char* kinds[]{"Hoplite", "Satyr-Figure", "Villager"};
    for (int i = 0; i < state.range(0); ++i) {
      auto& figure = *Assets::Spawn(kinds[i % 3]).Result();
      auto& walker = figure.Add<Walker>();
      // These values are set only after Add has returned, so OnCreated must not rely on them. The
      // circles' middles lie six to a row, 3.2 apart.
      walker.Middle = {float(i % 6) * 3.2f - 8, 3, float(i / 6) * 3.2f + 3};
      walker.Phase = float(i) * 47;
      walker.Radius = 1 + float(i % 4) * 0.4f;
    }
    // The first frame with the new figures is left out of the timing.
    FrameLoop::Step();
    for (auto _ : state) FrameLoop::Step(1. / 30);
    // Names a file for a picture of the scene. It is asked for after the timed loop, so it doesn't
    // touch the result.
    if (const char* file = std::getenv("PICTURE")) {
      Render::SaveScreenshot(file);
      FrameLoop::Step();
    }
    while (!Scenes::All().empty()) Scenes::Unload(*Scenes::All().front());
    FrameLoop::End();
    // Taken back while the window still exists, since the port was made from it. The window itself
    // goes at the end of the block, before the assets are dropped.
    Render::SetPort(nullptr);
  }
  Assets::DropAll();
}
// Without walkers the time is that of the scene alone. CPU time is taken from the whole process,
// so threads of the driver count too.
BENCHMARK(GreyboxWithWalkers)->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}  // namespace
