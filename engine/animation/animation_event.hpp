// What clips tell at their keyed moments: a blow lands, a foot touches the ground.
#pragma once
#include "engine/core/name.hpp"
#include "engine/core/ref.hpp"

class AnimationClip;
class Animator;

struct AnimationEvent {
  Name Function, Text;  // letter case counts: "hit" and "Hit" are two events
  int Integer = 0;
  float Number = 0, Time = 0;
  Ref<Entity> Object;

  const AnimationClip* Clip = nullptr;  // these three are empty if code made the event
  float Weight = 0;                     // how much the clip counted in the pose
  Ref<Animator> Source;
};

// Components on the animator's object, which are asked in their order by the function that the clip names.
struct AnimationReceiver {
  virtual ~AnimationReceiver() = default;
  virtual bool OnAnimationEvent(Name function, const AnimationEvent& event) = 0;  // whether there is such a function
};
