// A hero who can't die, with his HUD, among pillars. Animators know what the camera sees, as they do with a window.
#pragma once
#include "benches/game/frame_times.hpp"
#include "benches/game/whole_game.hpp"
#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "engine/camera/screen.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/scene/scene.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

class Field {
 public:
  Field() {
    Random::Seed(1);
    Screen::SetSize({1280, 720});
    Scenes::Create("Field", true);
    Animator::IsSeen = [](const Animator& animator) {
      auto body = animator.Find<SkinnedRenderer>();
      return !body || body->IsVisible();
    };
    for (int i = 0; i < 12; ++i) Box(Quat::Euler(0, float(i * 30), 0) * Vec3{0, 1.5f, float(5 + i % 3 * 2)}, {1, 3, 1});
    Box({0, -0.5f, 0}, {240, 1, 240}).Add<NavSurface>();
    SceneObject& eye = Scenes::Active().Create("camera");
    eye.Add<Camera>().IsMain = true;
    eye.Add<CameraBrain>();
    Spawn("Hero", {});
    Spawn("Hud", {});
    Run(0.5);
    Facade::Player->Health()->SetImmortal(true);
  }
  ~Field() { Animator::IsSeen = nullptr; }

  static SceneObject& Spawn(std::string_view address, Vec3 position) {
    SceneObject& object = Clone(Assets::Load<Template>(address).WaitNow()->Root(), Place::At(position));
    for (auto initializer : object.FindAll<ISpawnedInitializer>()) initializer->Initialize({});
    return object;
  }
  // Spawns a ring of enemies around the hero, of these kinds in turn. They are immortal, since their
  // own archers would thin them out.
  static std::vector<Ref<AI>> Surround(std::span<const std::string_view> kinds, int count) {
    std::vector<Ref<AI>> enemies;
    for (int i = 0; i < count; ++i) {
      AI& enemy = *Spawn(kinds[size_t(i) % kinds.size()], Quat::Euler(0, float(i * 12), 0) * Vec3{0, 0, 12}).Find<AI>();
      enemy.TargetFinder()->ForceTarget(&Facade::Player->Object());
      enemy.Health()->SetImmortal(true);
      enemies.push_back(&enemy);
    }
    return enemies;
  }
  static void Run(double seconds) {
    for (int frames = int(seconds * 60); frames > 0; --frames) FrameLoop::Step();
  }

 private:
  static SceneObject& Box(Vec3 center, Vec3 size) {
    SceneObject& box = Scenes::Active().Create("box");
    box.Tf().SetPosition(center);
    box.Add<BoxCollider>().SetSize(size);
    return box;
  }

  WholeGame _game{"content", ProjectContext::Start::AtOnce};
};

inline void MeasureFrames(benchmark::State& state) {
  FrameTimes frames;
  for (auto _ : state) frames.Step();
  frames.Report(state);
}
