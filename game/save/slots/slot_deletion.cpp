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
  // Nothing else knows of this tree, and it is held until the worker is done.
  co_return co_await Workers::Run(
      [tree = fresh.Get()] { return ObservableTreeSerializer().ToJson(*tree, OnlyOfThisDevice); });
}

void ClearAllItems(const PropertiesContainer& tree) {
  std::vector<Ref<ItemsContainer<void>>> containers;  // gathered first: clearing one takes away those inside it
  for (ItemsContainer<void>& container : tree.Query<ItemsContainer<void>>()) containers.push_back(&container);
  for (auto container : containers)
    if (container) container->ClearItems();
}

Task<> LoggingFailure(Task<> step) {
  try {
    co_await step;
  } catch (const std::exception& error) { Log::Exception(error); }
}

// Whether it is on the disk. What a slot can't read is deleted with the rest, and so is all if the disk has no room.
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
  // Made before anything is lost, so that nothing can fail between the old hero and the new one.
  const std::string newHero = co_await TextOfNewSlot(slot.StorageFactory);
  LogDeletionStep(2);

  const bool savedLocally = slot.LocalAutoSaver->IsEnabled, savedInCloud = slot.CloudAutoSaver->IsEnabled();
  EnableSavers(slot, false, false);
  LogDeletionStep(3);
  try {
    co_await slot.LocalAutoSaver->DeleteSaves();
  } catch (const std::exception&) {
    EnableSavers(slot, savedLocally, savedInCloud);
    slot.LocalAutoSaver->TriggerSave().Detach();  // his file may be gone already
    throw;
  }
  LogDeletionStep(4);
  slot.CloudAutoSaver->DeleteSaves().Detach();  // holds without an answer, which may take minutes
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
  // On another device the old hero still holds what he has given to the others here. So the slot's time goes on: the
  // new hero replaces the old one there too, unless he has been played any further, for more than a look at him.
  ObservableTreeSerializer().FromJsonOverride(taken, character->TakenFromStorage);
  character->CloudServices.ETag = eTag;
  StorageProgressEstimate::CacheTotalPlayTime(*character, played + TimeSpan::FromMinutes(1));
  slot.LocalAutoSaver->TriggerSave().Detach();
  slot.LocalAutoSaver->SaveImmediate();  // without a file, the next start would take the old hero from the cloud
  LogDeletionStep(10);
}

Task<> DeleteAllSlots(Ref<StorageFacade> slots, Ref<Storage> storage) {
  std::vector<Task<>> inTheCloud;
  for (auto saver : slots->CloudAutoSavers) inTheCloud.push_back(LoggingFailure(saver->DeleteSaves()));
  auto renew = [](const SaveSlotFacade& slot, PropertiesContainer& tree) {
    const int eTag = SaveVersion::ServicesOf(tree)->ETag;
    slot.StorageFactory->Renew(tree);
    SaveVersion::ServicesOf(tree)->ETag = eTag + 1;  // as after an import: no play makes an older copy count again
  };
  renew(slots->SharedStorage, *storage->SharedStorage);  // in one frame: no save may show some old and some new
  for (auto& hero : storage->CharacterStorage) renew(slots->SlotOf(*hero), *hero);

  if (co_await SaveOverAll(slots))
    for (auto saver : slots->LocalAutoSavers) co_await saver->ForceSave();  // the backups were still the old heroes
  for (auto& deletion : inTheCloud) co_await deletion;
}
