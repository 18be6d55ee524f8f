// What is given only once belongs to the hero from the moment that a chest is opened or its owner killed. Until he has
// picked it up it waits for him: should he walk away or die or the game end, the same piece lies there again when he
// comes back.
#pragma once
#include <string>
#include <vector>

#include "engine/core/guid.hpp"
#include "game/items/drops/roll_drop.hpp"

class Entity;

struct LootClaim {
  Ptr<ItemData> Item;
  std::string Key;  // in the hero's save

  void Grant() const;
  bool IsGranted() const;                   // and not picked up yet
  bool IsWaiting() const;                   // and not held
  bool IsHeld() const;                      // lies there already, or is about to
  void BroughtBy(const Entity& who) const;  // it waits no longer, for as long as he exists

  // One that was never granted falls as any other piece.
  static Task<Ref<InteractablePickUp>> Drop(LootClaim claim, Vec3 from, Ref<Scene> scene, Fall fall = Fall::Heard);

  // One for each piece. The same piece of a chest always has the same key.
  static std::vector<LootClaim> ForItems(const Guid& chest, const std::vector<Ptr<ItemData>>& items);
};
