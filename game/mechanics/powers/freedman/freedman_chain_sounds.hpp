// How the chains sound: they rattle as the hero moves, and clink when he swings, dodges or lands.
#pragma once
#include "game/audio/sound_manager.hpp"
#include "game/mechanics/powers/freedman/freedman_chains.hpp"

class FreedmanChainSounds : public Component {
 public:
  void PlayLash(Vec3 point) const { Play(_lashHit, point, _lashVolume); }

  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  static void Play(const Ptr<AudioEffect>& effect, Vec3 point, float volume);
  void Measure(float seconds);
  float WantedVolume() const;
  void Rattle();
  void StopRattling();

  Ref<FreedmanChains> _chains;
  Ptr<AudioEffect> _moveLoop, _fling, _swing, _lashHit;
  float _quietSpeed = 0.3f, _loudSpeed = 5;  // metres a second at which the rattling begins, and at which it is loudest
  float _moveVolume = 0.5f, _sprintVolume = 0.8f;
  float _fadeInTime = 0.25f, _fadeOutTime = 1.5f, _speedSmoothing = 0.15f;
  float _flingVolume = 0.9f, _landVolume = 0.9f, _swingVolume = 0.5f, _lashVolume = 1;
  float _teleportStep = 2;  // a hero who moves this many metres in a frame hasn't walked

  Ref<Player> _hero;
  std::vector<Subscription> _heard;
  SoundManager::Playing _moving;
  std::optional<Vec3> _previous;
  float _speed = 0, _volume = 0;
};
