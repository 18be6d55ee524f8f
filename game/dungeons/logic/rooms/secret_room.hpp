// How a secret room is opened: by breaking its wall, or by a hidden lever that sinks the wall into the ground.
#pragma once
#include <string_view>

#include "engine/core/guid.hpp"

enum class SecretOpening { BreakableWall, HiddenLever };

namespace SecretRoomPlan {
SecretOpening Roll(const Guid& blockGuid, std::string_view key);
}

// The motion of a wall that slides down; times are seconds since it began to move.
class SecretWallSlide {
 public:
  SecretWallSlide(float depth, float seconds, float fadeSeconds);

  float Depth() const { return _depth; }
  float Seconds() const { return _seconds; }
  float FadeSeconds() const { return _fadeSeconds; }

  float Progress(float time) const;
  float Sunk(float time) const { return _depth * Progress(time); }  // metres
  bool IsRevealed(float time) const { return time >= _seconds * 0.5f; }
  bool IsDone(float time) const { return time >= _seconds; }
  float Volume(float time) const;  // of the grinding, which fades out at the end

 private:
  float _depth, _seconds, _fadeSeconds;
};
