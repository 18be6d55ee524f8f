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

  BodyPose Shown;        // the last pose
  float Covers = 0;      // how much Shown covers the layers below, from 0 to 1
  BodyPose Left;         // the pose when another state interrupted a fade, or when a state began without a fade
  bool HasLeft = false;  // this fade starts from Left instead of the current state
  float CatchingUp = 0;  // seconds until the body has moved from Left to a state that began with a fade of 0 s
  float LeftCovers = 0;

  ClipUse Uses[2];

  const PlayingState& Newest() const { return Next.State ? Next : Current; }
  float Share() const { return Next.State ? Clamp01(FadeTime / FadeLength) : 0; }  // weight of the next state
};
