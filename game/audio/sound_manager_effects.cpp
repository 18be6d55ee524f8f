// Playing short sounds: by asset, clip, address or reference.
#include "engine/core/log.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/audio/optional_loads.hpp"
#include "game/audio/pools/looped_pool.hpp"
#include "game/audio/pools/recyclable_object_pool.hpp"

using Playing = SoundManager::Playing;

// The null checks are made here and in PlaySfx2D, so Play can take the effect by reference and run
// on an existing manager. The position given to Play also decides which pair of pools it draws
// from.
Playing SoundManager::PlaySfx(Vec3 position, Ref<AudioEffect> sfx, bool looped, float volumeScaler) {
  return sfx && Instance ? Instance->Play(*sfx, position, looped, volumeScaler) : nullptr;
}
Playing SoundManager::PlaySfx(Ref<AudioEffect> sfx, Vec3 position, bool looped, float volumeScaler) {
  return PlaySfx(position, sfx, looped, volumeScaler);
}
Playing SoundManager::PlaySfx2D(Ref<AudioEffect> sfx, bool looped, float volumeScaler) {
  return sfx && Instance ? Instance->Play(*sfx, std::nullopt, looped, volumeScaler) : nullptr;
}

// A sound without a position may belong to the interface, so its lifetime runs out even while the game is paused.
Playing SoundManager::Play(AudioEffect& sfx, std::optional<Vec3> position, bool looped, float volumeScaler) {
  // Effects are compared by address and not by content. While a timer for this effect runs, every
  // request for it is refused, whether looped or not, with a position or without.
  if (std::ranges::any_of(_threshold, [&](auto& timer) { return timer.Effect.Get() == &sfx; })) return nullptr;
  // The looped pools hand out a reference, so only GetPooled, which also weighs the effect's
  // priority, can lead to the null below.
  const Playing playing = looped ? &(position ? _looped3DPool : _loopedPool)->Get()
                                 : (position ? _threeDPool : _twoDPool)->GetPooled(sfx.Priority);
  if (!playing) return nullptr;
  if (position) playing->Tf().SetPosition(*position);
  // The timer starts only once a source has been found. A request that got none must not block the
  // next one.
  StartThresholdTimer(sfx);

  SoundSource& source = playing->Source();
  sfx.Play(source, volumeScaler);
  ValidateSourceOutput(source);
  // Written after sfx.Play, so the caller's choice stands whatever that call left in the source.
  source.Loop = looped;
  source.Echoes = position.has_value();
  if (!looped) {
    playing->ReleaseDelayed = true;
    // The lifetime must cover the slowest and latest playback that the effect can choose. With a
    // duration of 2 s, a lowest pitch of 0.5 and a longest delay of 1 s it is 2 / 0.5 + 1 = 5 s.
    // The floor of 0.01 prevents a division by zero.
    playing->RemainingLifetime =
        sfx.MaxDuration() / std::max(sfx.Pitch.MinValue, 0.01f) + (sfx.Delay ? sfx.Delay->MaxValue : 0);
    playing->IsLifetimeUnscaled = !position;
  }
  return playing;
}

// A bare clip has no AudioEffect, so no threshold timer is consulted or started, and repeats may
// overlap. Pitch, priority and output, which otherwise come with an effect, are set by hand.
Playing SoundManager::PlaySfx(Ptr<SoundClip> clip, Vec3 position, float volumeScaler, const SoundChannel* channel) {
  const Playing playing = clip && Instance ? Instance->_threeDPool->GetPooled(AudioEffect::DefaultPriority) : nullptr;
  if (!playing) return nullptr;
  playing->ReleaseDelayed = true;
  // Must be read before the clip is moved into the source below. The plain length is enough, as
  // the pitch is 1 and there is no delay.
  playing->RemainingLifetime = float(clip->Length());
  playing->Tf().SetPosition(position);

  SoundSource& source = playing->Source();
  source.Pitch = 1;
  source.Volume = volumeScaler;
  source.Priority = AudioEffect::DefaultPriority;
  source.Clip = std::move(clip);
  source.Output = channel && channel->Group ? channel->Group : Instance->ChannelFX.Group;
  source.Loop = false;
  source.Echoes = true;
  source.Play();
  Instance->ValidateSourceOutput(source);
  return playing;
}

