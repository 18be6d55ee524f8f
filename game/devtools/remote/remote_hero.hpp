// Plays the hero through a virtual gamepad, as thumbs would: nothing that he does here takes another way than a
// player's.
#pragma once
#include <string>

#include "engine/scene/scene_object.hpp"

class OnScreenControl;
class Player;

// One routine has the controls at a time: another one, or Stop, ends it. Each gives a line that says how it went.
class RemoteHero : public Entity {
 public:
  explicit RemoteHero(Component& bridge);

  Task<std::string> WalkAsync(Vec3 direction, float metres);
  Task<std::string> WanderAsync(float seconds);
  Task<std::string> AttackAsync(int count);
  Task<std::string> PressAsync(std::string control);                             // "buttonWest", "dpad/up"
  Task<std::string> GoToAsync(Ref<Transform> target, float near, bool attacks);  // round what is in the way
  void Stop();

  static Player& RequireHero();  // throws unless he lives

 private:
  CancelToken Begin();
  void End(CancelToken run);
  Task<> Tap(Ref<OnScreenControl> button);
  void Steer(Vec3 worldDirection);

  Ref<SceneObject> _controls;  // the gamepad is there while this is active
  Ref<OnScreenControl> _stick, _lightAttack, _anyButton;
  CancelSource _cancellation;
};
