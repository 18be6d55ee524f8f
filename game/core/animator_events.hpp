// The timed events of an object's animations, for code.
#pragma once
#include "engine/animation/animation_event.hpp"
#include "engine/scene/component.hpp"

// Stands beside the animator. Clips call "Ev" with a text of their own, or one of the functions that mean just a text:
// "Strike", "Hit", "FootL", "FootR", "Land", "WeaponSwitch", "Shoot", "SetIsAir", "SetIsGround".
class AnimatorEvents : public Component, public AnimationReceiver {
 public:
  Event<const AnimationEvent&> EventFired;

  void Signal(Name text);               // raises an event that has nothing but this text
  Task<> WaitForEvent(Name eventName);  // the next one with this text, however long that takes

  bool OnAnimationEvent(Name function, const AnimationEvent& event) override;
};
