// Carries all progress to another device by a code.
#pragma once
#include "engine/core/guid.hpp"
#include "game/save/slots/transfer/migration_store.hpp"

class ObservableTreeSerializer;
class PropertiesContainer;
class StorageFacade;
struct Storage;

class ICloudStorageMigrator : public Entity {
 public:
  virtual Task<Guid> ExportFromStorage(Ref<Storage> storage, Ref<StorageFacade> storageFacade) = 0;

  // Writes over the live trees, whose savers keep that like any change. A copy that is refused, missing, damaged or
  // incomplete fails it before anything has changed.
  virtual Task<> ImportIntoStorage(Ref<Storage> storage, Guid guid) = 0;
};

class CloudStorageMigrator final : public ICloudStorageMigrator {
 public:
  CloudStorageMigrator(ObservableTreeSerializer& serializer, IStorageMigrationCloudJsonStorage& cloudJsonStorage)
      : _serializer(serializer), _cloudJsonStorage(&cloudJsonStorage) {}

  Task<Guid> ExportFromStorage(Ref<Storage> storage, Ref<StorageFacade> storageFacade) override;
  Task<> ImportIntoStorage(Ref<Storage> storage, Guid guid) override;

 private:
  Task<std::string> Pack(Ptr<PropertiesContainer> tree);
  Task<> SettleHeroSlots(Ref<StorageFacade> storageFacade);

  ObservableTreeSerializer& _serializer;
  Ref<IStorageMigrationCloudJsonStorage> _cloudJsonStorage;
};
