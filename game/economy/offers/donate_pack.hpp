// A bundle of rewards that the player may take: by itself on a page of the shop, or as one side of an offer.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "game/items/reward.hpp"

class DonatePack : public Asset {
 public:
  const LocString& Title() const { return _title; }
  const std::vector<Reward>& Rewards() const { return _rewards; }  // granted in this order

  // How much less this is worth than the dearer one, from 0 to 1.
  double DiscountAgainst(const DonatePack& dearer) const;

  // Each player may take it once, for it costs nothing.
  bool IsTaken() const { return TakenStore(); }
  void SetTaken() const { TakenStore() = true; }

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  ObservableProperty<bool>& TakenStore() const;

  LocString _title;
  std::vector<Reward> _rewards;
  int _worth = 0;  // only to be compared with that of the other pack of an offer: nothing here is sold
};
