#include "game/save/slots/storage_facade.hpp"

template <class T> static Ref<T> SaverOf(std::string_view id, const std::vector<Ref<T>>& savers) {
  for (auto& saver : savers)
    if (saver->Id() == id) return saver;
  throw std::logic_error(fmt::format("no saver matches the id {}", id));
}

StorageFacade::StorageFacade(IStorageFactory& sharedFactory, std::vector<Ref<ILocalAutoSaver>> localAutoSavers,
                             std::vector<Ref<ICloudAutoSaver>> cloudAutoSavers,
                             const std::vector<Ref<IStorageFactory>>& characterFactories)
    : LocalAutoSavers(std::move(localAutoSavers)),
      CloudAutoSavers(std::move(cloudAutoSavers)),
      SharedStorage(SlotOf(SharedSaveName, sharedFactory)),
      CharacterStorage(SlotsOf(characterFactories)) {}

const SaveSlotFacade& StorageFacade::SlotOf(const ::CharacterStorage& hero) const {
  for (const SaveSlotFacade& slot : CharacterStorage)
    if (slot.StorageFactory->Id() == hero.Key()) return slot;
  throw std::logic_error(fmt::format("No slot saves {}", hero.Key()));
}

SaveSlotFacade StorageFacade::SlotOf(std::string_view id, IStorageFactory& factory) const {
  return {SaverOf(id, LocalAutoSavers), SaverOf(id, CloudAutoSavers), &factory};
}

std::vector<SaveSlotFacade> StorageFacade::SlotsOf(const std::vector<Ref<IStorageFactory>>& factories) const {
  std::vector<SaveSlotFacade> slots;
  for (auto& factory : factories) slots.push_back(SlotOf(factory->Id(), *factory));
  return slots;
}
