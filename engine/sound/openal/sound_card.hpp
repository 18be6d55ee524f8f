// Plays the mix of an AlPort on the sound card. Tests read the same mix from an AlPort of their own.
#pragma once
#include "engine/sound/openal/al_port.hpp"

class SoundCard : public SoundPort {
 public:
  static std::unique_ptr<SoundCard> Open();  // null if there is no sound card
  ~SoundCard() override;

  void Play(std::span<const VoiceView> voices) override;  // reconnects after the sound server has restarted

 private:
  SoundCard() = default;
  void Connect();
  void Disconnect();
  AlPort _mixed;
  uint32_t _device = 0;
  uint64_t _nextTry = 0;
};
