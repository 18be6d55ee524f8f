// The real hero on flat ground, seen by a camera that looks north, and a gamepad in the test's hands.
#pragma once
#include "engine/input/input.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/player.hpp"
#include "tests/game/support/game_test.hpp"

class IInventoryItem;

// The hero stands at the origin and faces +z, which is up on the stick. The ground is 80 m across, with its top at 0,
// and can be navigated. When a test begins, the hero wears nothing, and his pools are full.
class HeroTest : public GameTest {
 public:
  static constexpr ControlId LightAttack = PadControl::ButtonEast, HeavyAttack = PadControl::RightShoulder,
                             Dodge = PadControl::ButtonNorth, Block = PadControl::LeftShoulder,
                             Interact = PadControl::ButtonWest, Sprint = PadControl::LeftStickPress,
                             Drink = PadControl::DpadUp, Modifier = PadControl::RightTrigger;

  static Player& Hero() { return *Facade::Player; }
  static Vec3 Position() { return Hero().Tf().Position(); }
  static std::string_view Playing(int layer = 0) { return Hero().Animator()->GetCurrentAnimation(layer).Text(); }

  // Any control of gamepad, keyboard or mouse. It takes effect with the next step.
  void Hold(ControlId control, float value = 1) { Input::Queue(DeviceOf(control), control, value); }
  void Release(ControlId control) { Hold(control, 0); }
  void Push(Vec2 direction, ControlId stick = PadControl::LeftStick) {
    Input::Queue(DeviceOf(stick), stick, direction);
  }
  void Tap(ControlId control);  // presses it, steps one frame and releases it

  // `item` is an address. A frame later the hero automatically puts on the first piece of each kind, except jewellery.
  static Ptr<IInventoryItem> Give(std::string_view item);  // adds it to the hero's inventory
  static Ptr<IInventoryItem> Wear(std::string_view item);  // also equips it, and steps 0.1 s for its model to appear

  static SceneObject& Box(Vec3 center, Vec3 size, Quat rotation = {});  // solid scenery
  // A target with 1000 hit points, on the enemies' layer. It has no CharacterBase, so no statuses.
  static Health& Dummy(Vec3 position);

 protected:
  void SetUp() override;
  void TearDown() override;
  void SpawnHero(Vec3 position = {});  // replaces the present hero

 private:
  InputDevice& DeviceOf(ControlId control);  // connected when it is first used
  Table<DeviceKind, Ref<InputDevice>> _devices;
};
