/*
 * Files each new map note under a fresh Guid.
 */
#include "game/save/schema/map/map.hpp"

MapNote& MapNotes::Create() { return Create(Guid::New().ToDigits()); }
