// A stack of tracks, of which only the last one pushed is heard. The sound manager has one for music and one for
// ambience.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/sound/mixer.hpp"
#include "engine/sound/sound_clip.hpp"
#include "game/audio/sound_manager.hpp"

class SoundManager::LoopMusicPlayer : public Entity {
 public:
  // One clip that loops, or a playlist that repeats: shuffled, with long silences between the clips.
  //   manager.MusicPlayer->Push("boss-battle-music", {.clipReference = _music, .BlendIn = 2});
  struct TrackDefinition {
    Ptr<SoundClip> clip = {};
    AssetRef<SoundClip> clipReference = AssetRef<SoundClip>();
    std::string clipAddress = {};
    std::vector<Ptr<SoundClip>> playlist = {};
    std::vector<AssetRef<SoundClip>> playlistReferences = {};
    std::vector<std::string> playlistAddresses = {};

    float volumeScaler = 1;
    std::optional<float> BlendIn = {}, BlendOut = {};  // by default BlendDuration
    Ptr<MixerGroup> OutputMixerGroup = {};             // by default that of the channel

    bool IsSingleClip() const;
    bool IsPlaylist() const;
  };

  LoopMusicPlayer(SoundManager& manager, std::string name, SoundChannel& channel, float blendDuration);

  void Push(SourceKey key, TrackDefinition trackDefinition);  // does nothing if the key is on the stack
  void Remove(SourceKey key);
  void Clear();

  SoundChannel& Channel;
  const float BlendDuration;

 private:
  class TrackData;
  class SingleTrackData;
  class PlaylistTrackData;
  struct KeyedTrack {
    SourceKey Key;
    Ptr<TrackData> Track;
  };

  Task<> PlayTopAfter(TrackData& leaving);
  Task<> BlendTo(Ptr<SoundClip> clip, float volumeScaler = 1, bool loop = true, std::optional<float> blendDuration = {},
                 Ptr<MixerGroup> output = {});
  Ref<SoundSource> Instantiate() const;

  const std::string _name;
  Transform& _parent;
  Ref<SoundSource> _active, _blend;  // the one that is heard, and the one that fades in
  Tween _blender;
  std::vector<KeyedTrack> _tracks;  // the top one last
  int _changes = 0;                 // grows whenever the top track is covered or removed
};
