// Moves what older saves know of the explored world into today's form.
#pragma once
#include "game/save/schema/hero/character_storage.hpp"

void MigrateMapToV3(CharacterStorage& character);  // once for each hero
