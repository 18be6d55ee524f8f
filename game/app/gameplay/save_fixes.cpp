/*
 * Converts old data in the current hero's save: locks, quests, masteries, waiting loot, item drops
 * and seals. Several steps consume what they look for, so that a later spawn doesn't convert it
 * again: loot loses its old keys, refunds clear the levels, and the seals leave a flag. Most work
 * is done in place on the storage, while quest changes go through the quests manager.
 */
#include "game/app/gameplay/save_fixes.hpp"

#include "game/app/gameplay/mastery_refund.hpp"
#include "game/enemies/bosses/boss_data.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/drops/waiting_loot.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/storage_master_transfer.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
// The storage is shared between heroes, so the inventories of all of them are passed, not just the
// current one's.
void AdoptLocksOfStoredItems(Storage& storage) {
  std::vector<Inventory*> heroes;
  for (auto& hero : storage.CharacterStorage) heroes.push_back(&hero->Inventory);
  StorageMasterTransfer::AdoptHeroLocksOfStoredItems(storage.SharedStorage->StorageMaster, heroes);
}

void FixAcropolisQuest(Quests& quests) {
  if (quests.MainQuest.FindTheAcropolisOfTheGods.IsActive())
    Facade::QuestsManager->UpdateQuest(quests.AcropolisOfGods.LocateTheAcropolis, Quest::States::Active);
}

// The minotaur may have died while his quest stayed open.
void CloseMinotaurQuest(TheForgottenTemple& quest) {
  // Without boss data the quest stays as it is.
  if (!Facade::Bosses || !Facade::Bosses->Minotaur->IsKilled()) return;
  Facade::QuestsManager->UpdateQuest(quest.DefeatTheCreature, Quest::States::Completed);
  Facade::QuestsManager->UpdateQuest(quest, Quest::States::Completed);
}

void RefundLegacySummons(CharacterStorage& hero) {
  if (const auto spirit = Facade::GetMasteryData<SpiritMasteryData>(); spirit && spirit->LegacySummonAbility)
    LegacySummonAbilityRefund::Run(&hero, spirit->LegacySummonAbility->Guid());
}

void RefundPerfectBlock(CharacterStorage& hero) {
  if (const auto defense = Facade::GetMasteryData<DefenseMasteryData>())
    LegacyPerfectBlockRefund::Run(&hero, defense->LegacyPerfectBlock->Guid(), defense->LegacyPerfectBlockGuids());
}

bool HasFiveStars(const InventoryItem& item) {
  const auto data = Facade::TryGetItem<EquipmentData>(item.DataGuid.Value());
  return data && data->Rarity() && data->Rarity()->StarsCount() == 5;
}

Ptr<ItemData> SealOfAnanke() {
  // The seal is found by the name of its data class. If the content has none, the result is null
  // and no seals are given.
  const auto found = std::ranges::find(Facade::Items, std::string_view("SealData_11_Ananke"),
                                       [](const Ptr<ItemData>& item) { return item->Class().Name; });
  return found == Facade::Items.end() ? nullptr : *found;
}
}  // namespace

