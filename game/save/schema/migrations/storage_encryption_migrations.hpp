// Moves numbers that older saves hold in plain text into their enciphered places.
#pragma once
#include "game/save/schema/storage.hpp"

// What was moved is gone from its old place, so this may run as often as you like.
namespace StorageEncryptionMigrations {
void Migrate(Storage& storage);  // all of these
void MigrateShared(SharedStorage& shared);
void MigrateTool(ChargeableTool& tool);
void MigrateCharacter(CharacterStorage& character);  // and its weeks in the dungeons
}  // namespace StorageEncryptionMigrations
