/*
 * Turns a chest's pieces into saved items, and these back into pickups. NotLying picks the saved
 * items whose claim nobody holds, and Drop lets one fall and ties its claim to the pickup. Both
 * build the claim from the saved item's key, so a piece that lies there is not dropped twice.
 */
#include "game/economy/chests/kept_loot.hpp"

#include "game/items/drops/loot_claim.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/save/schema/dungeons/chest_contents.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static LootClaim PlaceOf(const InventoryItemEquipment& thing) { return {.Key = std::string(thing.Key())}; }

void KeptLoot::Keep(ChestContents& contents, const ItemDataAsInventoryItem& piece) {
  const auto thing = MakeItem<InventoryItemEquipment>(piece.Item()->Guid());
  thing->Durability = piece.Durability()->Value();
  InventoryExtensions::CopyModifiers(*piece.Modifiers(), thing->Modifiers);
  InventoryExtensions::CopyTags(*piece.StringTags(), thing->StringTags);
  contents.Things.Add(thing);
}

std::vector<Ptr<InventoryItemEquipment>> KeptLoot::NotLying(const ChestContents& contents) {
  std::vector<Ptr<InventoryItemEquipment>> things;
  for (auto& thing : contents.Things.Items())
    if (!PlaceOf(thing).IsHeld()) things.emplace_back(&thing);
  return things;
}

Task<Ref<InteractablePickUp>> KeptLoot::Drop(Ref<ChestContents> contents, Ptr<InventoryItemEquipment> thing, Vec3 from,
                                             Ref<Scene> scene, Fall fall) {
  const auto item = Facade::TryGetItem(thing->DataGuid);
  // The item stays in the save untouched.
  if (!item) co_return nullptr;  // of another version of the game
  const auto piece = Make<ItemDataAsInventoryItem>(item);
  *piece->Durability() = thing->Durability.Value();
  // Copied back before the drop, so that the piece falls with what it had when it was kept.
  InventoryExtensions::CopyModifiers(thing->Modifiers, *piece->Modifiers());
  InventoryExtensions::CopyTags(thing->StringTags, *piece->StringTags());
  const auto pickUp = co_await DropRolled(piece, from, scene, fall);
  PlaceOf(*thing).BroughtBy(*pickUp);
  // Bound to the storage and not to the chest, so it works after the chest is gone. The contents
  // may be gone too, hence the check.
  pickUp->Interacted.Add(Facade::Storage.Get(), [contents, thing] {
    if (contents) contents->Things.Remove(*thing);
  });
  co_return pickUp;
}
