/*
 * Plays a shout only when the gap shared by all summoned skeletons and the skeleton's own gap have
 * both passed.
 */
#include "game/enemies/humanoids/skeletons/summoned_skeleton_voice.hpp"

#include "engine/core/start_up.hpp"
#include "game/audio/sound_manager.hpp"

START_UP(ResetStatics, &SummonedSkeletonVoice::ResetShared);

void SummonedSkeletonVoice::Shout(Vec3 position, Ref<AudioEffect> sfx) {
  // The sound is checked first, so that a missing one doesn't use up the gaps.
  if (sfx && TryShout(Time::Now())) SoundManager::PlaySfx(position, sfx, false, Volume);
}

bool SummonedSkeletonVoice::TryShout(double now) {
  if (now - _lastShout < SharedGap || now - _ownLastShout < OwnGap) return false;
  _lastShout = _ownLastShout = now;
  return true;
}
