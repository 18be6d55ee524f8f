// The service that plays sounds, music and ambience, and sets how loud they are.
#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/math/curve.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/audio/custom_audio_source_3d.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/extra_values_collection.hpp"

class MixerSnapshot;

// Made once from the template "SoundManager", and kept through all scenes.
class SoundManager : public Component {
 public:
  class LoopMusicPlayer;  // music/track_stack.hpp
  class RecyclableObjectPool;
  class LoopedPool;

  // A group of the mixer. The product of the factors in VolumeScalers sets its volume.
  class SoundChannel : public Entity {
   public:
    using Entity::Entity;

    Ptr<MixerGroup> Group;
    ActivationStack Muter;
    ExtraValuesCollection VolumeScalers{this};

    // Moves the factor under `id` to `value`, in unscaled time. A new factor begins at 1.
    Tween Fade(SourceKey id, float value, double duration = 0.5);

    void Initialize(SourceKey muteId);
    void SetVolumeLog(float linearValue) const;
    Name VolumeFieldName() const { return _volumeFieldName; }

   private:
    Name _volumeFieldName;
  };

  SoundManager();
  ~SoundManager() override;
  static Ref<SoundManager> Instance;

  // These return the source that plays. It is null if there is no effect or no manager, or if the effect was played
  // only a moment ago. A looped sound lasts until its source is disposed.
  using Playing = Ref<CustomAudioSource3D>;
  static Playing PlaySfx(Vec3 position, Ref<AudioEffect> sfx, bool looped = false, float volumeScaler = 1);
  static Playing PlaySfx(Ref<AudioEffect> sfx, Vec3 position, bool looped = false, float volumeScaler = 1);
  static Playing PlaySfx2D(Ref<AudioEffect> sfx, bool looped = false, float volumeScaler = 1);
  static Playing PlaySfx(Ptr<SoundClip> clip, Vec3 position, float volumeScaler = 1,
                         const SoundChannel* channel = nullptr);

  // The same by address: `SoundManager::PlaySfx("AudioEffect-parry", place).Detach()`. They fail without a manager.
  static Task<Playing> PlaySfx(Vec3 position, std::string sfx, bool looped = false, float volumeScaler = 1);
  static Task<Playing> PlaySfx(std::string sfx, Vec3 position, bool looped = false, float volumeScaler = 1);
  static Task<Playing> PlaySfx2D(std::string sfx, bool looped = false, float volumeScaler = 1);

  // The same by AssetRef. An empty one plays nothing. An effect that has to be loaded stays loaded as long as the scene
  // that is active then.
  static Task<Playing> PlaySfx(Vec3 position, AssetRef<AudioEffect> sfx, bool looped = false, float volumeScaler = 1);
  static Task<Playing> PlaySfx(AssetRef<AudioEffect> sfx, Vec3 position, bool looped = false, float volumeScaler = 1);
  static Task<Playing> PlaySfx2D(AssetRef<AudioEffect> sfx, bool looped = false, float volumeScaler = 1);
  static Task<Ptr<AudioEffect>> LoadAudioEffect(AssetRef<AudioEffect> sfx);

  SoundChannel ChannelMaster{this}, ChannelMusic{this}, ChannelBossMusic{this}, ChannelAmbient{this}, ChannelUI{this},
      ChannelFX{this}, ChannelNPC{this};
  std::array<SoundChannel*, 7> Channels();
  void Mute(SourceKey id) { ChannelMaster.Muter.Activate(id); }
  void UnMute(SourceKey id) { ChannelMaster.Muter.TryDeactivate(id); }

  std::unique_ptr<LoopMusicPlayer> MusicPlayer, AmbientPlayer;

  // Muffles music, effects and voices as the product falls from 1 to 0: for a stunned hero.
  ExtraValuesCollection DistructingLowpassCutoffNormalizedValueScaler{this};

  // Snapshots of the mixer: the one that was pushed last applies. Each owner has at most one, which is removed when the
  // owner is destroyed.
  Ptr<MixerSnapshot> DefaultSnapshot, PauseSnapshot, NpcTalkSnapshot, ExhaustedSnapshot;
  const Ptr<MixerSnapshot>& CurrentSnapshot() const { return _currentSnapshot; }
  void PushSnapshot(SourceKey owner, Ptr<MixerSnapshot> snapshot, float transitionDuration);
  void RemoveSnapshot(SourceKey owner, float transitionDuration);
  bool RemoveFromSnapshotStack(SourceKey owner);  // doesn't change the mixer itself
  void ApplyTopSnapshot(float transitionDuration);

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct SpamThresholdTimer {
    Ref<AudioEffect> Effect;
    float RemainingLifetime;
  };
  struct OwnedSnapshot {
    SourceKey Owner;
    Ptr<MixerSnapshot> Snapshot;
  };

  void OnPauseChanged(bool paused);
  void ApplyLowpass();

  Playing Play(AudioEffect& sfx, std::optional<Vec3> position, bool looped, float volumeScaler);
  Task<Ptr<AudioEffect>> EffectAt(std::string address);
  void StartThresholdTimer(AudioEffect& sfx);
  void AdvanceThresholdTimers(float seconds);
  void ValidateSourceOutput(SoundSource& source);

  Ptr<Template> _defaultSourceUI, _defaultSource3D;
  Curve _distructingLowpassCutoffCurve;

  std::unique_ptr<RecyclableObjectPool> _twoDPool, _threeDPool;
  std::unique_ptr<LoopedPool> _loopedPool, _looped3DPool;
  std::vector<SpamThresholdTimer> _threshold;
  Table<std::string, AssetHandle<AudioEffect>> _loadedSfx;
  std::vector<OwnedSnapshot> _snapshotStack;
  Ptr<MixerSnapshot> _currentSnapshot;
};
