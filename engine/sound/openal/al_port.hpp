// Mixes sounds with OpenAL Soft into memory, from where a SoundCard takes them.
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

  // What comes next, left and right in turn, from -1 to 1. Time passes by this alone; any thread may ask.
  void Hear(std::span<float> samples);

 private:
  static constexpr size_t MostVoices = 48;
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
