// Brings the rules of reruns to the offers of the game: one schedule in the shared save, for all heroes.
#pragma once
#include "engine/core/random.hpp"
#include "game/economy/offers/donate_pack_offer.hpp"

class IOffersProvider;
class IRemoteConfigProvider;

class OfferRerunService : public Entity {
 public:
  OfferRerunService(Ref<IOffersProvider> offers, Ref<IRemoteConfigProvider> remoteConfig);

  OfferRerunSettings Settings() const;
  void EnableForSession(bool enabled) { _enabledForSession = enabled; }  // true overrides the remote configuration

  void Evaluate();  // after a spawn, and when the shop opens: may end a rerun and start another
  OfferRerunPart PartOf(const DonatePackOffer& offer) const;
  DateTime PartEnd(const DonatePackOffer& offer) const;
  DateTime PhaseStart(const DonatePackOffer& offer) const;
  void Purchased(const DonatePackOffer& offer);
  void Opened(const DonatePackOffer& offer) const;

 private:
  Ref<IOffersProvider> _offers;
  Ref<IRemoteConfigProvider> _remoteConfig;
  RandomStream _random;
  bool _enabledForSession = false;
};