// Older saves have a seed for each piece of waiting loot, under a key that names its place: "CHEST/ITEM/number",
// "CHEST/number" for a piece of a drop set, or "fallen/ITEM/x/y/z" in decimetres.
static void TakeOverClaim(Progress& hero, const std::string& key) {
  // The text of a GUID has 36 characters, so this cuts ITEM out of the two keys that contain it.
  // In "CHEST/number" only the number remains, and the item comes from the drop sets below.
  constexpr size_t GuidLength = 36;
  const size_t slash = key.find('/');
  if (slash == key.npos) return;
  auto item = Facade::TryGetItem(key.substr(slash + 1, GuidLength));
  for (auto& set : hero.DropSets.Items())
    if (const auto* ofPlace = set.TryGetItem(key)) item = Facade::TryGetItem(ofPlace->State);
  // Object states that don't lead to an item are left untouched.
  if (!item) return;

  // The saved seed decides the roll, so the piece doesn't depend on when the migration runs.
  RandomStream rolls(hero.RngSeeds[key].Seed);
  const auto piece = WaitingLoot::Keep(hero.WaitingLoot, *RollDrop(*item, &rolls));
  // "fallen" is no GUID, so such a piece gets an empty one as its chest.
  piece->Chest = Guid::Parse(key.substr(0, slash)).value_or(Guid());
  // Skips ITEM and reads the three numbers: "fallen/ITEM/125/-30/8" gives the place (12.5, -3,
  // 0.8). A chest's key fails at the first word, and its piece gets no place here.
  if (int x, y, z; std::sscanf(key.c_str(), "fallen/%*36[^/]/%d/%d/%d", &x, &y, &z) == 3)
    piece->Place = Vec3{float(x), float(y), float(z)} / 10;
  // The old entries go last. If a step above throws, they remain for another try at the next
  // spawn.
  hero.RngSeeds.Remove(key);
  hero.ObjectStates.Remove(key);
}

// Errors are logged for each piece, so that one that can't be read doesn't stop the others or the game.
void SaveFixes::MigrateWaitingLoot() {
  Progress& hero = Facade::Storage->CurrentCharacterStorage().Progress;
  for (auto& claim : hero.ObjectStates.Items()) Guarded([&] { TakeOverClaim(hero, std::string(claim.Key())); });
}

void SaveFixes::MigrateItemsDropInitializers() {
  bool hasMigrated = false;
  for (auto& item : Facade::Storage->CurrentCharacterStorage().Inventory.Query<InventoryItem>()) {
    const auto data = Facade::Items.Find(item.DataGuid);
    if (!data || !data->HasDropInitializers()) continue;
    const auto view = Make<StoreItemAsInventoryItem>(Ptr<InventoryItem>(&item));
    // The tag is read before InitializeDrop, since hasMigrated must describe the item as it was in
    // the save.
    hasMigrated |= !view->HasTag(InventoryItemTags::DropInitialized);
    data->InitializeDrop(*view);
    view->Dispose();
  }
  // Some items have just received the mark of an errand, and a marked item becomes cursed when the hero puts it on. If
  // the errand is already fulfilled, clearing the cache removes its marks again.
  if (hasMigrated) Facade::QuestsManager->ClearCache();
}

Task<> SaveFixes::MigrateSaves() {
  Storage& storage = *Facade::Storage;
  CharacterStorage& hero = storage.CurrentCharacterStorage();
  // Each step has its own guard, so that a failure in one doesn't keep the following ones from
  // running.
  Guarded([&] { AdoptLocksOfStoredItems(storage); });
  Guarded([&] { CloseMinotaurQuest(hero.Progress.Quests.TheForgottenTemple); });
  Guarded([&] { RefundLegacySummons(hero); });
  Guarded([&] { RefundPerfectBlock(hero); });
  FixAcropolisQuest(hero.Progress.Quests);
  co_await hero.Progress.Map.FogOfWarV3.CompressPositions();
}

Task<> SaveFixes::TryReceiveSealForEachFiveStarItem() {
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  if (hero.CharacterMigrateCache.SealsForFiveStarsEquipment) co_return;
  // Set before the window is awaited, so a second call in the meantime returns at once. It is also
  // set when the count is 0, so five-star items found later earn nothing here.
  hero.CharacterMigrateCache.SealsForFiveStarsEquipment = true;
  const auto count = std::ranges::count_if(hero.Inventory.Equipment.Items(), &HasFiveStars);
  // Three such items give one reward of three seals, not three windows.
  if (const auto seal = SealOfAnanke(); seal && count > 0)
    co_await Facade::RewardsReceiver->ReceiveWithConfirmationWindow({Reward(seal, int(count))});
}
