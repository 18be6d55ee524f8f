// Assets that name music without loading it.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"

class SoundClip;

class SingleMusicContainer : public Asset {
 public:
  AssetRef<SoundClip> Clip;
  void Describe(Fields& f) override;
};

class PlaylistMusicContainer : public Asset {
 public:
  std::vector<AssetRef<SoundClip>> Clips;
  void Describe(Fields& f) override;
};
