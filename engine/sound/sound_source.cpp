#include "engine/sound/sound_source.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/sound/sound_voices.hpp"

REGISTER_TYPE(SoundSource);

static uint64_t lastVoice = 0;

void SoundSource::Describe(Fields& f) {
  f("clip", Clip);
  f("output", Output);
  f("volume", Volume);
  f("pitch", Pitch);
  f("priority", Priority);
  f("loop", Loop);
  f("playOnWake", PlayOnWake);
  f("echoes", Echoes);
  f("spatialShare", SpatialShare);
  f("minDistance", MinDistance);
  f("maxDistance", MaxDistance);
  f("rolloff", Rolloff);
}

void SoundSource::Validate(Checker& check) const {
  check.Expect(!Loop || !Clip || Clip->Loops, "goes round in a clip without \"loops\": its end is heard each time");
  check.Expect(!Clip || Output, "has no \"output\", so that no volume setting reaches it");
  check.Expect(MinDistance <= MaxDistance, "has a minDistance beyond its maxDistance");
}

void SoundSource::OnEnabled() {
  if (PlayOnWake) Play();
}
void SoundSource::OnDisabled() { Stop(); }

void SoundSource::Begin(Ptr<SoundClip> clip, double time, float volume, bool isMain) {
  if (!Running() || !clip) return;
  _voices.push_back({++lastVoice, std::move(clip), time, volume, isMain, Time::Frame()});
  if (!std::exchange(_isListed, true)) SoundVoices::Add(*this);
}

void SoundSource::Play(float delay) {
  std::erase_if(_voices, &Voice::IsMain);
  Begin(Clip, delay > 0 ? -double(delay) : _start, 1, true);
  _start = 0;
}
void SoundSource::PlayOver(Ptr<SoundClip> clip, float volume) { Begin(std::move(clip), 0, volume, false); }

void SoundSource::Stop() {
  _voices.clear();
  _start = 0;
  if (std::exchange(_isListed, false)) SoundVoices::Remove(*this);
}

const SoundSource::Voice* SoundSource::Main() const {
  auto main = std::ranges::find_if(_voices, &Voice::IsMain);
  return main == _voices.end() ? nullptr : &*main;
}

double SoundSource::Time() const { return Main() ? std::max(Main()->Time, 0.) : _start; }

void SoundSource::SetTime(double seconds) {
  const Voice* main = Main();
  if (!main) {
    _start = std::max(seconds, 0.);
    return;
  }
  auto& voice = _voices[size_t(main - _voices.data())];
  voice.Time = std::clamp(seconds, 0., voice.Clip ? voice.Clip->Length() : 0);
  voice.Id = ++lastVoice;  // a new id, so that the SoundPort starts it again at this time
}

int64_t SoundSource::Sample() const {
  const Ptr<SoundClip> clip = Main() ? Main()->Clip : Clip;
  return clip ? int64_t(Time() * clip->Rate() + 0.5) : 0;
}
void SoundSource::SetSample(int64_t sample) {
  const Ptr<SoundClip> clip = Main() ? Main()->Clip : Clip;
  if (clip) SetTime(double(sample) / clip->Rate());
}

void SoundSource::Advance(double seconds) {
  std::erase_if(_voices, [&](Voice& voice) {
    if (!voice.Clip) return true;
    if (voice.Begun == Time::Frame()) return false;  // it began after this frame's time had passed
    double left = seconds;
    if (voice.Time < 0) {
      left = std::max(left + voice.Time, 0.);
      voice.Time = std::min(voice.Time + seconds, 0.);
    }
    voice.Time += left * std::max(Pitch, 0.f);
    const double length = voice.Clip->Length();
    if (voice.Time < length - 1e-6) return false;
    if (!voice.IsMain || !Loop || length <= 0) return true;
    voice.Time = std::max(std::fmod(voice.Time, length), 0.);
    return false;
  });
}

float SoundSource::GainAt(float distance) const {
  if (distance <= MinDistance) return 1;
  if (distance >= MaxDistance) return 0;
  if (Rolloff == SoundRolloff::Linear) return (MaxDistance - distance) / (MaxDistance - MinDistance);
  const float last = MinDistance / MaxDistance;
  return (MinDistance / distance - last) / (1 - last);
}
