#include "game/combat/statuses/elemental_compatible_implementation.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(ElementalCompatibleImplementation);

void ElementalCompatibleImplementation::Describe(Fields& f) { f("health", _health, Fill::Self); }
