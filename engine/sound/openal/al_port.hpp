// Mixes sounds with OpenAL Soft into memory. SoundCard plays the result, and tests can read it.
#pragma once
#include <AL/al.h>
#include <AL/alc.h>

#include <unordered_map>
#include <vector>

#include "engine/sound/sound_clip.hpp"
#include "engine/sound/sound_port.hpp"

class AlPort : public SoundPort {
 public:
  static constexpr int Rate = 44100;

  AlPort();
  ~AlPort() override;

  void Play(std::span<const VoiceView> voices) override;

  // Fills `samples` with the next part of the mix: left and right interleaved, from -1 to 1. The mix advances only
  // through this call. Any thread may call it.
  void Hear(std::span<float> samples);

 private:
  static constexpr size_t MostVoices = 48;
  struct Buffer {
    Ref<const SoundClip> Clip;
    Task<SoundWave> Loading;
    ALuint Name = 0;   // 0 until it is loaded
    double Heard = 0;  // when it was last played
  };
  struct Playing {
    uint64_t Id = 0;  // id of the voice that it plays; 0: free
    ALuint Source = 0;
  };

  void MakeRoom();
  ALuint BufferOf(const SoundClip& clip);
  void DropBuffers();
  void Begin(Playing& playing, const VoiceView& voice, ALuint buffer);
  void Update(const Playing& playing, const VoiceView& voice);

  ALCdevice* _device;
  ALCcontext* _context = nullptr;
  std::vector<Playing> _playing;
  std::unordered_map<uint64_t, Buffer> _buffers;  // by the ids of clips
  ALuint _muffler = 0, _room = 0, _echo = 0;
};
