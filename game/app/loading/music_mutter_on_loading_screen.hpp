// Fades the music out while the loading screen is up.
#pragma once
#include "game/audio/sound_manager.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"

class MusicMutterOnLoadingScreen : public Entity {
 public:
  explicit MusicMutterOnLoadingScreen(ILoadingScreen& loadingScreen) {
    loadingScreen.Begins.Add(this, [](ILoadingScreen&) { FadeTo(0); });
    loadingScreen.Completed.Add(this, [](ILoadingScreen&) { FadeTo(1); });
  }

 private:
  // Both directions pass the same name to the music channel, so fading in takes back what fading
  // out did. Without a sound manager the call does nothing.
  static void FadeTo(float volume) {
    constexpr double Seconds = 1;
    if (SoundManager::Instance)
      SoundManager::Instance->ChannelMusic.Fade("MusicMutterOnLoadingScreen", volume, Seconds);
  }
};
