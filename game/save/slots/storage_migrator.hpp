// Brings what earlier versions of the game have saved into today's form.
#pragma once
#include "engine/core/task.hpp"
#include "game/save/schema/migrations/storage_encryption_migrations.hpp"

class IStorageMigrator : public Entity {
 public:
  virtual Task<> Migrate() = 0;  // a second time it changes nothing
};

class StorageMigrator final : public IStorageMigrator {
 public:
  explicit StorageMigrator(Storage& storage) : _storage(&storage) {}
  Task<> Migrate() override {
    StorageEncryptionMigrations::Migrate(*_storage);
    co_return;
  }

 private:
  Ref<Storage> _storage;
};
