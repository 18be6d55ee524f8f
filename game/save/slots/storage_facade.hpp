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

  // A slot's savers are found by the id of its factory. Throws std::logic_error if a slot lacks one.
  StorageFacade(IStorageFactory& sharedFactory, std::vector<Ref<ILocalAutoSaver>> localAutoSavers,
                std::vector<Ref<ICloudAutoSaver>> cloudAutoSavers,
                const std::vector<Ref<IStorageFactory>>& characterFactories);

  const std::vector<Ref<ILocalAutoSaver>> LocalAutoSavers;  // the shared slot's first
  const std::vector<Ref<ICloudAutoSaver>> CloudAutoSavers;
  const SaveSlotFacade SharedStorage;
  const std::vector<SaveSlotFacade> CharacterStorage;  // by "SelectedCharacterIndex"

  const SaveSlotFacade& SlotOf(const ::CharacterStorage& hero) const;  // throws std::logic_error if there is none

 private:
  SaveSlotFacade SlotOf(std::string_view id, IStorageFactory& factory) const;
  std::vector<SaveSlotFacade> SlotsOf(const std::vector<Ref<IStorageFactory>>& factories) const;
};
