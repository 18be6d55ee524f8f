// Letting the next state in before one's own has ended.
#pragma once
#include "game/animation/character_animator.hpp"

inline bool IsPlaying(const ITransitionResult& request) { return !request.ExitSuccess().Done(); }

// Ends the lock of this request. Another that has taken its place keeps its own.
inline void Unlock(CharacterAnimator& animator, const ITransitionResult& request) {
  if (IsPlaying(request)) animator.SetLocked(false, request.AnimationData().Layer);
}
