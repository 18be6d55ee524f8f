// Pauses the game and silences it while an ad is open. While the player earns a reward, windows are blocked too.
#pragma once
#include "engine/core/name.hpp"
#include "engine/core/ref.hpp"

class IAdProvider;
class IInterstitialAdProvider;

class AdsGamePauser : public Entity {
 public:
  AdsGamePauser(IAdProvider& rewarded, Ref<IInterstitialAdProvider> interstitial);

 private:
  void Watch(IAdProvider& provider, Name id);
};
