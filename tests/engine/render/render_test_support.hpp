// A scene with a camera at the origin that looks along z, to which tests add cubes.
#pragma once
#include <gtest/gtest.h>

#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/rendering.hpp"
#include "engine/scene/scene.hpp"

struct RenderTest : testing::Test {
  Ptr<Scene> World = Scenes::Create("Render", true);
  Camera& Eye = World->Create("camera").Add<Camera>();

  RenderTest() { Eye.IsMain = true; }
  ~RenderTest() override {
    // The fixture lets go of its scene before the scenes are unloaded. Eye refers into that scene
    // and must not be used from here on.
    World = nullptr;
    while (!Scenes::All().empty()) Scenes::Unload(*Scenes::All().front());
    Render::SetPort(nullptr);
    // The air isn't part of the scene, so fog that a test switched on would reach the next test.
    Atmosphere::Current() = {};
    // One more frame for work that the unloading put off.
    FrameLoop::Step();
    FrameLoop::End();
  }

  MeshRenderer& AddCube(Vec3 at, Ptr<Material> look = Material::Default()) {
    auto& cube = World->Create("cube").Add<MeshRenderer>();
    cube.Tf().SetPosition(at);
    cube.SetShape(Meshes::Cube());
    cube.SetMaterial(std::move(look));
    return cube;
  }
};
