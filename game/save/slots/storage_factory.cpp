#include "game/save/slots/storage_factory.hpp"

Ptr<PropertiesContainer> SharedStorageFactory::CreateStorage() const { return Make<SharedStorage>(Id()); }
Ptr<PropertiesContainer> CharacterStorageFactory::CreateStorage() const { return Make<CharacterStorage>(Id()); }
