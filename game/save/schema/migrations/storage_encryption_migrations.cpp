/*
 * Goes through the shared storage and then the storage of each hero, passing each old plain field
 * and its successor to CopyPlain. The narrower functions do the same for one part, down to a
 * single tool. What belongs to dungeons is left to DungeonMetaMigration.
 */
#include "game/save/schema/migrations/storage_encryption_migrations.hpp"

#include "game/save/schema/migrations/dungeon_meta_migration.hpp"

using EncryptionMigrationUtils::CopyPlain;

void StorageEncryptionMigrations::Migrate(Storage& storage) {
  MigrateShared(*storage.SharedStorage);
  for (auto& character : storage.CharacterStorage) MigrateCharacter(*character);
}

void StorageEncryptionMigrations::MigrateShared(SharedStorage& shared) {
  for (auto& tool : shared.PlayerCache.SharedUniqueMechanics.CooldownCollection.Items()) MigrateTool(tool);
}

void StorageEncryptionMigrations::MigrateTool(ChargeableTool& tool) { CopyPlain(tool.LegacyCharges, tool.Charges); }

void StorageEncryptionMigrations::MigrateCharacter(CharacterStorage& character) {
  Progress& progress = character.Progress;
  // Both collections have merchants with seeds of their own, so each must be gone through.
  for (auto* merchants : {&progress.MerchantStates, &progress.PersistentMerchantStates})
    for (auto& merchant : merchants->Items()) CopyPlain(merchant.LegacySeed, merchant.Seed);
  DungeonMetaMigration::Migrate(progress);
}
