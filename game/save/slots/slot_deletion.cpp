#include "game/save/slots/slot_deletion.hpp"

#include "engine/core/core.hpp"
#include "engine/core/log.hpp"
#include "engine/core/workers.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/save_version.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/save/slots/storage_progress_estimate.hpp"

namespace {
const TreeElementsTags OnlyOfThisDevice = SkipStorageAll | SkipStorageCloud;

std::vector<Ref<CharacterStorage>> beingDeleted;

void LogDeletionStep(int step) { Log::Info("--- delete character {}", step); }

void EnableSavers(const SaveSlotFacade& slot, bool local, bool cloud) {
  if (slot.LocalAutoSaver) slot.LocalAutoSaver->IsEnabled = local;
  if (slot.CloudAutoSaver) slot.CloudAutoSaver->SetEnabled(cloud);
}

Task<std::string> TextOfNewSlot(Ref<IStorageFactory> factory) {
  const Ptr<PropertiesContainer> fresh = factory->CreateStorage();
  // The worker may read the tree: no other code uses it, and `fresh` keeps it alive until the worker is done.
  co_return co_await Workers::Run(
      [tree = fresh.Get()] { return ObservableTreeSerializer().ToJson(*tree, OnlyOfThisDevice); });
}

void ClearAllItems(const PropertiesContainer& tree) {
  std::vector<Ref<ItemsContainer<void>>> containers;  // collected first: clearing a container removes those inside it
  for (ItemsContainer<void>& container : tree.Query<ItemsContainer<void>>()) containers.push_back(&container);
  for (auto container : containers)
    if (container) container->ClearItems();
}

Task<> LoggingFailure(Task<> step) {
  try {
    co_await step;
  } catch (const std::exception& error) { Log::Exception(error); }
}

// Saves all slots and returns whether they are on the disk. First deletes the files that can't be read. If saving then
// fails, as on a full disk, deletes all files and tries again.
Task<bool> SaveOverAll(Ref<StorageFacade> slots) {
  for (bool isFull : {false, true}) {
    for (auto saver : slots->LocalAutoSavers)
      if (isFull || !saver->IsEnabled) co_await LoggingFailure(saver->DeleteSaves());
    for (auto saver : slots->LocalAutoSavers) {
      saver->IsEnabled = true;
      saver->TriggerSave().Detach();
    }
    if (slots->SharedStorage.LocalAutoSaver->SaveImmediate()) co_return true;
  }
  co_return false;
}
}  // namespace

bool IsBeingDeleted(const CharacterStorage& character) {
  return std::ranges::any_of(beingDeleted, [&](const auto& doomed) { return doomed.Get() == &character; });
}

Task<> DeleteCharacter(Ref<StorageFacade> slots, Ref<CharacterStorage> character) {
  beingDeleted.push_back(character);
  const Finally gone{[character] { std::erase(beingDeleted, character); }};
  LogDeletionStep(1);
  const SaveSlotFacade slot = slots->SlotOf(*character);
  // Made before anything is lost: if this fails, the old hero is still there.
  const std::string newHero = co_await TextOfNewSlot(slot.StorageFactory);
  LogDeletionStep(2);

  const bool savedLocally = slot.LocalAutoSaver->IsEnabled, savedInCloud = slot.CloudAutoSaver->IsEnabled();
  EnableSavers(slot, false, false);
  LogDeletionStep(3);
  try {
    co_await slot.LocalAutoSaver->DeleteSaves();
  } catch (const std::exception&) {
    EnableSavers(slot, savedLocally, savedInCloud);
    slot.LocalAutoSaver->TriggerSave().Detach();  // some of the hero's files may be deleted already
    throw;
  }
  LogDeletionStep(4);
  slot.CloudAutoSaver->DeleteSaves().Detach();  // final even before the cloud answers, which may take minutes
  LogDeletionStep(5);

  const int eTag = character->CloudServices.ETag;
  const TimeSpan played = StorageProgressEstimate::GetTotalPlayTime(*character);
  const std::string taken = ObservableTreeSerializer().ToJson(character->TakenFromStorage);
  ClearAllItems(*character);
  LogDeletionStep(6);
  co_await Wait::NextFrame(slots);
  character->RestoreToDefaultValues();
  LogDeletionStep(7);
  co_await Wait::NextFrame(slots);
  EnableSavers(slot, true, true);
  LogDeletionStep(8);
  LogDeletionStep(9);
  ObservableTreeSerializer().FromJsonOverride(newHero, *character, OnlyOfThisDevice);
  // On another device, the old hero still has the items that he gave to other heroes here. So that they don't exist
  // twice, the new hero should replace him there too. The longer play time wins, so the new hero begins with a minute
  // more than the old one.
  ObservableTreeSerializer().FromJsonOverride(taken, character->TakenFromStorage);
  character->CloudServices.ETag = eTag;
  StorageProgressEstimate::CacheTotalPlayTime(*character, played + TimeSpan::FromMinutes(1));
  slot.LocalAutoSaver->TriggerSave().Detach();
  slot.LocalAutoSaver->SaveImmediate();  // without a file, the next start might take the old hero from the cloud
  LogDeletionStep(10);
}

Task<> DeleteAllSlots(Ref<StorageFacade> slots, Ref<Storage> storage) {
  std::vector<Task<>> inTheCloud;
  for (auto saver : slots->CloudAutoSavers) inTheCloud.push_back(LoggingFailure(saver->DeleteSaves()));
  auto renew = [](const SaveSlotFacade& slot, PropertiesContainer& tree) {
    const int eTag = SaveVersion::ServicesOf(tree)->ETag;
    slot.StorageFactory->Renew(tree);
    SaveVersion::ServicesOf(tree)->ETag = eTag + 1;  // as after an import: older copies always lose
  };
  renew(slots->SharedStorage, *storage->SharedStorage);  // all in one frame, so that no save mixes old and new trees
  for (auto& hero : storage->CharacterStorage) renew(slots->SlotOf(*hero), *hero);

  if (co_await SaveOverAll(slots))
    for (auto saver : slots->LocalAutoSavers) co_await saver->ForceSave();  // saves again: the backups are still old
  for (auto& deletion : inTheCloud) co_await deletion;
}
