// What one layer of an animator shows. A state that begins without a fade is there at once, and the body follows it
// within a few frames.
#pragma once
#include <algorithm>

#include "engine/animation/body_pose.hpp"
#include "engine/core/frame_loop.hpp"

class FollowingPose {
 public:
  float Covers = 0;  // how much of the layers below it that hides

  void Leave(const BodyPose& shown) {
    _left = shown;
    _leftCovers = Covers;
    _seconds = Seconds;
  }
  void Arrive() { _seconds = 0; }  // a fade follows on its own

  void Follow(BodyPose& pose, float covers) {
    _seconds = std::max(_seconds - float(Time::Delta(Clock::Unscaled)), 0.f);
    const float ahead = 1 - _seconds / Seconds, share = ahead * ahead * (3 - 2 * ahead);
    if (_seconds > 0 && _leftCovers > 0) pose = covers > 0 ? Mix(_left, pose, share) : _left;
    Covers = _seconds > 0 ? Lerp(_leftCovers, covers, share) : covers;
  }

 private:
  static constexpr float Seconds = 0.08f;
  BodyPose _left;
  float _leftCovers = 0, _seconds = 0;
};
