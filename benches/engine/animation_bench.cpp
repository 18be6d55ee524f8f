// A frame of 60 characters with two layers each, without poses and with them.
#include <benchmark/benchmark.h>

#include "engine/animation/animator.hpp"
#include "engine/animation/pose_set.hpp"
#include "engine/animation/skeleton.hpp"
#include "engine/core/core.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/scene/scene.hpp"

namespace {
template <class T> Ptr<T> Load(const char* file) {
  auto made = Make<T>();
  JsonDocument document = JsonDocument::Load(file);
  DataReader reader(file);
  reader.IgnoresUnknown = true;
  reader.ReadFields(made.Get(), document.Root(), OpsFor<T>::Value.FieldsOf(made.Get()));
  made->OnLoaded();
  return made;
}

void Animators(benchmark::State& state) {
  const bool posed = state.range(0);
  auto controller = Load<AnimatorController>("content/animation/human.json");
  controller->Poses = Load<PoseSet>("content/animation/human-poses.json");
  std::vector<Ref<Animator>> all;
  for (int i = 0; i < 60; ++i) {
    SceneObject& body = Scenes::Active().Create("body");
    Skeletons::Grow(body, Skeletons::Human());
    auto& animator = body.Add<Animator>();
    animator.SetController(controller);
    if (posed) Scenes::Active().Create("sword", &animator.Bone(HumanBone::RightHand)->Tf());
    animator.SetFloat("y", 0.5f);
    all.push_back(&animator);
  }
  int frame = 0;
  for (auto _ : state) {
    if (frame++ % 30 == 0)
      for (auto& animator : all) {
        animator->CrossFade(frame % 60 < 30 ? Name("Movement-Walk") : Name("Sword_Attack_1"), 0.2f);
        animator->CrossFade(frame % 60 < 30 ? Name("Block") : Name("Sword_Attack_2"), 0.2f, 1);
      }
    for (auto& animator : all) animator->Step(1 / 60.f);
  }
  for (auto& animator : all) animator->Object().DestroyNow();
}
}  // namespace
BENCHMARK(Animators)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
