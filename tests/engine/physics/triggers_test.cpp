/*
 * Moves colliders in and out of volumes and compares what the listeners heard, frame by frame. The
 * Ear components write one line per event: the listener's name, then + for an enter, - for an exit
 * or = for a stay, then the name of the other collider. Heard hands out the lines since it was
 * last asked, so each check covers just the steps before it. Time scale and layer rules are global
 * and are put back by the tests that change them.
 */
#include "tests/engine/physics/physics_fixture.hpp"

namespace {
struct TriggerTest : PhysicsTest {};
}  // namespace

TEST_F(TriggerTest, PhysicsAdvancesByAtMostOneFixedStepAFrameAndStandsWhileTheGameIsPaused) {
  auto& body = Drop("stone", {0, 10, 0});
  // The frame lasts ten fixed steps of 0.02 s, but gravity has worked for just one of them.
  FrameLoop::Step(0.2);
  EXPECT_FLOAT_EQ(body.Velocity().Y, -9.81f * 0.02f);

  Volume("volume", {5, 0, 0});
  Time::SetScale(0);
  // The hero is made inside the volume while time stands. No meeting is told in the frame, but a
  // step made by hand isn't held up by the pause and tells it.
  Box("hero", {5, 0, 0}).Object().Add<RigidBody>().SetKinematic(true);
  const float height = body.Tf().Position().Y;
  FrameLoop::Step(0.2);
  EXPECT_EQ(body.Tf().Position().Y, height);
  EXPECT_EQ(Heard(), Lines());
  Physics::Step(0.01f);
  EXPECT_EQ(Heard(), Lines({"volume + hero"}));
  Time::SetScale(1);
}

TEST_F(TriggerTest, EveryColliderOfAHeroIsTold) {
  Volume("volume", {});
  auto& hero = Walker({5, -0.5f, 0}, "hero");
  // The controller and the capsule added below are two colliders on one object, hence two lines
  // for each way in or out.
  hero.Object().Add<RigidBody>().SetKinematic(true);
  auto& capsule = hero.Object().Add<CapsuleCollider>();
  FrameLoop::Step();
  hero.Tf().SetPosition({0, -0.5f, 0});
  FrameLoop::Step();
  EXPECT_EQ(Heard(), Lines({"volume + hero", "volume + hero"}));

  capsule.SetEnabled(false);  // no exit is reported, but later it enters again
  FrameLoop::Step();
  EXPECT_EQ(Heard(), Lines());
  capsule.SetEnabled(true);
  FrameLoop::Step();
  EXPECT_EQ(Heard(), Lines({"volume + hero"}));

  hero.Tf().SetPosition({5, 0, 0});
  FrameLoop::Step();
  EXPECT_EQ(Heard(), Lines({"volume - hero", "volume - hero"}));
}

TEST_F(TriggerTest, HandlersMayDestroyAnyoneInvolved) {
  struct Killer : Component {
    Ref<SceneObject> Victim;
    void OnTriggerEnter(Collider&) override {
      // Written before the destruction, so that whatever the destruction itself sets off comes
      // after it in the list.
      heard.push_back("killed");
      Victim->DestroyNow();
    }
  };
  for (std::string victim : {"volume", "hero", "bystander"}) {
    auto& volume = Volume("volume", {}).Object();
    auto& bystander = Volume("bystander", {}).Object();
    auto& killer = volume.Add<Killer>();
    // Volume already brings an Ear, so the Killer sits between two of them and the one behind it
    // is still to be told when the volume dies.
    volume.Add<Ear>();
    auto& hero = Box("hero", {}).Object();
    hero.Add<RigidBody>().SetKinematic(true);
    hero.Add<Ear>();
    killer.Victim = victim == "volume" ? &volume : victim == "hero" ? &hero : &bystander;
    const std::vector<Ref<SceneObject>> all{&volume, &bystander, &hero};
    FrameLoop::Step();
    Lines lines = Heard();
    const auto after = std::ranges::find(lines, "killed");
    ASSERT_NE(after, lines.end());
    // The victim may be named before the kill but not after it, whether it was the listener, the
    // one who entered or a third one with a meeting of its own.
    EXPECT_TRUE(std::none_of(after + 1, lines.end(), [&](auto& line) { return line.contains(victim); })) << victim;
    // The Ref of the destroyed victim has become null. The others go here, and the step after that
    // must bring no exits for them.
    for (auto left : all)
      if (left) left->DestroyNow();
    FrameLoop::Step();
    EXPECT_EQ(Heard(), Lines());
  }
}

