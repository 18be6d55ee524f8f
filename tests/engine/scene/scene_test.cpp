/*
 * Takes objects and components through waking, frames, moves in the tree, destruction and scene
 * loads, and compares the exact order of their callbacks. Witness components write each callback
 * into one shared list. Heard hands that list over and leaves it empty, so a comparison covers
 * only what happened since the last one.
 */
#include "engine/scene/scene.hpp"

#include <gtest/gtest.h>

#include "engine/scene/component_life.hpp"
#include "tests/logged.hpp"

namespace {
std::vector<std::string> heard;
std::vector<std::string> Heard() { return std::exchange(heard, {}); }
using Lines = std::vector<std::string>;

struct Witness : Component {  // records what happens to it, under its object's name
  void OnCreated() override { Note("created"); }
  void OnEnabled() override { Note("enabled"); }
  void OnFirstFrame() override { Note("first"); }
  void OnFrame() override { Note("frame"); }
  void OnLateFrame() override { Note("late"); }
  void OnDisabled() override { Note("disabled"); }
  void OnDestroyed() override { Note("destroyed"); }
  void Note(std::string what) { heard.push_back(Object().Name + " " + what); }
};
struct IWeapon {
  virtual ~IWeapon() = default;
};
struct Sword : Component, IWeapon {};
struct Quiet : Component {
  // Kept outside the string object, so it can be read only as long as the component hasn't been
  // destroyed.
  std::string Text = "a text that is too long for a short string";
};

struct SceneTest : testing::Test {
  Ptr<Scene> scene = Scenes::Create("Test", true);
  SceneTest() { Heard(); }
  ~SceneTest() override {
    Scenes::Unload(*scene);
    scene = nullptr;
    FrameLoop::Step();
    FrameLoop::End();
    heard.clear();
  }
};
}  // namespace

TEST_F(SceneTest, AComponentWakesOnceAndWorksFromALaterFrameOn) {
  auto& object = scene->Create("a", nullptr, false);
  auto& witness = object.Add<Witness>();
  // Even a whole frame calls nothing on an object that was created inactive.
  FrameLoop::Step();
  EXPECT_EQ(Heard(), Lines());
  object.SetActive(true);
  EXPECT_EQ(Heard(), Lines({"a created", "a enabled"}));
  FrameLoop::Step();
  EXPECT_EQ(Heard(), Lines({"a first", "a frame", "a late"}));
  witness.SetEnabled(false);
  FrameLoop::Step();
  witness.SetEnabled(true);
  FrameLoop::Step();
  // Switching off and on repeats neither "created" nor "first", which come once in a component's
  // life. The frame stepped in between leaves no trace.
  EXPECT_EQ(Heard(), Lines({"a disabled", "a enabled", "a frame", "a late"}));
}

TEST_F(SceneTest, ATreeWakesAndGoesInTwoWalks) {
  auto& a = scene->Create("a", nullptr, false);
  auto& b = scene->Create("b", &a.Tf());
  auto& sleeper = scene->Create("s", &a.Tf(), false);
  b.Add<Witness>();
  // This object never wakes, so none of its callbacks run, not even the one for destruction, but
  // its undo still does.
  sleeper.Add<Witness>().Undo([] { heard.push_back("undone"); });
  a.Add<Witness>();
  a.SetActive(true);
  // The first walk creates the whole tree and the second enables it, so everything in it is
  // created before anything is enabled. The parent comes first, although its component was added
  // last.
  EXPECT_EQ(Heard(), Lines({"a created", "b created", "a enabled", "b enabled"}));
  Ref<SceneObject> child = &b;
  b.Find<Witness>()->Undo([&] { EXPECT_TRUE(child); });
  a.Destroy();
  // Destroy only marks the tree. It lives through the next frame with all its callbacks and goes
  // at the end of it, when the reference turns empty.
  EXPECT_TRUE(b.Dying() && child);
  FrameLoop::Step();
  EXPECT_FALSE(child);
  EXPECT_EQ(Heard(), Lines({"a first", "b first", "a frame", "b frame", "a late", "b late", "a disabled", "b disabled",
                            "a destroyed", "b destroyed", "undone"}));
}

TEST_F(SceneTest, CallbacksMaySwitchOffAndDestroyAnything) {
  struct SelfSwitcher : Witness {
    void OnCreated() override {
      Witness::OnCreated();
      // Switched off during its own creation, so the enabling that would follow doesn't come.
      SetEnabled(false);
    }
  };
  struct Destroyer : Component {
    Ref<SceneObject> Victim;
    void OnFrame() override {
      if (Victim) Victim->DestroyNow();
    }
  };
  auto& shy = scene->Create("shy").Add<SelfSwitcher>();
  EXPECT_EQ(Heard(), Lines({"shy created"}));
  shy.SetEnabled(true);
  auto& killer = scene->Create("killer").Add<Destroyer>();
  auto& victim = scene->Create("victim");
  victim.Add<Witness>();
  killer.Victim = &victim;
  Heard();
  FrameLoop::Step();
  // Frame callbacks run in the order of creation: shy, killer, victim. The victim goes during the
  // killer's turn, so it has had its first frame but gets neither "frame" nor "late".
  EXPECT_EQ(Heard(),
            Lines({"shy first", "victim first", "shy frame", "victim disabled", "victim destroyed", "shy late"}));
  // Now the component destroys its own object from within its own callback; the loop must get
  // through this frame and the next.
  killer.Victim = &killer.Object();
  FrameLoop::Step();
  FrameLoop::Step();
}

