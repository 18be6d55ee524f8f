// The savers and the factory of each of the five slots.
#pragma once
#include <vector>

#include "game/save/slots/cloud/cloud_save_slot.hpp"
#include "game/save/slots/local_auto_saver.hpp"
#include "game/save/slots/storage_factory.hpp"

struct SaveSlotFacade {
  Ref<ILocalAutoSaver> LocalAutoSaver;
  Ref<ICloudAutoSaver> CloudAutoSaver;
  Ref<IStorageFactory> StorageFactory;
};

class StorageFacade : public Entity {
 public:
  static constexpr std::string_view SharedSaveName = "shared-saves";

  // The savers of a hero's slot are found by the id of its factory, those of the shared slot by SharedSaveName. Throws
  // std::logic_error if a slot lacks a saver.
  StorageFacade(IStorageFactory& sharedFactory, std::vector<Ref<ILocalAutoSaver>> localAutoSavers,
                std::vector<Ref<ICloudAutoSaver>> cloudAutoSavers,
                const std::vector<Ref<IStorageFactory>>& characterFactories);

  const std::vector<Ref<ILocalAutoSaver>> LocalAutoSavers;  // the shared slot's saver comes first
  const std::vector<Ref<ICloudAutoSaver>> CloudAutoSavers;
  const SaveSlotFacade SharedStorage;
  const std::vector<SaveSlotFacade> CharacterStorage;  // indexed by SelectedCharacterIndex

  const SaveSlotFacade& SlotOf(const ::CharacterStorage& hero) const;  // throws std::logic_error if he has no slot

 private:
  SaveSlotFacade SlotOf(std::string_view id, IStorageFactory& factory) const;
  std::vector<SaveSlotFacade> SlotsOf(const std::vector<Ref<IStorageFactory>>& factories) const;
};
