// Now and then plays one of its clips in place of the scene's music.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"

class SoundClip;

class LoopMusicPlayer : public Component {
 public:
  void OnFirstFrame() override { PlayForEver().Detach(); }
  void OnDisabled() override { RemoveClips(); }  // the next clip waits until it is enabled again
  void OnDestroyed() override { RemoveClips(); }
  void Describe(Fields& f) override;

 private:
  Task<> PlayForEver();
  void RemoveClips() const;
  std::vector<AssetRef<SoundClip>> _music;
};
