// A scene with particle systems that emit no particles by themselves.
#pragma once
#include <gtest/gtest.h>

#include "engine/particles/particle_system.hpp"
#include "engine/scene/scene.hpp"

struct ParticleTest : testing::Test {
  Ptr<Scene> World = Scenes::Create("Particles", true);

  ~ParticleTest() override {
    Time::SetScale(1);
    Scenes::Unload(*World);
    World = nullptr;
    FrameLoop::Step();
    FrameLoop::End();
  }

  // Creates a system whose particles stay where they are emitted. It is inactive, so that the test can set it up first.
  ParticleSystem& Make(std::string name = "system", Transform* parent = nullptr) {
    auto& system = World->Create(std::move(name), parent, false).Add<ParticleSystem>();
    system.Main.StartSpeed = 0;
    system.Main.Space = ParticleSpace::World;
    system.Shape.Kind = ParticleShapeKind::Point;
    return system;
  }
  static ParticleSystem& Wake(ParticleSystem& system) {
    system.Object().SetActive(true);
    return system;
  }
  static void Run(float seconds, double frame = 1. / 60) {
    for (double end = Time::Now(Clock::Unscaled) + seconds - 1e-6; Time::Now(Clock::Unscaled) < end;)
      FrameLoop::Step(frame);
  }
};
