/*
 * Adds navigable ground, a main camera and the hero to a running game, and gives tests input
 * devices, items and targets. Controls are queued on a device of their kind, which is connected at
 * first use and disconnected in TearDown before the game ends. Spawning and wearing step a little
 * time, so that their effects have settled when they return.
 */
#include "tests/game/support/hero_test.hpp"

#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
constexpr double SettlingTime = 0.1;
}

void HeroTest::SetUp() {
  GameTest::SetUp();
  // The box is 1 high and centred at -0.5, which puts its top at 0, where the hero spawns.
  Box({0, -0.5f, 0}, {80, 1, 80}).Add<NavSurface>();
  SceneObject& eye = Create("camera");
  eye.Add<Camera>().IsMain = true;
  eye.Add<CameraBrain>();
  SpawnHero();
}

void HeroTest::TearDown() {
  for (auto& [kind, device] : _devices)
    if (device) Input::Disconnect(*device);
  GameTest::TearDown();
  Input::Update();
}

void HeroTest::SpawnHero(Vec3 position) {
  // The old hero is destroyed at once, so he is gone before the new one is spawned.
  if (Facade::Player) Hero().Object().DestroyNow();
  Spawn("Hero", position);
  Step(SettlingTime);
  Hero().Health()->Restore();
}

InputDevice& HeroTest::DeviceOf(ControlId control) {
  Ref<InputDevice>& device = _devices[control.Kind];
  if (!device) device = &Input::Connect({.Kind = control.Kind, .Name = "test"});
  return *device;
}

void HeroTest::Tap(ControlId control) {
  Hold(control);
  Step();
  // The release is only queued, so the control counts as held until the next step.
  Release(control);
}

Ptr<IInventoryItem> HeroTest::Give(std::string_view item) {
  Reward reward(Load<ItemData>(item));
  reward.ItemDurability = 1;
  // at(0) throws std::out_of_range if the receiver hands back no item.
  return Facade::RewardsReceiver->Receive(reward).at(0);
}

Ptr<IInventoryItem> HeroTest::Wear(std::string_view item) {
  const auto given = Give(item);
  Hero().Equipment().Equip(given);
  Step(SettlingTime);
  return given;
}

SceneObject& HeroTest::Box(Vec3 center, Vec3 size, Quat rotation) {
  SceneObject& box = Create("box");
  box.Tf().SetPose(center, rotation);
  box.Add<BoxCollider>().SetSize(size);
  return box;
}

Health& HeroTest::Dummy(Vec3 position) {
  SceneObject& dummy = Create("dummy");
  dummy.SetLayer(Layers::Index("enemy-controller"));
  dummy.Tf().SetPosition(position);
  auto& body = dummy.Add<CharacterController>();
  body.SetCenter(Vec3::Up);
  body.SetRadius(0.4f);
  auto& health = dummy.Add<Health>();
  health.SetMaxValue(1000);
  health.Restore();
  return health;
}
