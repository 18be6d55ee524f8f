/*
 * Clones a small arrow model and checks what the copy takes over, where its references point and
 * when it wakes. The fixture builds the model inactive, with a tip below it and a shooter beside
 * it, and gives its fields values other than their defaults, so that a field that isn't copied
 * shows. Arrows note their creation in one shared list.
 */
#include "engine/scene/clone.hpp"

#include <gtest/gtest.h>

#include "engine/scene/component_life.hpp"
#include "engine/scene/scene.hpp"
#include "tests/logged.hpp"

namespace {
struct ITarget {
  virtual ~ITarget() = default;
};
struct Blade : Component, ITarget {
  float Length = 1;
  void Describe(Fields& f) override { f("length", Length); }
};
std::vector<std::string> calls;
struct Arrow : Component {
  int Damage = 5, Hits = 0;  // Hits isn't described, so copies begin with 0
  Ref<ITarget> Tip;
  Ref<SceneObject> Shooter;
  std::vector<Ref<Transform>> Feathers;
  Event<> Hit;
  void Describe(Fields& f) override {
    f("damage", Damage);
    f("tip", Tip);
    f("shooter", Shooter);
    f("feathers", Feathers);
  }
  // The damage at this moment tells whether the setup function ran before the component woke.
  void OnCreated() override { calls.push_back("created " + std::to_string(Damage)); }
};

struct CloneTest : testing::Test {
  Ptr<Scene> scene = Scenes::Create("Test", true);
  SceneObject& model = scene->Create("arrow", nullptr, false);
  SceneObject& tip = scene->Create("tip", &model.Tf());
  SceneObject& shooter = scene->Create("shooter");
  Arrow& arrow = model.Add<Arrow>();
  CloneTest() {
    calls.clear();
    arrow.Damage = 7;
    arrow.Hits = 3;
    arrow.Shooter = &shooter;
    arrow.Tip = &tip.Add<Blade>();
    // One reference into the model, one out of it and an empty one: a copy must point to its own
    // tip, to the same shooter and to nothing.
    arrow.Feathers = {&tip.Tf(), &shooter.Tf(), nullptr};
    tip.Find<Blade>()->Length = 2;
    tip.Find<Blade>()->SetEnabled(false);
    tip.Tf().SetLocalPosition({0, 1, 0});
    model.SetLayer(3);
  }
  ~CloneTest() override {
    Scenes::Unload(*scene);
    scene = nullptr;
    FrameLoop::Step();
  }
};
}  // namespace

TEST_F(CloneTest, TakesOverWhatIsDescribedAndRefersToItself) {
  arrow.Hit.Add(&arrow, [](Arrow&) { FAIL() << "a copy has no subscribers"; });
  Arrow& copy = Clone(arrow);
  EXPECT_TRUE(copy.Damage == 7 && copy.Hits == 0 && copy.Shooter == &shooter);
  copy.Hit.Raise();
  auto* ownTip = copy.Tf().FindChild("tip");
  ASSERT_TRUE(ownTip && ownTip != &tip.Tf());
  EXPECT_EQ(copy.Tip, ownTip->Find<ITarget>());
  EXPECT_EQ(copy.Feathers, (std::vector<Ref<Transform>>{ownTip, &shooter.Tf(), nullptr}));
  EXPECT_EQ(ownTip->Position(), (Vec3{0, 1, 0}));
  EXPECT_TRUE(ownTip->Find<Blade>()->Length == 2 && !ownTip->Find<Blade>()->Enabled());
  EXPECT_TRUE(copy.Object().Layer() == 3 && !copy.Object().ActiveSelf() && calls.empty());
}

TEST_F(CloneTest, IsSetUpInItsPlaceBeforeItWakes) {
  // The model is active now, so a copy wakes within Clone. What the original noted on waking is
  // dropped.
  model.SetActive(true);
  calls.clear();
  shooter.Tf().SetPosition({10, 0, 0});
  Arrow& copy = Clone(arrow, Place::At({1, 2, 3}, {}, &shooter.Tf()), [&](Arrow& one) {
    one.Damage = 9;
    // Neither switching the copy nor switching its new parent may wake it while the setup still
    // runs.
    one.Object().SetActive(false);
    one.Object().SetActive(true);
    shooter.SetActive(false);
    shooter.SetActive(true);
    EXPECT_TRUE(calls.empty() && one.Tf().Parent() == &shooter.Tf() && one.Tf().Position() == (Vec3{1, 2, 3}));
  });
  EXPECT_EQ(calls, std::vector<std::string>{"created 9"});
  EXPECT_TRUE(copy.Running());
  EXPECT_EQ(Clone(tip, Place::Under(shooter.Tf())).Tf().LocalPosition(), (Vec3{0, 1, 0}));
  // A setup that throws passes its exception on and leaves no half-made copy: the roots are still
  // the model and the shooter.
  EXPECT_THROW(Clone(arrow, {}, [](Arrow&) { throw std::runtime_error("no"); }), std::runtime_error);
  EXPECT_EQ(scene->Roots().size(), 2u);
}
