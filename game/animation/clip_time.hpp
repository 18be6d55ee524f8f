// These return how far the clip of a state has played, in seconds of the clip.
#pragma once
#include <optional>

#include "engine/animation/animator.hpp"

inline std::optional<float> ClipTimeIn(const StateInfo& playing, std::span<const ClipUse> clips, Name state) {
  if (!playing.Is(state) || clips.empty() || !clips.front().Clip) return std::nullopt;
  return playing.NormalizedTime * clips.front().Clip->Length;
}

// Nullopt while another state plays on the first layer.
inline std::optional<float> ClipTime(const Animator& animator, Name state) {
  return ClipTimeIn(animator.Current(0), animator.CurrentClips(0), state);
}

// The same, but during a fade the state that is faded in counts.
inline std::optional<float> NewestClipTime(const Animator& animator, Name state) {
  if (!animator.InTransition(0)) return ClipTime(animator, state);
  return ClipTimeIn(animator.Next(0), animator.NextClips(0), state);
}