TEST_F(TriggerTest, ABladeMeetsTriggersAndWallsAlsoAfterALongRest) {
  auto& blade = Volume("blade", {5, 0, 0});
  blade.Object().Add<RigidBody>().SetKinematic(true);
  Volume("bush", {});
  Box("wall", {0.5f, 0, 0});
  auto swing = [&](float x) {
    blade.Tf().SetPosition({x, 0, 0});
    FrameLoop::Step();
    return Heard();
  };
  // Bush and wall overlap from the start, but neither has a body, so no meeting is told. The blade
  // is still away at 5.
  FrameLoop::Step();
  EXPECT_EQ(Heard(), Lines()) << "what never moved doesn't meet";
  EXPECT_EQ(swing(0), Lines({"blade + bush", "bush + blade", "blade + wall"}));
  // Ten seconds at rest must neither end the meetings nor repeat them, and the exits must still
  // come afterwards.
  Run(10);
  EXPECT_EQ(Heard(), Lines());
  EXPECT_EQ(swing(5), Lines({"blade - bush", "bush - blade", "blade - wall"}));
  Run(10);
  EXPECT_EQ(swing(0), Lines({"blade + bush", "bush + blade", "blade + wall"}));
}

TEST_F(TriggerTest, TellDisabledComponentsAndThoseOfTheBody) {
  Volume("volume", {});
  auto& shield = Object("shield", {5, 0, 0});
  shield.Add<RigidBody>().SetKinematic(true);
  shield.Add<Ear>().SetEnabled(false);
  // The part has no body of its own and belongs to the shield's. The volume is told of the part,
  // while the event goes to the shield, whose Ear hears it although disabled.
  scene->Create("part", &shield.Tf()).Add<SphereCollider>();
  FrameLoop::Step();
  shield.Tf().SetPosition({});
  FrameLoop::Step();
  EXPECT_EQ(Heard(), Lines({"volume + part", "shield + volume"}));
}

TEST_F(TriggerTest, StaysAreToldOnceAStep) {
  Volume("volume", {}).Find<Ear>()->Stays = true;
  Box("hero", {}).Object().Add<RigidBody>().SetKinematic(true);
  // Three frames give three lines: the step that tells the enter tells no stay.
  Run(3.f / 60);
  EXPECT_EQ(Heard(), Lines({"volume + hero", "volume = hero", "volume = hero"}));
}

TEST_F(TriggerTest, LayersMasksAndIgnoredPairsDecideWhoMeets) {
  Layers::Define(20, "a");
  Layers::Define(21, "b");
  Layers::SetCollide(20, 21, false);
  auto& volume = Volume("volume", {});
  auto& hero = Box("hero", {});
  hero.Object().Add<RigidBody>().SetKinematic(true);
  volume.Object().SetLayer(20);
  auto next = [&] {
    FrameLoop::Step();
    return Heard();
  };
  const Lines enters{"volume + hero"}, exits{"volume - hero"}, nothing;
  EXPECT_EQ(next(), enters);
  // Neither of the two moves in this test. A change of layer, mask or pair alone must bring the
  // exit or the enter with the next step.
  hero.Object().SetLayer(21);
  EXPECT_EQ(next(), exits);
  // An include mask overrules the layer table, which still keeps 20 and 21 apart. An exclude mask,
  // set on the other collider below, overrules the include mask in turn.
  volume.SetIncludeLayers(Layers::Mask({"b"}));
  EXPECT_EQ(next(), enters);
  hero.SetExcludeLayers(Layers::Mask({"a"}));
  EXPECT_EQ(next(), exits);
  hero.SetExcludeLayers({});
  hero.Object().SetLayer(0);
  EXPECT_EQ(next(), enters);

  Physics::IgnorePair(volume, hero);
  EXPECT_EQ(next(), exits);
  for (Collider* collider : {&volume, static_cast<Collider*>(&hero)}) {
    collider->SetEnabled(false);
    FrameLoop::Step();
    collider->SetEnabled(true);
    EXPECT_EQ(next(), nothing) << "ignored across disabling";
  }
  // The pair is named the other way round than above, as its order doesn't matter.
  Physics::IgnorePair(hero, volume, false);
  EXPECT_EQ(next(), enters);
  Layers::SetCollide(20, 21, true);
  Layers::Define(20, "");
  Layers::Define(21, "");
}
