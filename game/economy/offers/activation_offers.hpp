// Offers that begin by themselves when the hero spawns at a fountain: after some deaths, or at certain fountains.
#pragma once
#include "game/economy/offers/donate_pack_offer.hpp"

// For a hero who has died a few times. The discount comes at a later spawn.
class DeathOrSpawnActivationDonatePackOffer : public DonatePackOffer {
 public:
  bool AvailableForActivation() const override;
  bool AvailableForDiscount() const override;
  void Activate() override;
  void Describe(Fields& f) override;

 private:
  int _activationDeath = 3;
  TimeSpan _activationTimeFromFirstOpen;  // since the game was first opened
  int _decoyDurationSpawnsCount = 1;
  TimeSpan _decoyPackDuration;
};

// For a hero who spawns at a certain fountain, and not because he died.
class FountainActivationDonatePackOffer : public DonatePackOffer {
 public:
  bool AvailableForActivation() const override;
  bool AvailableForDiscount() const override { return false; }
  void Describe(Fields& f) override;

 private:
  bool SpawnedAtOfferFountain() const;
  bool StoryReached() const;

  std::vector<::Guid> _fountains;  // empty: at any fountain
  bool _requireMedusaKilled = false;
};

// Marks a fountain at which smashing offers begin.
class SmashingPackOfferFountain : public Component {};

// Begins with its discount, at a marked fountain.
class SmashingPackOffer : public DonatePackOffer {
 public:
  bool AvailableForActivation() const override;  // only as the last chance
  bool AvailableForDiscount() const override;
  bool CanRerun() const override { return false; }
};
