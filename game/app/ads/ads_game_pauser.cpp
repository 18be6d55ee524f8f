#include "game/app/ads/ads_game_pauser.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/core/pause_stack.hpp"
#include "game/platform/ads/ad_providers.hpp"

AdsGamePauser::AdsGamePauser(IAdProvider& rewarded, Ref<IInterstitialAdProvider> interstitial) {
  Watch(rewarded, "rewarded-ad");
  if (interstitial) Watch(*interstitial, "interstitial-ad");
}

void AdsGamePauser::Watch(IAdProvider& provider, Name id) {
  provider.Opened.Add(this, [id] {
    PauseStack::Pause(id);
    if (SoundManager::Instance) SoundManager::Instance->Mute(id);
  });
  provider.Closed.Add(this, [id] {
    PauseStack::TryUnpause(id);
    if (SoundManager::Instance) SoundManager::Instance->UnMute(id);
  });
}
