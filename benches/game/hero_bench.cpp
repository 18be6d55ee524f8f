// A whole frame of the hero in a fight: input, movement, animation and poses, targets, his blade, physics, the camera.
#include <benchmark/benchmark.h>

#include <chrono>

#include "benches/game/whole_game.hpp"
#include "engine/animation/animator.hpp"
#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
SceneObject& Create(const char* name, Vec3 position) {
  SceneObject& object = Scenes::Active().Create(name);
  object.Tf().SetPosition(position);
  return object;
}

Health& Foe(Vec3 position) {
  SceneObject& foe = Create("foe", position);
  foe.SetLayer(Layers::Index("enemy-controller"));
  foe.Add<CharacterController>().SetCenter(Vec3::Up);
  auto& health = foe.Add<Health>();
  health.SetShowDamagePopups(false);
  health.SetMaxValue(1'000'000);
  health.Restore();
  return health;
}

Player& ArmedHero() {
  Player& hero = *Clone(Assets::Load<Template>("Hero").Result()->Root()).Find<Player>();
  for (int i = 0; i < 5; ++i) FrameLoop::Step();
  for (auto* item : {"Item-Xiphos", "Item-WickerShield", "Item-LinenCuirass", "Item-BronzeHelmet", "Item-HealPotion"})
    hero.Equipment().Equip(Facade::RewardsReceiver->Receive(Reward(Assets::Load<ItemData>(item).Result())).at(0));
  return hero;
}

// Every four seconds: walk up, three blows, guard, roll.
void Play(InputDevice& pad, int frame) {
  Input::Queue(pad, PadControl::LeftStick, frame < 30 ? Vec2{0, 1} : frame >= 195 ? Vec2{0, -1} : Vec2{});
  Input::Queue(pad, PadControl::ButtonEast, frame >= 30 && frame < 120 && frame % 30 == 0);
  Input::Queue(pad, PadControl::LeftShoulder, frame >= 150 && frame < 190);
  Input::Queue(pad, PadControl::ButtonNorth, frame == 196);
}

void HeroFrameInAFight(benchmark::State& state) {
  WholeGame game("content", ProjectContext::Start::AtOnce);
  Scenes::Create("Fight", true);
  Create("ground", {0, -0.5f, 0}).Add<BoxCollider>().SetSize({60, 1, 60});
  SceneObject& eye = Create("camera", {});
  eye.Add<Camera>().IsMain = true;
  eye.Add<CameraBrain>();
  const Health& first = Foe({0, 0, 3});
  Foe({2, 0, 3});
  Foe({-2, 0, 3});
  Player& hero = ArmedHero();
  InputDevice& pad = Input::Connect({.Kind = DeviceKind::Gamepad, .Name = "bench"});

  int frame = 0;
  for (auto _ : state) {
    if (frame == 0) {
      hero.Tf().SetPosition({});
      hero.Stamina().Restore();
    }
    Play(pad, frame);
    frame = (frame + 1) % 240;
    FrameLoop::Step();
  }
  state.counters["damage dealt"] = first.MaxValue() - first.Value();
}

// All PoseHandlers of an exhausted hero who holds a bow and has one foot on a step. The limit for all is 0.1 ms.
void HeroPosePasses(benchmark::State& state) {
  WholeGame game("content", ProjectContext::Start::AtOnce);
  Scenes::Create("Step", true);
  Create("ground", {0, -0.5f, 0}).Add<BoxCollider>().SetSize({60, 1, 60});
  Player& hero = ArmedHero();
  hero.Equipment().Equip(
      Facade::RewardsReceiver->Receive(Reward(Assets::Load<ItemData>("Item-HuntingBow").Result())).at(0));
  for (int i = 0; i < 60; ++i) {
    hero.Exhaustion().Exhaust();
    FrameLoop::Step();
  }
  Create("step", {0.55f, 0.1f, 0}).Add<BoxCollider>().SetSize({1, 0.2f, 1});

  Animator& animator = *hero.Find<Animator>();
  const auto passes = hero.FindAll<PoseHandler>();
  for (const auto pass : passes) pass.As<Component>()->SetEnabled(false);  // they are called by hand
  for (auto _ : state) {
    animator.Step(1.f / 60);
    const auto start = std::chrono::steady_clock::now();
    for (const auto pass : passes) pass->OnAnimatorPose(animator);
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
}

BENCHMARK(HeroPosePasses)->UseManualTime()->Iterations(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK(HeroFrameInAFight)->Iterations(240 * 20)->Unit(benchmark::kMicrosecond);
}  // namespace
