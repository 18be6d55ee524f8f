// Whether chests with random contents may be sold where the player lives.
#pragma once
#include "game/services/facade.hpp"

class ILootboxesRestrictionProvider : public Entity {
 public:
  virtual bool AreLootboxesDisallowed() const = 0;
  static bool Disallowed() {
    return Facade::LootboxesRestrictionProvider && Facade::LootboxesRestrictionProvider->AreLootboxesDisallowed();
  }
};

class DummyLootboxesRestrictionProvider : public ILootboxesRestrictionProvider {
 public:
  bool AreLootboxesDisallowed() const override { return false; }
};
