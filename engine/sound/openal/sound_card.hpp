// Plays on the sound card what an AlPort mixes, so that tests hear the same as players.
#pragma once
#include "engine/sound/openal/al_port.hpp"

class SoundCard : public SoundPort {
 public:
  static std::unique_ptr<SoundCard> Open();  // none where there is no sound card
  ~SoundCard() override;

  void Play(std::span<const VoiceView> voices) override;  // also connects again once the sound server has restarted

 private:
  SoundCard() = default;
  void Connect();
  void Disconnect();
  AlPort _mixed;
  uint32_t _device = 0;
  uint64_t _nextTry = 0;
};