TEST_F(SceneTest, WhatACallbackThrowsEndsThatCallbackAlone) {
  struct Thrower : Component {
    void OnFrame() override { throw std::runtime_error("in a frame"); }
  };
  scene->Create("parent").Add<Thrower>();
  scene->Create("other").Add<Witness>();
  FrameLoop::Step();
  FrameLoop::Step();
  // The component isn't switched off by its error: it throws in both frames, and each report names
  // the scene and the object.
  EXPECT_EQ(TakeErrors(), Lines(2, "Test/parent: in a frame"));
  EXPECT_EQ(std::ranges::count(heard, "other frame"), 2);
}

TEST_F(SceneTest, ARoutineReadsItsComponentsFieldsAfterTheSceneHasGone) {
  struct Reader : Quiet {
    Task<size_t> Read() {
      co_await Wait::NextFrame();
      co_await Wait::NextFrame();
      co_return Text.size() + Object().Name.size();
    }
  };
  auto size = scene->Create("a name that is too long for a short string").Add<Reader>().Read();
  // The routine is still at its first wait when the scene is cleared; the two frames below carry
  // it on to the read.
  scene->Clear();
  FrameLoop::Step();
  FrameLoop::Step();
  // The text and the name have 42 characters each, 84 together, so both must have been read whole.
  EXPECT_GT(size.Result(), 80u);
}

TEST_F(SceneTest, PartsAreFoundByClassAndInterface) {
  auto& root = scene->Create("root");
  auto& arm = scene->Create("arm", &root.Tf());
  auto& hand = scene->Create("hand", &arm.Tf(), false);
  auto& sword = hand.Add<Sword>();
  // The hand is inactive, and a search passes over such objects unless it is told to include them.
  EXPECT_FALSE(root.FindBelow<IWeapon>());
  EXPECT_EQ(root.FindBelow<IWeapon>(true), Ref<IWeapon>(&sword));
  EXPECT_FALSE(hand.FindAbove<Quiet>(true));
  auto& quiet = root.Add<Quiet>();
  EXPECT_EQ(sword.FindAbove<Quiet>(true), &quiet);
  EXPECT_EQ(&root.FindOrAdd<Quiet>(), &quiet);
  EXPECT_EQ(root.Tf().FindChild("arm/hand"), &hand.Tf());
  EXPECT_EQ(Scenes::FindAll<Sword>(true).size(), 1u);
}

TEST_F(SceneTest, MovesInTheTreeKeepThePlaceOrThePose) {
  auto& a = scene->Create("a");
  auto& b = scene->Create("b");
  a.Tf().SetPose({1, 2, 3}, Quat::Euler(0, 90, 0));
  a.Tf().SetLocalScale({2, 2, 2});
  b.Tf().SetPosition({5, 0, 0});
  b.Tf().SetParent(&a.Tf());
  // By default a change of parent keeps the place in the world, despite the parent's turn and
  // scale.
  EXPECT_LT(Distance(b.Tf().Position(), {5, 0, 0}), 1e-5f);
  uint32_t before = b.Tf().Changes();
  a.Tf().SetPosition({2, 2, 3});
  // Moving the parent also counts as a change of the child, so whoever compares this number
  // notices moves from above.
  EXPECT_NE(b.Tf().Changes(), before);
  EXPECT_LT(Distance(b.Tf().Position(), {6, 0, 0}), 1e-5f);
  // Here the local values stay as they are and the place in the world may jump. Without a parent
  // the two are the same.
  b.Tf().SetParent(nullptr, Keep::Local);
  EXPECT_LT(Distance(b.Tf().Position(), b.Tf().LocalPosition()), 1e-6f);
  b.Tf().SetParent(&a.Tf());
  // b stands below a again, so this would close a loop.
  EXPECT_THROW(a.Tf().SetParent(&b.Tf()), std::invalid_argument);
}

TEST_F(SceneTest, WhatMovesUnderAnInactiveParentSleeps) {
  auto& holder = scene->Create("holder", nullptr, false);
  auto& object = scene->Create("a");
  object.Add<Witness>();
  object.Tf().SetParent(&holder.Tf());
  object.Tf().SetParent(nullptr);
  // Moves between active and inactive parents only disable and enable; "created" doesn't come
  // again.
  EXPECT_EQ(Heard(), Lines({"a created", "a enabled", "a disabled", "a enabled"}));
}

TEST_F(SceneTest, AFullLoadClearsTheOldSceneFirstAndLeavesNothing) {
  scene->Create("old").Add<Witness>();
  auto& lasting = scene->Create("lasting");
  lasting.SurviveSceneLoads();
  auto next = Make<Scene>("Next");
  next->Create("new").Add<Witness>();
  Heard();
  Scenes::Enter(next, true);
  // The new object was made before the load but wakes only after the old scene has gone
  // completely.
  EXPECT_EQ(Heard(), Lines({"old disabled", "old destroyed", "new created", "new enabled"}));
  EXPECT_TRUE(lasting.Alive() && lasting.ActiveInTree());
  EXPECT_TRUE(scene->Roots().empty());
  // The old scene no longer holds this object and the teardown unloads only the scene kept in the
  // fixture, so the one is destroyed by hand and the other exchanged for the new scene.
  lasting.DestroyNow();
  scene = next;
}
