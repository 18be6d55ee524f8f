// How far the clip of a state has played, in its own seconds.
#pragma once
#include <optional>

#include "engine/animation/animator.hpp"

inline std::optional<float> ClipTimeIn(const StateInfo& playing, std::span<const ClipUse> clips, Name state) {
  if (!playing.Is(state) || clips.empty() || !clips.front().Clip) return std::nullopt;
  return playing.NormalizedTime * clips.front().Clip->Length;
}

// None while another state plays on the first layer.
inline std::optional<float> ClipTime(const Animator& animator, Name state) {
  return ClipTimeIn(animator.Current(0), animator.CurrentClips(0), state);
}

// Likewise, but during a fade it is the state that comes which counts.
inline std::optional<float> NewestClipTime(const Animator& animator, Name state) {
  if (!animator.InTransition(0)) return ClipTime(animator, state);
  return ClipTimeIn(animator.Next(0), animator.NextClips(0), state);
}
