#include "engine/sound/sound_voices.hpp"

#include "engine/core/frame_loop.hpp"
#include "engine/sound/sound_listener.hpp"
#include "engine/sound/sound_source.hpp"

static std::vector<SoundSource*> playing;

static std::unique_ptr<SoundPort>& Port() {
  static auto& port = *new std::unique_ptr<SoundPort>;
  return port;
}
void Sound::SetPort(std::unique_ptr<SoundPort> port) { Port() = std::move(port); }

void SoundVoices::Add(SoundSource& source) { playing.push_back(&source); }
void SoundVoices::Remove(SoundSource& source) { std::erase(playing, &source); }

void SoundVoices::Advance(double seconds) {
  std::erase_if(playing, [&](SoundSource* source) {
    source->Advance(seconds);
    source->_isListed = source->IsPlaying();
    return !source->_isListed;
  });
}

const std::vector<VoiceView>& SoundVoices::Collect() {
  static std::vector<VoiceView> views;
  views.clear();
  const auto listener = SoundListener::Current();
  for (SoundSource* source : playing) {
    const Vec3 way = listener ? listener->DirectionToLocal(source->Tf().Position() - listener->Position()) : Vec3();
    const float share = Clamp01(source->SpatialShare);
    const auto mixed = SoundMixer::Through(source->Output.Get());
    const float gain = source->Volume * mixed.Gain * Lerp(1, source->GainAt(Length(way)), share);
    for (auto& voice : source->_voices)
      if (voice.Time >= 0 && voice.Clip && gain * voice.Volume > 1e-4f)
        views.push_back({.Id = voice.Id,
                         .Priority = source->Priority,
                         .Clip = voice.Clip.Get(),
                         .Time = voice.Time,
                         .Pitch = source->Pitch,
                         .Gain = gain * voice.Volume,
                         .Lowpass = mixed.Lowpass,
                         .Loops = voice.IsMain && source->Loop,
                         .Echoes = source->Echoes,
                         .Direction = Normalized(way) * share});
  }
  std::ranges::sort(views, {},
                    [](const VoiceView& voice) { return std::tuple(voice.Priority, -voice.Gain, voice.Id); });
  return views;
}

static const FrameSystem advance{Phase::PreUpdate, 0, [] { SoundVoices::Advance(Time::Delta(Clock::Real)); }};
static const FrameSystem play{Phase::Drawing, 1100, [] {
                                if (Port()) Port()->Play(SoundVoices::Collect());
                              }};
