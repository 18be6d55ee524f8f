/*
 * Measures basic work of a scene: cloning a tree of objects, finding a component by its interface,
 * and running frames over many components. Part is a component with fields to copy but no OnFrame
 * of its own, while Ticking only counts its frames. BareVirtualCalls calls OnFrame directly on as
 * many Ticking components as Frame uses, so the difference between the two is the cost of the
 * frame loop itself.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"

namespace {
struct IRare {
  virtual ~IRare() = default;
};
// The number only makes distinct types out of one definition, so that an object can hold 24
// different components.
template <int N> struct Part : Component {
  float A = 1, B = 2;
  int C = 3;
  std::string Text = "idle";
  Ref<Transform> Target;
  void Describe(Fields& f) override {
    f("a", A);
    f("b", B);
    f("c", C);
    f("text", Text);
    f("target", Target);
  }
};
// The only component here with IRare. It is added after 24 others that don't have it.
struct Last : Component, IRare {};
struct Ticking : Component {
  int Count = 0;
  void OnFrame() override { ++Count; }
};

template <int... N> void AddParts(SceneObject& object, std::integer_sequence<int, N...>) {
  (object.Add<Part<N>>(), ...);
}

void CloneAndWake(benchmark::State& state) {  // 30 objects and 60 components
  auto& model = SceneObject::MakeTemplate("model");
  for (int i = 0; i < 30; ++i) {
    auto& object = i ? SceneObject::MakeTemplate("part", &model) : model;
    // Every object refers to the root's transform, so the tree holds references into itself that
    // Clone has to deal with.
    object.Add<Part<0>>().Target = &model.Tf();
    object.Add<Part<1>>();
  }
  for (auto _ : state) {
    auto& copy = Clone(model);
    // The copy is destroyed and a frame is run while the clock is stopped, so copies don't pile up
    // and only the cloning is measured.
    state.PauseTiming();
    copy.DestroyNow();
    FrameLoop::Step();
    state.ResumeTiming();
  }
  model.DestroyNow();
}
BENCHMARK(CloneAndWake)->Unit(benchmark::kMicrosecond);

void FindByInterfaceAmong25(benchmark::State& state) {
  auto& object = Scenes::Active().Create("object");
  AddParts(object, std::make_integer_sequence<int, 24>());
  object.Add<Last>();
  for (auto _ : state) benchmark::DoNotOptimize(object.Find<IRare>());
  object.DestroyNow();
}
BENCHMARK(FindByInterfaceAmong25);

template <class T> void Frame(benchmark::State& state) {
  auto& root = Scenes::Active().Create("root");
  for (int i = 0; i < state.range(0); ++i) root.Add<T>();
  // New components get through their first frames before timing starts.
  for (int i = 0; i < 3; ++i) FrameLoop::Step();
  for (auto _ : state) FrameLoop::Step();
  root.DestroyNow();
  FrameLoop::Step();
}
// Compares an object without components to one with 10,000 that don't override OnFrame, which
// shows what such components cost a frame.
BENCHMARK(Frame<Part<0>>)->Arg(0)->Arg(10'000)->Unit(benchmark::kMicrosecond);
BENCHMARK(Frame<Ticking>)->Arg(10'000)->Unit(benchmark::kMicrosecond);

void BareVirtualCalls(benchmark::State& state) {
  auto& root = Scenes::Active().Create("root");
  std::vector<Component*> all;
  for (int i = 0; i < 10'000; ++i) all.push_back(&root.Add<Ticking>());
  for (auto _ : state)
    for (Component* one : all) one->OnFrame();
  root.DestroyNow();
}
BENCHMARK(BareVirtualCalls)->Unit(benchmark::kMicrosecond);
}  // namespace
