// Unlocks a layer, so that it accepts the next state before the current one has ended.
#pragma once
#include "game/animation/character_animator.hpp"

inline bool IsPlaying(const ITransitionResult& request) { return !request.ExitSuccess().Done(); }

// Ends the lock of this request. A request that has replaced it keeps its own lock.
inline void Unlock(CharacterAnimator& animator, const ITransitionResult& request) {
  if (IsPlaying(request)) animator.SetLocked(false, request.AnimationData().Layer);
}
