/*
 * Keeps a list of keyed tracks and plays the last one through two sources that take turns in a
 * cross-fade. Push and Remove change the list at once; if that changes the top, PlayTopAfter stops
 * the old track, waits for its fade and starts the new one. Each track plays in a coroutine with
 * its own cancel token. All tracks of a stack fade through the same BlendTo, so a new blend takes
 * the place of one that is still running.
 */
#include "game/audio/music/track_stack.hpp"

#include "engine/core/log.hpp"
#include "engine/scene/scene.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/tween/tweens.hpp"
#include "game/audio/music/shuffled_clips.hpp"

using TrackStack = SoundManager::LoopMusicPlayer;

// Push asks this first, so a definition with both a clip and a playlist plays the clip.
bool TrackStack::TrackDefinition::IsSingleClip() const { return clip || clipReference.IsSet() || !clipAddress.empty(); }

// One usable entry is enough. PlaylistTrackData drops the unusable ones by the same test, so its
// list is never empty and the modulo in its Run is valid.
bool TrackStack::TrackDefinition::IsPlaylist() const {
  return std::ranges::any_of(playlist, [](auto& one) { return bool(one); }) ||
         std::ranges::any_of(playlistReferences, &AssetKey::IsSet) ||
         std::ranges::any_of(playlistAddresses, [](auto& address) { return !address.empty(); });
}

// The playback of one stack entry. It outlives being covered: Play cancels the previous run and
// starts Run afresh when the track is on top again.
class TrackStack::TrackData : public Shared {
 public:
  TrackData(TrackStack& player, TrackDefinition definition) : _player(&player), _definition(std::move(definition)) {}

  void Play() {
    _playing.Cancel();
    _playing = CancelSource::Linked(this, _player);
    Run(_playing).Detach();
  }
  Task<> Stop() {
    _playing.Cancel();  // a clip that is still loading doesn't begin
    return FadeOut();
  }

 protected:
  virtual Task<> Run(CancelToken playing) = 0;
  Task<> FadeIn(Ptr<SoundClip> clip, bool loop) const {
    return _player->BlendTo(clip, _definition.volumeScaler, loop, _definition.BlendIn, _definition.OutputMixerGroup);
  }
  // Blending to a null clip lets the present one fade while nothing replaces it.
  Task<> FadeOut() const { return _player->BlendTo({}, 1, true, _definition.BlendOut, _definition.OutputMixerGroup); }

  const Ref<TrackStack> _player;
  const TrackDefinition _definition;

 private:
  CancelSource _playing;
};

class TrackStack::SingleTrackData final : public TrackData {
 public:
  using TrackData::TrackData;

 private:
  // The clip itself comes first, then the reference, then the address. A failed load is logged and
  // the next key is tried; if none works, the blend goes to silence. The result stays in _clip, so
  // a later run doesn't load it again.
  Task<> Run(CancelToken playing) override {
    if (!_clip) _clip = _definition.clip;
    for (const std::string& key : {_definition.clipReference.Key(), _definition.clipAddress}) {
      if (_clip || key.empty()) continue;
      try {
        _clip = co_await Assets::Load<SoundClip>(key).Wait();
      } catch (const std::exception& error) { Log::Exception(error); }
    }
    // The track may have been stopped while the clip was loading; fading in now would disturb the
    // track that followed it.
    if (!playing.Cancelled()) co_await FadeIn(_clip, true);
  }

  Ptr<SoundClip> _clip;
};

class TrackStack::PlaylistTrackData final : public TrackData {
 public:
  PlaylistTrackData(TrackStack& player, TrackDefinition definition) : TrackData(player, std::move(definition)) {
    std::vector<Entry> all;
    for (auto& clip : _definition.playlist) all.push_back({clip, ""});
    for (auto& reference : _definition.playlistReferences) all.push_back({nullptr, reference.Key()});
    for (auto& address : _definition.playlistAddresses) all.push_back({nullptr, address});
    std::erase_if(all, [](Entry& entry) { return !entry.Clip && entry.Key.empty(); });
    // The order is drawn once, when the track is pushed, so each repeat and each new run plays the
    // clips in the same order.
    _randomOrder = ShuffledClips::Shuffled(all);
  }

 private:
  struct Entry {
    Ptr<SoundClip> Clip;
    std::string Key;  // for loading the clip when its turn comes
  };

  Task<> Run(CancelToken playing) override {
    co_await Wait::Seconds(_justAdded ? ShuffledClips::FirstSilence : ShuffledClips::RandomSilence(), playing);
    _justAdded = false;
    for (size_t next = 0;; next = (next + 1) % _randomOrder.size()) {
      Entry& entry = _randomOrder[next];
      // The loaded clip is kept in the entry, so each clip is loaded once for the life of the
      // track.
      if (!entry.Clip) entry.Clip = co_await Assets::Load<SoundClip>(entry.Key).Wait();
      if (playing.Cancelled()) co_return;
      const double untilFadeOut = std::max(entry.Clip->Length() - _player->BlendDuration, 0.);
      // Without looping, since the playlist goes on to another clip after this one.
      co_await FadeIn(entry.Clip, false);
      co_await Wait::Seconds(untilFadeOut, playing);
      co_await FadeOut();
      co_await Wait::Seconds(ShuffledClips::RandomSilence(), playing);
    }
  }

