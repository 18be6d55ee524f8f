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

  BodyPose Shown;        // by the last pose
  float Covers = 0;      // and how much of the layers below it that hid
  BodyPose Left;         // what was shown when a fade was cut short by another, or when a state began without one
  bool HasLeft = false;  // it takes the place of the current state in this fade
  float CatchingUp = 0;  // the seconds in which the body still leaves it for a state that is already there
  float LeftCovers = 0;

  ClipUse Uses[2];

  const PlayingState& Newest() const { return Next.State ? Next : Current; }
  float Share() const { return Next.State ? Clamp01(FadeTime / FadeLength) : 0; }  // of the next
};
