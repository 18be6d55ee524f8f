// Masks sing a song, each note with its gong, and the hero strikes the gongs in the same order, or backwards. If he
// errs, a gust blows him away from the gates. A shrine is a small puzzle without such dangers, and keeps a chest shut.
#pragma once
#include "game/dungeons/echoes/echoes_trial.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_chord.hpp"

class AudioEffect;
class Collider;
class DungeonChestSpawner;
class EchoesGong;
class EchoesSingingMask;
class ParticleSystem;

class EchoesChordPuzzle : public EchoesTrial<EchoesChord> {
 public:
  bool DebugStrike(int gong);  // as if the hero had struck it
  int NextGong() const;        // the gong to strike next; -1: none

  LocString TaskText() const override;
  void ShowTask() override;
  using EchoesTrial::Validate;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  EchoesChord Roll(const Guid& block, std::string_view key, int floor) const override;
  void Arrange() override { ShowSolved(Puzzle().IsSolved()); }
  void OnAttached() override;
  void OnWoken() override;

  bool HeroHears() const;
  Task<> SingUntilSolved();
  Task<> Sing();
  void StopSong();
  void ShowNote(int note, bool lit) const;
  void ShowMasks(bool lit) const;
  void ShowSolved(bool solved) const;

  void Say(Name key) const;
  void OnStruck(int gong);
  void OnCorrect(int gong);
  void OnWrong();
  void OnSolved();
  Ref<EchoesSingingMask> MaskOf(int note) const;  // null if one mask sings for all gongs
  Task<> FlashMask(Ref<EchoesSingingMask> mask);
  Task<> Gust();

  bool _shrine = false;
  Ref<DungeonChestSpawner> _chest;  // its chest is locked until the puzzle is solved
  std::vector<Ref<EchoesGong>> _gongs;
  std::vector<Ref<EchoesSingingMask>> _masks;
  std::vector<Ref<SceneObject>> _seals;  // shown until the puzzle is solved
  Ref<Collider> _hearing;                // where the hero hears the song; null: within 25 m
  float _noteSeconds = 0.85f, _notePause = 0.3f, _songPause = 4.5f;

  std::vector<Ref<ParticleSystem>> _breath;
  Ref<Transform> _gustDirection;  // the gust blows along its z axis
  Ref<Collider> _gustArea;
  float _gustPush = 2, _gustSeconds = 0.5f;  // how many metres the gust pushes the hero, and for how many seconds
  Ptr<AudioEffect> _correctSfx, _wrongSfx, _solvedSfx, _gustSfx;

  int _songVersion = 0;  // incremented, so that earlier songs and flashes stop changing the lights
  double _nextSong = 0;
};
