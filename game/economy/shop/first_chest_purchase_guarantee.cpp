/*
 * Decides whether a chest still owes its guaranteed tier. The mark lies in the shared storage
 * under the chest's asset name, so a purchase by one hero uses it up for the others too. IsDue has
 * to be asked before the payment, and SetGiven belongs after it has succeeded.
 */
#include "game/economy/shop/first_chest_purchase_guarantee.hpp"

#include <algorithm>

#include "game/economy/shop/donate_chest_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static ObjectStates<>& Done() { return Facade::Storage->SharedStorage->Progress.DonateChestFirstPurchaseDone; }

bool FirstChestPurchaseGuarantee::IsDue(const DonateChestData& chest) {
  if (!chest.FirstPurchaseGuarantee()) return false;
  if (const auto* given = Done().TryGetItem(chest.AssetName()); given && given->State) return false;
  // Where only purchases open the chest, a used random stream proves an earlier purchase even
  // without a mark. For other chests it proves nothing, as a free opening uses the same stream.
  return !chest.OnlyPurchasesOpenThisChest() || !WasOpenedOnAnyHero(chest);
}

void FirstChestPurchaseGuarantee::SetGiven(const DonateChestData& chest) { Done()[chest.AssetName()].State = true; }

bool FirstChestPurchaseGuarantee::WasOpenedOnAnyHero(const DonateChestData& chest) {
  return std::ranges::any_of(Facade::Storage->CharacterStorage, [key = chest.RngKey()](auto& hero) {
    const auto* stream = hero->Progress.RngSeeds.TryGetItem(key);
    // An entry whose seed is 0 counts as never opened.
    return stream && stream->Seed != 0;
  });
}
