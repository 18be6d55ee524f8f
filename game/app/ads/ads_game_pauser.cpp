#include "game/app/ads/ads_game_pauser.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/core/pause_stack.hpp"
#include "game/platform/ads/ad_providers.hpp"
#include "game/ui/kit/overlays/busy_overlay.hpp"

// If the window that gives the reward were closed meanwhile, the player would have watched the ad for nothing.
static void BlockWindows(bool blocked) {
  if (BusyOverlay::Current) BusyOverlay::Current->Activator.Set("rewarded-ad", blocked);
}

AdsGamePauser::AdsGamePauser(IAdProvider& rewarded, Ref<IInterstitialAdProvider> interstitial) {
  Watch(rewarded, "rewarded-ad");
  rewarded.Opened.Add(this, [] { BlockWindows(true); });
  rewarded.Closed.Add(this, [] { BlockWindows(false); });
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
