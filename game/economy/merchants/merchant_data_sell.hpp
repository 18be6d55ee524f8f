// The terms on which a merchant buys from the hero.
#pragma once
#include "engine/assets/asset.hpp"

class MerchantDataSell : public Asset {
 public:
  int MaxAvailableGold() const { return _maxAvailableGold; }  // that he pays out between two refills
  void Describe(Fields& f) override { f("maxAvailableGold", _maxAvailableGold); }

 private:
  int _maxAvailableGold = 0;
};
