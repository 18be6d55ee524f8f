// All pack offers of the game, and the one way in which a pack is taken.
#pragma once
#include <span>
#include <vector>

#include "game/economy/offers/donate_pack_offer.hpp"

class IOffersProvider : public Entity {
 public:
  virtual Task<> WhenInitialized() const = 0;                        // done when the offers are loaded
  virtual std::span<const Ptr<DonatePackOffer>> Offers() const = 0;  // by priority: the first that can begin does

  // Gives the hero the pack's rewards, and ends when the player has seen them. All offers of the pack are over then.
  virtual Task<> TakePack(Ptr<DonatePack> pack) = 0;
  Event<DonatePack&> PackTaken;
};

class OffersProvider : public IOffersProvider {
 public:
  OffersProvider() : _loading(Load()) {}
  Task<> WhenInitialized() const override { return _loading; }
  std::span<const Ptr<DonatePackOffer>> Offers() const override { return _offers; }
  Task<> TakePack(Ptr<DonatePack> pack) override;

 private:
  Task<> Load();

  std::vector<Ptr<DonatePackOffer>> _offers;
  Task<> _loading;
};
