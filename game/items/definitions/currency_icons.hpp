// The pictures of the currencies.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/core/table.hpp"
#include "game/save/schema/economy/wallet.hpp"

class Sprite;

class CurrencyIcons : public Asset {
 public:
  struct Pair {
    CurrencyType Currency = CurrencyType::Gold;
    AssetRef<::Sprite> Sprite;
    void Describe(Fields& f) {
      f("currency", Currency);
      f("sprite", Sprite);
    }
  };

  const Table<CurrencyType, AssetRef<Sprite>>& Dictionary() const { return _dictionary; }

  void Describe(Fields& f) override;
  void OnLoaded() override;

 private:
  std::vector<Pair> _pairs;  // if a currency has two entries, the later one is used
  Table<CurrencyType, AssetRef<Sprite>> _dictionary;
};

namespace CurrencyExtensions {
Task<Ptr<Sprite>> LoadCurrencySprite(CurrencyType currency);  // kept until the scene is unloaded
}
