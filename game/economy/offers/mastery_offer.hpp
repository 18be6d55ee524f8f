// An offer for a hero who has grown one mastery tree far enough.
#pragma once
#include "game/economy/offers/donate_pack_offer.hpp"
#include "game/economy/offers/logic/mastery_offer_rules.hpp"

class EquipmentSetData;
class MasteryData;

class MasteryDonatePackOffer : public DonatePackOffer {
 public:
  MasteryOfferSettings Settings() const { return _settings; }
  MasteryOfferFacts Facts() const;
  MasteryOfferVerdict Verdict() const { return MasteryOfferRules::Verdict(Facts(), _settings, UtcNow()); }

  bool AvailableForActivation() const override;
  bool AvailableForDiscount() const override { return false; }
  void TrackSpawn() override;
  void Describe(Fields& f) override;

 private:
  int MasteryPoints() const;
  bool OwnsWholeSet() const;
  DateTime LastOtherOfferPopupAt() const;

  Ptr<MasteryData> _mastery;
  Ptr<EquipmentSetData> _set;  // that the pack completes
  MasteryOfferSettings _settings;
};