  std::vector<Entry> _randomOrder;
  bool _justAdded = true;
};

TrackStack::LoopMusicPlayer(SoundManager& manager, std::string name, SoundChannel& channel, float blendDuration)
    : Entity(&manager), Channel(channel), BlendDuration(blendDuration), _name(std::move(name)), _parent(manager.Tf()) {}

void TrackStack::Push(SourceKey key, TrackDefinition trackDefinition) {
  if (std::ranges::find(_tracks, key, &KeyedTrack::Key) != _tracks.end()) return;
  // Read before the new track is added, because that one then becomes the last. Without a covered
  // track there is nothing to fade out, and the new one starts at once.
  const Ptr<TrackData> covered = _tracks.empty() ? nullptr : _tracks.back().Track;
  if (trackDefinition.IsSingleClip()) {
    _tracks.push_back({key, Make<SingleTrackData>(*this, std::move(trackDefinition))});
  } else if (trackDefinition.IsPlaylist()) {
    _tracks.push_back({key, Make<PlaylistTrackData>(*this, std::move(trackDefinition))});
  } else {
    Log::Exception(std::invalid_argument("Unsupported track type"), this);
    return;
  }
  if (covered)
    PlayTopAfter(*covered).Detach();
  else
    _tracks.back().Track->Play();
}

void TrackStack::Remove(SourceKey key) {
  const auto found = std::ranges::find(_tracks, key, &KeyedTrack::Key);
  if (found == _tracks.end()) return;
  // Keeps the track alive after the erase, since it still has to be stopped.
  const Ptr<TrackData> track = found->Track;
  // Tested before the erase, which invalidates the iterator. A track below the top isn't playing,
  // so its removal needs no fade.
  const bool wasTop = found + 1 == _tracks.end();
  _tracks.erase(found);
  if (wasTop) PlayTopAfter(*track).Detach();
}

void TrackStack::Clear() {
  // Any PlayTopAfter that is still waiting for a fade now finds a different number and starts
  // nothing.
  ++_changes;
  for (auto& [key, track] : std::exchange(_tracks, {})) track->Stop().Detach();
  BlendTo({}).Detach();
}

// If the stack changes again meanwhile, that change ends this fade early and plays the new top track itself.
Task<> TrackStack::PlayTopAfter(TrackData& leaving) {
  const Ref<TrackData> next = _tracks.empty() ? nullptr : _tracks.back().Track;
  // Example: a removal gets number 5, and a push during its fade raises _changes to 6. When the
  // removal resumes, 5 no longer matches, and only the push starts its track.
  const int change = ++_changes;
  co_await leaving.Stop();
  if (next && change == _changes) next->Play();
}

Ref<SoundSource> TrackStack::Instantiate() const {
  auto& source = _parent.Object().InScene()->Create(_name, &_parent).Add<SoundSource>();
  source.PlayOnWake = source.Echoes = false;
  source.SpatialShare = 0;
  source.Loop = true;
  // The smallest number is the most important, so that music isn't dropped in favour of effects.
  source.Priority = 0;
  source.Output = Channel.Group;
  return &source;
}

// Fades _blend in and _active out, then swaps them, so that between blends _active is the one that
// is heard. Both sources are created at the first call.
Task<> TrackStack::BlendTo(Ptr<SoundClip> clip, float volumeScaler, bool loop, std::optional<float> blendDuration,
                           Ptr<MixerGroup> output) {
  if (!_active) _active = Instantiate();
  if (!_blend) _blend = Instantiate();
  // The wanted clip is already on _active. If no blend is running, it simply plays on.
  if (clip && _active->Clip == clip && _active->IsPlaying()) {
    if (!_blender.Playing()) co_return;
    std::swap(_active, _blend);  // the clip was fading out: it fades in again from its present volume
  } else {
    _blend->Clip = clip;
    _blend->Volume = 0;
    if (clip)
      _blend->Play();
    else
      _blend->Stop();
  }
  _blend->Loop = loop;
  _blend->Output = output ? output : Channel.Group;

  // Holds the two sources and their starting volumes by value, because the members can be swapped
  // while the tween lives. With outFrom 0.8 and volumeScaler 0.6, a new clip is at 0.3 and the old
  // one at 0.4 when t is 0.5.
  auto fade = [in = _blend, out = _active, inFrom = _blend->Volume, outFrom = _active->Volume, volumeScaler](float t) {
    in->Volume = Lerp(inFrom, volumeScaler, t);
    out->Volume = Lerp(outFrom, 0, t);
  };
  auto finish = [this] {
    // At this point _active is still the source that has faded out. It is emptied before the swap
    // and becomes the spare for the next blend.
    _active->Stop();
    _active->Clip = nullptr;
    std::swap(_active, _blend);
  };
  const Tween blender = Tweens::Value(this, 0.f, 1.f, blendDuration.value_or(BlendDuration), fade)
                            .On(Clock::Unscaled)
                            .OnDone(this, finish);
  // The earlier blend has to end here, or two tweens would set the volumes of the same sources.
  std::exchange(_blender, blender).Kill();
  co_await blender;
}
