#include "engine/sound/openal/sound_card.hpp"

#include <SDL2/SDL.h>
#include <fcntl.h>
#include <unistd.h>

namespace {
// Where there is no sound card, a library below writes that on standard error, line by line.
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
  constexpr uint16_t Ahead = 512;  // moments that are mixed at once: 12 ms
  const SDL_AudioSpec wanted{
      .freq = AlPort::Rate,
      .format = AUDIO_F32SYS,
      .channels = 2,
      .samples = Ahead,
      .callback =
          [](void* mixed, uint8_t* bytes, int size) {
            static_cast<AlPort*>(mixed)->Hear({reinterpret_cast<float*>(bytes), size_t(size) / sizeof(float)});
          },
      .userdata = &card->_mixed};
  card->_device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!card->_device) return nullptr;
  SDL_PauseAudioDevice(card->_device, 0);
  return card;
}

SoundCard::~SoundCard() {
  if (_device) SDL_CloseAudioDevice(_device);  // it asks for nothing more once this returns
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}
