// A scene in which physics is stepped once a frame, as the game does it, and a component that records trigger events.
#pragma once
#include <gtest/gtest.h>

#include "engine/physics/contacts.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/scene.hpp"
#include "tests/logged.hpp"

using Lines = std::vector<std::string>;
// One list for all ears, so events of different volumes keep the order in which they came.
inline Lines heard;
// Hands the list over and leaves it empty, so each check sees only what came since the last one.
inline Lines Heard() { return std::exchange(heard, {}); }

struct Stepper : Component {
  void OnFrame() override {
    // Frames without time are skipped. A frame longer than FixedStep still gets one step of that
    // length, so physics then falls behind the clock.
    if (Time::Delta() > 0) Physics::Step(float(std::min(Time::Delta(), Time::FixedStep)));
  }
};

struct Ear : Component {  // records "volume + hero" and "volume - hero"; stays only if Stays is set
  bool Stays = false;
  void Note(const char* what, Collider& other) { heard.push_back(Object().Name + what + other.Object().Name); }
  void OnTriggerEnter(Collider& other) override { Note(" + ", other); }
  void OnTriggerStay(Collider& other) override {
    if (Stays) Note(" = ", other);
  }
  void OnTriggerExit(Collider& other) override { Note(" - ", other); }
};

struct PhysicsTest : testing::Test {
  Ptr<Scene> scene = Scenes::Create("Test", true);

  PhysicsTest() {
    heard.clear();
    scene->Create("stepper").Add<Stepper>();
    FrameLoop::Step();
  }
  ~PhysicsTest() override {
    Scenes::Unload(*scene);
    // The fixture lets go of its own pointer before the next frame, so it doesn't hold the
    // unloaded scene while the loop finishes.
    scene = nullptr;
    FrameLoop::Step();
    FrameLoop::End();
    heard.clear();
  }

  SceneObject& Object(std::string name, Vec3 position = {}) {
    auto& object = scene->Create(std::move(name));
    object.Tf().SetPosition(position);
    return object;
  }
  BoxCollider& Box(std::string name, Vec3 position, Vec3 size = Vec3::One) {
    auto& box = Object(std::move(name), position).Add<BoxCollider>();
    box.SetSize(size);
    return box;
  }
  // Boxes are placed by their centre, so one that is 1 m thick sits half a metre below the top
  // asked for.
  BoxCollider& Floor(float top = 0) { return Box("floor", {0, top - 0.5f, 0}, {40, 1, 40}); }
  Collider& Volume(std::string name, Vec3 position, Vec3 size = Vec3::One) {
    auto& volume = Box(std::move(name), position, size);
    // A trigger tells of overlaps instead of blocking, and the Ear on the same object writes them
    // down.
    volume.SetTrigger(true);
    volume.Object().Add<Ear>();
    return volume;
  }
  RigidBody& Drop(std::string name, Vec3 position, Vec3 size = Vec3::One) {
    return Box(std::move(name), position, size).Object().Add<RigidBody>();
  }
  // The capsule's centre is half its height above the object, so the object's position is where
  // the feet are and can be compared with the ground directly.
  CharacterController& Walker(Vec3 feet, std::string name = "walker") {  // 1.8 m high, 0.3 m wide to each side
    auto& walker = Object(std::move(name), feet).Add<CharacterController>();
    walker.SetRadius(0.3f);
    walker.SetHeight(1.8f);
    walker.SetCenter({0, 0.9f, 0});
    return walker;
  }
  static void Run(float seconds, double frame = 1. / 60) {
    // The margin absorbs rounding in the added frame times: a second at 60 frames a second is 60
    // frames, not 61.
    for (double end = Time::Now() + seconds - 1e-6; Time::Now() < end;) FrameLoop::Step(frame);
  }
};
