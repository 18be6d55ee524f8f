/*
 * Checks three small helpers: animation events that code can wait for, searching and clearing the
 * children of a transform, and running the first task of a kind on the calling thread. The scene
 * tests share a fixture that creates a scene before each test and takes it down afterwards.
 */
#include <gtest/gtest.h>

#include "engine/core/start_up.hpp"
#include "engine/scene/scene.hpp"
#include "game/core/animator_events.hpp"
#include "game/core/task_wrapper.hpp"
#include "game/core/transform_extensions.hpp"

namespace {
struct SceneHelpers : testing::Test {
  Ptr<Scene> scene = Scenes::Create("Test", true);
  // The scene is unloaded and let go before the step, so that the step can clear away what nobody
  // holds any more.
  ~SceneHelpers() override {
    Scenes::Unload(*scene);
    scene = nullptr;
    FrameLoop::Step();
    FrameLoop::End();
  }
};
}  // namespace

TEST_F(SceneHelpers, ClipsTellCodeWhatHappens) {
  auto& events = scene->Create("hero").Add<AnimatorEvents>();
  std::vector<std::string> heard;
  events.EventFired.Add(&events, [&](const AnimationEvent& e) { heard.emplace_back(e.Text.Text()); });
  // Names are compared with their case, so "hit" isn't met by "Hit" and that task stays open until
  // its object is destroyed.
  Task<> hits[] = {events.WaitForEvent("Hit"), events.WaitForEvent("Hit")}, strike = events.WaitForEvent("Strike"),
         never = events.WaitForEvent("hit");
  AnimationReceiver& receiver = events;
  EXPECT_TRUE(receiver.OnAnimationEvent("FootL", {}));
  EXPECT_FALSE(receiver.OnAnimationEvent("Paint", {}));
  EXPECT_FALSE(hits[0].Done());
  EXPECT_TRUE(receiver.OnAnimationEvent("Hit", {}) && hits[0].Done() && hits[1].Done());
  // For "Ev" the name comes from the Text of the event, so this one is heard as "Strike".
  EXPECT_TRUE(receiver.OnAnimationEvent("Ev", {.Text = "Strike", .Integer = 2}) && strike.Done());
  EXPECT_EQ(heard, (std::vector<std::string>{"FootL", "Hit", "Strike"}));
  events.Object().DestroyNow();
  FrameLoop::Step();
  EXPECT_EQ(never.State(), TaskState::Cancelled);
}

TEST_F(SceneHelpers, ChildrenAreClearedAndFound) {
  auto& parent = scene->Create("parent");
  for (const char* name : {"a", "b", "c", "d"}) scene->Create(name, &parent.Tf());
  auto& deep = scene->Create("x", parent.Tf().Children()[0]);
  auto& later = scene->Create("x", &parent.Tf());
  // The search goes depth first: the x below a is found before the x that is a direct child.
  EXPECT_EQ(TransformExtensions::FindDeepChildD(parent.Tf(), "x"), &deep.Tf());
  EXPECT_EQ(TransformExtensions::FindDeepChildD(parent.Tf(), "X"), nullptr);
  Ref<SceneObject> gone = &parent.Tf().Children()[1]->Object();
  // Removes names whose first character code is even: b (98), d (100) and x (120). They leave the
  // list of children at once, but the objects live until the next step.
  TransformExtensions::DestroyAllChild(parent.Tf(), [](Transform& t) { return t.Object().Name[0] % 2 == 0; });
  std::string left;
  for (auto* child : parent.Tf().Children()) left += child->Object().Name;
  EXPECT_EQ(left, "ac");
  EXPECT_TRUE(gone);
  FrameLoop::Step();
  EXPECT_FALSE(gone);
  TransformExtensions::DestroyAllChild(parent.Tf());
  EXPECT_TRUE(parent.Tf().Children().empty());
  (void)later;
}

TEST(TaskWrapper, TheFirstRunOfAKindIsWaitedFor) {
  // Forgets the kinds that have run before, so that "cloth" counts as new.
  StartUp::Run(StartUpMoment::ResetStatics);
  std::thread::id ran[3];
  auto run = [&](int i) { return [&ran, i] { ran[i] = std::this_thread::get_id(); }; };
  EXPECT_TRUE(TaskWrapper::RunFirstOfKindOnMainThread("cloth", run(0)).Done());
  EXPECT_TRUE(TaskWrapper::RunFirstOfKindOnMainThread("rope", run(1)).Done());
  // The second task of a kind goes to a worker, so it is finished after Workers::Finish.
  Task<> later = TaskWrapper::RunFirstOfKindOnMainThread("cloth", run(2));
  EXPECT_FALSE(later.Done());
  Workers::Finish();
  EXPECT_TRUE(later.Done());
  auto here = std::this_thread::get_id();
  EXPECT_TRUE(ran[0] == here && ran[1] == here && ran[2] != here);
  // The exception is kept in the task and thrown when its result is read.
  Task<> failed = TaskWrapper::RunFirstOfKindOnMainThread("map", [] { throw std::runtime_error("no map"); });
  EXPECT_THROW(failed.Result(), std::runtime_error);
}
