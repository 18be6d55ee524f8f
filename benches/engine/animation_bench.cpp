// A frame of 60 characters with two layers each, without poses and with them.
#include <benchmark/benchmark.h>

#include "engine/animation/animator.hpp"
#include "engine/assets/assets.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/scene/scene.hpp"

namespace {
void Animators(benchmark::State& state) {
  const bool posed = state.range(0);
  if (!Assets::Open("content").empty()) {
    state.SkipWithError("the content has faults");
    return;
  }
  std::vector<Ref<Animator>> all;
  for (int i = 0; i < 60; ++i) {
    Animator& animator = *Assets::Spawn("Human-Body").Result()->Find<Animator>();
    // The only difference between the two runs is this object, which hangs below the bone of the
    // right hand.
    if (posed) Scenes::Active().Create("sword", &animator.Bone(HumanBone::RightHand)->Tf());
    animator.SetFloat("y", 0.5f);
    all.push_back(&animator);
  }
  int frame = 0;
  for (auto _ : state) {
    // Every 30 frames both layers fade to another clip. The frame number is already raised when
    // the clips are chosen: 1 picks walking with the shield block, 31 the sword attack with the
    // stab. A fade of 0.2 s lasts 12 of the 30 frames, so the mean time mixes fading and plain
    // frames.
    if (frame++ % 30 == 0)
      for (auto& animator : all) {
        animator->CrossFade(frame % 60 < 30 ? Name("Movement-Walk") : Name("Sword_Attack_1"), 0.2f);
        animator->CrossFade(frame % 60 < 30 ? Name("Shield-Block") : Name("Stab_1"), 0.2f, 1);
      }
    for (auto& animator : all) animator->Step(1 / 60.f);
  }
  // The characters go first, while the assets they were spawned from are still open.
  for (auto& animator : all) animator->Object().DestroyNow();
  FrameLoop::End();
  Assets::DropAll();
}
}  // namespace
BENCHMARK(Animators)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
