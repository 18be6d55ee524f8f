// What clips and timelines send at given moments: a blow lands, a foot touches the ground.
#pragma once
#include "engine/core/name.hpp"
#include "engine/core/ref.hpp"

class AnimationClip;
class Animator;

struct AnimationEvent {
  Name Function, Text;  // case-sensitive: "hit" and "Hit" are two events
  int Integer = 0;
  float Number = 0, Time = 0;
  Ref<Entity> Object;

  const AnimationClip* Clip = nullptr;  // only events of clips have a Clip, Weight and Source
  float Weight = 0;                     // the clip's weight in a fade, less while parameters hardly move the body
  Ref<Animator> Source;
};

// An interface for components on the animator's object, or on a timeline's target. Each event goes to all of them, in
// component order.
struct AnimationReceiver {
  virtual ~AnimationReceiver() = default;
  virtual bool OnAnimationEvent(Name function, const AnimationEvent& event) = 0;  // true if it knows the function
};
