/*
 * Runs one coroutine that puts the clips on the music stack one at a time, each under its asset
 * key, with a random silence after each. The order is shuffled again after every round.
 */
#include "game/audio/music/loop_music_player.hpp"

#include "game/audio/music/shuffled_clips.hpp"
#include "game/audio/music/track_stack.hpp"
#include "game/audio/optional_loads.hpp"

REGISTER_TYPE(LoopMusicPlayer);

void LoopMusicPlayer::Describe(Fields& f) { f("music", _music); }

Task<> LoopMusicPlayer::PlayForEver() {
  // If no set reference remains, the loop below never starts and the coroutine ends.
  std::erase_if(_music, [](auto& reference) { return !reference.IsSet(); });
  co_await Wait::Seconds(ShuffledClips::FirstSilence, this);
  co_await WhenOptionalLoadsMayBegin();
  while (!SoundManager::Instance) co_await Wait::NextFrame(this);

  const Ref<SoundManager::LoopMusicPlayer> stack = SoundManager::Instance->MusicPlayer.get();
  while (!_music.empty()) {
    for (auto& reference : ShuffledClips::Shuffled(_music)) {
      const Ptr<SoundClip> clip = co_await reference.Load().Wait();
      if (!Alive()) co_return;
      while (!Running()) co_await Wait::NextFrame(this);  // while it is disabled
      stack->Push(reference.Key(), {.clip = clip});
      // Waits until the clip has to start fading out, so that the fade is over when the clip ends.
      co_await Wait::Seconds(std::max(clip->Length() - stack->BlendDuration, 0.), this);
      // The stack loops a single clip, so without this it would start again. If RemoveClips has
      // already taken the key away, nothing happens.
      stack->Remove(reference.Key());
      co_await Wait::Seconds(ShuffledClips::RandomSilence(), this);
    }
  }
}

void LoopMusicPlayer::RemoveClips() const {
  if (!SoundManager::Instance) return;
  for (auto& reference : _music) SoundManager::Instance->MusicPlayer->Remove(reference.Key());
}
