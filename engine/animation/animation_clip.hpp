// What a state plays: how long it takes, what it tells at which moment, and how it moves the body.
#pragma once
#include <string_view>
#include <vector>

#include "engine/animation/animation_event.hpp"
#include "engine/core/shared.hpp"
#include "engine/math/vector.hpp"

// A speed: fixed, or so much for each unit of a float parameter of the animator.
struct ClipRate {
  float Value = 0;
  Name By;
};

// Drives a float parameter while the clip plays: straight lines between (seconds, value).
struct ClipCurve {
  Name Parameter;
  std::vector<Vec2> Points;
  float At(float seconds) const;
};

class PoseSet;

class AnimationClip : public Shared {
 public:
  explicit AnimationClip(Name id) : Id(id) {}

  Name Id;
  float Length = 1;  // in seconds at speed 1
  bool Loops = false;
  std::vector<AnimationEvent> Events;  // by their time
  std::vector<ClipCurve> Curves;

  ClipRate Move[3];                    // metres a second along the body's own axes
  ClipRate Turn;                       // degrees a second, positive to the right
  Vec3 Travel;                         // metres from TravelFrom to TravelTo, gently at both ends
  float TravelTurn = 0;                // degrees in the same time
  float TravelFrom = 0, TravelTo = 1;  // shares of the length

  Name Pose;                   // what the body shows, in the controller's poses; none leaves it to the layers below
  bool IsMirrored = false;     // left and right are exchanged
  bool IsPlaceholder = false;  // empty, and stands for a clip that is loaded when it is needed

  // How the pose keeps time with the events, found out by the pose set that shows it.
  struct PoseTiming {
    Ref<const PoseSet> Of;
    const void* Move = nullptr;
    std::vector<Vec2> Times;  // (share of the clip, share of the pose)
  };
  mutable PoseTiming Timing;

  void SortEvents();  // after they were filled in: also tells them whose they are
  std::string LogName() const override { return std::string(Id.Text()); }
};

struct ClipUse {
  const AnimationClip* Clip = nullptr;
  float Weight = 0;
};
