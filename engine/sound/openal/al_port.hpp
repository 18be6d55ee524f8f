// Mixes sounds with OpenAL Soft, on the sound card or into memory.
#pragma once
#include <AL/al.h>
#include <AL/alc.h>

#include <unordered_map>
#include <vector>

#include "engine/sound/sound_clip.hpp"
#include "engine/sound/sound_port.hpp"

class AlPort : public SoundPort {
 public:
  static std::unique_ptr<AlPort> OpenCard();    // none where there is no sound card
  static std::unique_ptr<AlPort> OpenMemory();  // time passes by Hear alone
  ~AlPort() override;

  void Play(std::span<const VoiceView> voices) override;
  std::vector<int16_t> Hear(double seconds);  // left and right in turn, 44,100 times a second

 private:
  static constexpr size_t MostVoices = 48;
  static constexpr int Rate = 44100;
  struct Buffer {
    Ref<const SoundClip> Clip;
    Task<SoundWave> Loading;
    ALuint Name = 0;   // none until it is loaded
    double Heard = 0;  // when it was last played
  };
  struct Playing {
    uint64_t Id = 0;  // of its voice; 0: free
    ALuint Source = 0;
  };

  AlPort(ALCdevice* device, const ALCint* attributes);
  void MakeRoom();
  ALuint BufferOf(const SoundClip& clip);
  void DropBuffers();
  void Begin(Playing& playing, const VoiceView& voice, ALuint buffer);
  void Update(const Playing& playing, const VoiceView& voice);

  ALCdevice* _device;
  ALCcontext* _context;
  std::vector<Playing> _playing;
  std::unordered_map<uint64_t, Buffer> _buffers;  // by the ids of clips
  ALuint _muffler = 0, _room = 0, _echo = 0;
};
