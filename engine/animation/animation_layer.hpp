// One layer of an animator: the state that plays, and the one into which it fades.
#pragma once
#include "engine/animation/animator_controller.hpp"
#include "engine/animation/body_pose.hpp"

struct PlayingState {
  const AnimatorState* State = nullptr;
  double Time = 0, Before = 0;  // normalised: now, and when this step began
};

struct AnimationLayer {
  PlayingState Current, Next;
  float FadeTime = 0, FadeLength = 0;
  float Weight = 1;

  BodyPose Shown;  // by the last pose
  BodyPose Left;   // what was shown when a fade was cut short by another
  bool HasLeft = false;

  ClipUse Uses[2];

  const PlayingState& Newest() const { return Next.State ? Next : Current; }
  float Share() const { return Next.State ? Clamp01(FadeTime / FadeLength) : 0; }  // of the next
};
