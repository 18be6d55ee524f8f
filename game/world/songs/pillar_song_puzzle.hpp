// The lock of a chest, with pillars that sing when the hero tries to open it. It opens once he has struck the pillars
// in the order of their song.
#pragma once
#include "game/audio/audio_effect.hpp"
#include "game/world/gates/gates_interaction_validator_base.hpp"
#include "game/world/songs/pillar_song.hpp"

class Health;
class LootChest;

// The song is random whenever the scene is loaded. It is saved that the chest was opened, but not that the puzzle was
// solved.
class PillarSongPuzzle : public GatesInteractionValidatorBase {
 public:
  struct SongPillar {
    Ref<::Health> Health;
    Ref<SceneObject> Glow;
    void Describe(Fields& f);
  };

  GatesValidationState State() const override;
  void Validate(Checker& check) const override;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor>) override { co_return std::nullopt; }
  Task<> PlaySong();
  Task<> FlashGlow(int pillar, CancelToken until);
  void StopSong();
  void OnPillarHit(int pillar);
  Task<> Solve();
  void Sing(int pillar) const;
  Vec3 PillarPosition(int pillar) const;
  void SetGlow(int pillar, bool glows) const;
  void RefreshGlows() const;

  Ref<LootChest> _lockedChest;
  std::vector<SongPillar> _pillars;
  std::vector<Ptr<AudioEffect>> _notes, _wrongSfx;
  float _songDelay = 0.6f, _noteInterval = 0.9f, _noteGlowTime = 0.7f, _solvedNoteInterval = 0.2f;

  std::optional<PillarSong> _song;
  std::vector<int> _noteOfPillar;
  CancelSource _singing;
};