// An output that belongs to another copy of the mixer is replaced by this mixer's group of the same name.
void SoundManager::ValidateSourceOutput(SoundSource& source) {
  if (!source.Output) return;
  // A group of this mixer matches its own name and is replaced by itself, so a right output stays
  // as it is. An output whose name no channel has is left alone, too.
  for (SoundChannel* channel : Channels())
    if (channel->Group->AssetName() == source.Output->AssetName()) source.Output = channel->Group;
}

// The random threshold takes precedence over the fixed one. An effect with neither gets no timer,
// so its sounds may overlap freely.
void SoundManager::StartThresholdTimer(AudioEffect& sfx) {
  if (sfx.RandomSpamTimeThreshold)
    _threshold.push_back({&sfx, sfx.RandomSpamTimeThreshold->GetRandom()});
  else if (sfx.SpamTimeThreshold > 0)
    _threshold.push_back({&sfx, sfx.SpamTimeThreshold});
}

void SoundManager::AdvanceThresholdTimers(float seconds) {
  // All timers are reduced before any is erased. One of 0.1 s that is advanced twice by 0.06 s
  // stands at 0.04 and then falls below 0, which frees the effect.
  for (auto& timer : _threshold) timer.RemainingLifetime -= seconds;
  std::erase_if(_threshold, [](auto& timer) { return timer.RemainingLifetime <= 0; });
}

// An effect that was loaded by its address stays loaded for good. One that failed is tried again.
Task<Ptr<AudioEffect>> SoundManager::EffectAt(std::string address) {
  // Only finished loads are in the table. Two calls for the same new address that overlap both go
  // through Assets::Load, and the later one writes the same key again.
  if (auto* known = _loadedSfx.Find(address)) co_return known->Result();
  const auto handle = Assets::Load<AudioEffect>(address);
  Ptr<AudioEffect> effect = co_await handle.Wait();
  if (effect) _loadedSfx[address] = handle;
  co_return effect;
}

Task<Playing> SoundManager::PlaySfx(Vec3 position, std::string sfx, bool looped, float volumeScaler) {
  const Task<Ptr<AudioEffect>> load = Instance->EffectAt(std::move(sfx));
  try {
    // The load is awaited inside the try block, so a load that throws is logged and gives the
    // caller a null source. The spam check comes only now, when the effect is about to play.
    co_return PlaySfx(position, co_await load, looped, volumeScaler);
  } catch (const std::exception& error) { Log::Exception(error); }
  co_return nullptr;
}
Task<Playing> SoundManager::PlaySfx(std::string sfx, Vec3 position, bool looped, float volumeScaler) {
  return PlaySfx(position, std::move(sfx), looped, volumeScaler);
}
Task<Playing> SoundManager::PlaySfx2D(std::string sfx, bool looped, float volumeScaler) {
  co_return PlaySfx2D(co_await Instance->EffectAt(std::move(sfx)), looped, volumeScaler);
}

Task<Ptr<AudioEffect>> SoundManager::LoadAudioEffect(AssetRef<AudioEffect> sfx) {
  if (!sfx.IsSet()) co_return nullptr;
  // A load that exists already is awaited directly. Only a new one has to wait until optional
  // loads may begin.
  if (auto current = sfx.Current(); current.IsValid()) co_return co_await current.Wait();
  co_await WhenOptionalLoadsMayBegin();
  co_return co_await sfx.LoadSafe();
}

Task<Playing> SoundManager::PlaySfx(Vec3 position, AssetRef<AudioEffect> sfx, bool looped, float volumeScaler) {
  // An empty reference comes back from LoadAudioEffect as null, which the overload for loaded
  // effects turns into a null source.
  co_return PlaySfx(position, co_await LoadAudioEffect(std::move(sfx)), looped, volumeScaler);
}
Task<Playing> SoundManager::PlaySfx(AssetRef<AudioEffect> sfx, Vec3 position, bool looped, float volumeScaler) {
  return PlaySfx(position, std::move(sfx), looped, volumeScaler);
}
Task<Playing> SoundManager::PlaySfx2D(AssetRef<AudioEffect> sfx, bool looped, float volumeScaler) {
  co_return PlaySfx2D(co_await LoadAudioEffect(std::move(sfx)), looped, volumeScaler);
}
