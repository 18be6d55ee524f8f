// What a chest gives only once belongs to the hero from the moment it is opened. Until he has picked it up it waits for
// him: should he walk away or the game end, it lies there again when the place is loaded anew.
#pragma once
#include <string>
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/core/ref.hpp"

class InteractablePickUp;
class ItemData;

struct LootClaim {
  Ptr<ItemData> Item;
  std::string Key;  // in the hero's save

  void Grant() const;
  bool IsWaiting() const;  // and not lying there already
  void EndWhenTaken(InteractablePickUp& pickUp) const;

  // One for each piece. The same piece of a chest always has the same key.
  static std::vector<LootClaim> ForItems(const Guid& chest, const std::vector<Ptr<ItemData>>& items);
};
