#include "game/items/drops/loot_claim.hpp"

#include <algorithm>

#include "engine/core/start_up.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/services/facade.hpp"

// The pick-up, or who is about to drop it. The ground may belong to another scene than the chest, and keep a piece
// while the chest is loaded anew.
static Table<std::string, Ref<const Entity>> claimHolders;
START_UP(ResetStatics, [] { claimHolders.Clear(); });

static ObjectStates<>& HerosClaims() { return Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates; }

// Each with the seed from which its piece is rolled, as often as it has to fall.
static RngSeeds& HerosSeeds() { return Facade::Storage->CurrentCharacterStorage().Progress.RngSeeds; }

void LootClaim::Grant() const {
  HerosClaims()[Key].State = true;
  HerosSeeds()[Key].Seed = PersistedRng::Take(PersistedRng::DomainLootClaim).Next();
}

bool LootClaim::IsGranted() const { return HerosClaims().TryGetItem(Key) != nullptr; }

bool LootClaim::IsWaiting() const { return IsGranted() && !IsHeld(); }

bool LootClaim::IsHeld() const {
  const auto* holder = claimHolders.Find(Key);
  return holder && *holder;
}

void LootClaim::BroughtBy(const Entity& who) const { claimHolders[Key] = &who; }

Task<Ref<InteractablePickUp>> LootClaim::Drop(LootClaim claim, Vec3 from, Ref<Scene> scene, Fall fall) {
  const auto& [item, key] = claim;
  if (!claim.IsGranted()) co_return co_await item->DropItem(from, scene);
  RandomStream rolls(HerosSeeds()[key].Seed);
  const auto pickUp = co_await DropRolled(RollDrop(*item, &rolls), from, scene, fall);
  claim.BroughtBy(*pickUp);
  pickUp->Interacted.Add(Facade::Storage.Get(), [key = claim.Key] {
    HerosClaims().Remove(key);
    HerosSeeds().Remove(key);
  });
  co_return pickUp;
}

std::vector<LootClaim> LootClaim::ForItems(const Guid& chest, const std::vector<Ptr<ItemData>>& items) {
  std::vector<LootClaim> claims;
  for (auto item = items.begin(); item != items.end(); ++item)
    if (*item)
      claims.push_back({*item, fmt::format("{}/{}/{}", chest.ToString(), (*item)->Guid().ToString(),
                                           std::count(items.begin(), item, *item))});
  return claims;
}
