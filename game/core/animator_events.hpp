// Raises the timed events of an object's animations for code that listens or waits.
#pragma once
#include "engine/animation/animation_event.hpp"
#include "engine/scene/component.hpp"

// Add it to the animator's object. An animation clip raises an event by calling the function "Ev" with any text, or one
// of these functions, whose name becomes the text: "Strike", "Hit", "FootL", "FootR", "Land", "WeaponSwitch", "Shoot",
// "SetIsAir", "SetIsGround".
class AnimatorEvents : public Component, public AnimationReceiver {
 public:
  Event<const AnimationEvent&> EventFired;

  void Signal(Name text);               // raises an event with this text and no other data
  Task<> WaitForEvent(Name eventName);  // ends at the next event with this text; has no timeout

  bool OnAnimationEvent(Name function, const AnimationEvent& event) override;
};
