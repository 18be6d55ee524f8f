#include "game/items/drops/loot_claim.hpp"

#include <algorithm>

#include "engine/core/start_up.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

// The pick-up, or who is about to drop it. The ground may belong to another scene than the chest, and keep a piece while
// the chest is loaded anew.
static Table<std::string, Ref<const Entity>> claimHolders;
START_UP(ResetStatics, [] { claimHolders.Clear(); });

static ObjectStates<>& HerosClaims() { return Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates; }

void LootClaim::Grant() const { HerosClaims()[Key].State = true; }

bool LootClaim::IsWaiting() const { return HerosClaims().TryGetItem(Key) && !IsHeld(); }

bool LootClaim::IsHeld() const {
  const auto* holder = claimHolders.Find(Key);
  return holder && *holder;
}

void LootClaim::BroughtBy(const Entity& who) const { claimHolders[Key] = &who; }

void LootClaim::EndWhenTaken(InteractablePickUp& pickUp) const {
  BroughtBy(pickUp);
  pickUp.Interacted.Add(Facade::Storage.Get(), [key = Key] { HerosClaims().Remove(key); });
}

std::vector<LootClaim> LootClaim::ForItems(const Guid& chest, const std::vector<Ptr<ItemData>>& items) {
  std::vector<LootClaim> claims;
  for (auto item = items.begin(); item != items.end(); ++item)
    if (*item)
      claims.push_back({*item, fmt::format("{}/{}/{}", chest.ToString(), (*item)->Guid().ToString(),
                                           std::count(items.begin(), item, *item))});
  return claims;
}
