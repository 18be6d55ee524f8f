// Puts a playlist on the music stack in its first frame, and removes it when destroyed, not when disabled.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"

class SoundClip;

class PlaylistMusicPlayer : public Component {
 public:
  void OnFirstFrame() override { PushPlaylist().Detach(); }
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  Task<> PushPlaylist();
  std::vector<AssetRef<SoundClip>> _music;
};
