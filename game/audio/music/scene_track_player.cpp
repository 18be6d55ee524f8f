/*
 * Loads the clip of an enabled player, pushes it on the stack that StackOf chooses, and removes it
 * by key when the player is disabled.
 */
#include "game/audio/music/scene_track_player.hpp"

#include "game/audio/music/track_stack.hpp"
#include "game/audio/optional_loads.hpp"

REGISTER_TYPE(MusicPlayer);
REGISTER_TYPE(AmbientPlayer);

void MusicPlayer::Describe(Fields& f) {
  f("clip", _clip, Fill::Required);
  f("key", _key);
}
void AmbientPlayer::Describe(Fields& f) {
  f("music", _clip, Fill::Required);
  f("key", _key);
  f("volumeScaler", _volumeScaler);
}

Task<> SceneTrackPlayer::LoadAndPush() {
  co_await WhenOptionalLoadsMayBegin();
  if (!Alive()) co_return;
  const Ptr<SoundClip> clip = co_await _clip.Load().Wait();
  // The player may have been disabled during the load. OnDisabled has then already run, so a track
  // pushed now would stay on the stack.
  if (!Alive() || !Running() || !SoundManager::Instance) co_return;
  StackOf(*SoundManager::Instance).Push(_key, {.clip = clip, .volumeScaler = _volumeScaler});
}

void SceneTrackPlayer::OnDisabled() {
  if (SoundManager::Instance) StackOf(*SoundManager::Instance).Remove(_key);
}

// If two players have the same key, the second isn't heard, and removes the first one's track when it is disabled.
void SceneTrackPlayer::Validate(Checker& check) const {
  if (!Object().InScene()) return;
  // The count includes this player, so 1 means that its key is unique. Players of different
  // classes may share a key, since they use different stacks.
  int players = 0;
  for (auto& root : Object().InScene()->Roots())
    for (auto other : root->FindAllBelow<SceneTrackPlayer>(true))
      players += &other->Class() == &Class() && other->_key == _key;
  check.Expect(players == 1,
               fmt::format("shares the key \"{}\" with another: both fall silent when one ends", _key.Text()));
}
