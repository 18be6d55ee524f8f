/*
 * Waits for the sound manager, then pushes the whole list as a single track under one fixed key.
 */
#include "game/audio/music/playlist_music_player.hpp"

#include "game/audio/music/track_stack.hpp"

REGISTER_TYPE(PlaylistMusicPlayer);

static constexpr SourceKey TrackKey = "music";

void PlaylistMusicPlayer::Describe(Fields& f) { f("music", _music); }

Task<> PlaylistMusicPlayer::PushPlaylist() {
  while (!SoundManager::Instance) co_await Wait::NextFrame(this);
  // If no reference is set, Push logs an error and adds nothing.
  SoundManager::Instance->MusicPlayer->Push(TrackKey, {.playlistReferences = _music});
}

void PlaylistMusicPlayer::OnDestroyed() {
  if (SoundManager::Instance) SoundManager::Instance->MusicPlayer->Remove(TrackKey);
}
