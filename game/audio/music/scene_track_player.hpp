// Components that keep one clip on a stack of the sound manager while they are enabled.
#pragma once
#include "game/audio/sound_manager.hpp"

// Ties a track to the enabled state of a component: enabling starts a detached load and push,
// disabling removes the track by its key. The subclasses supply the stack and a default key, which
// content can replace.
class SceneTrackPlayer : public Component {
 public:
  void OnEnabled() override { LoadAndPush().Detach(); }
  void OnDisabled() override;
  void Validate(Checker& check) const override;

 protected:
  explicit SceneTrackPlayer(Name key) : _key(key) {}
  virtual SoundManager::LoopMusicPlayer& StackOf(SoundManager& manager) const = 0;

  AssetRef<SoundClip> _clip;
  Name _key;
  // Only AmbientPlayer reads this from content; for MusicPlayer it stays 1.
  float _volumeScaler = 1;

 private:
  Task<> LoadAndPush();
};

class MusicPlayer final : public SceneTrackPlayer {
 public:
  MusicPlayer() : SceneTrackPlayer("music") {}
  void Describe(Fields& f) override;

 private:
  SoundManager::LoopMusicPlayer& StackOf(SoundManager& manager) const override { return *manager.MusicPlayer; }
};

class AmbientPlayer final : public SceneTrackPlayer {
 public:
  AmbientPlayer() : SceneTrackPlayer("ambient") {}
  void Describe(Fields& f) override;

 private:
  SoundManager::LoopMusicPlayer& StackOf(SoundManager& manager) const override { return *manager.AmbientPlayer; }
};
