#include "engine/sound/openal/sound_card.hpp"

#include <SDL2/SDL.h>
#include <fcntl.h>
#include <unistd.h>

namespace {
// Silences standard error while it lives: if there is no sound card, a library writes many lines there.
class QuietErrors {
 public:
  QuietErrors() : _before(dup(STDERR_FILENO)) {
    if (int nowhere = open("/dev/null", O_WRONLY); nowhere >= 0) {
      dup2(nowhere, STDERR_FILENO);
      close(nowhere);
    }
  }
  ~QuietErrors() {
    if (_before >= 0) {
      dup2(_before, STDERR_FILENO);
      close(_before);
    }
  }

 private:
  int _before;
};
}  // namespace

std::unique_ptr<SoundCard> SoundCard::Open() {
  QuietErrors quiet;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return nullptr;
  std::unique_ptr<SoundCard> card(new SoundCard);
  card->Connect();
  return card->_device ? std::move(card) : nullptr;
}

SoundCard::~SoundCard() {
  Disconnect();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundCard::Connect() {
  constexpr uint16_t Ahead = 2048;  // samples mixed at once, 46 ms: with fewer, the sound breaks up on a busy machine
  const SDL_AudioSpec wanted{
      .freq = AlPort::Rate,
      .format = AUDIO_F32SYS,
      .channels = 2,
      .samples = Ahead,
      .callback =
          [](void* mixed, uint8_t* bytes, int size) {
            static_cast<AlPort*>(mixed)->Hear({reinterpret_cast<float*>(bytes), size_t(size) / sizeof(float)});
          },
      .userdata = &_mixed};
  _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (_device) SDL_PauseAudioDevice(_device, 0);
}

void SoundCard::Disconnect() {
  if (_device) SDL_CloseAudioDevice(_device);  // the callback isn't called any more once this returns
  _device = 0;
}

void SoundCard::Play(std::span<const VoiceView> voices) {
  _mixed.Play(voices);
  if (_device && SDL_GetAudioDeviceStatus(_device) != SDL_AUDIO_STOPPED) return;
  constexpr uint64_t BetweenTries = 2000;  // in milliseconds
  if (SDL_GetTicks64() < _nextTry) return;
  _nextTry = SDL_GetTicks64() + BetweenTries;
  QuietErrors quiet;
  Disconnect();
  Connect();
}
