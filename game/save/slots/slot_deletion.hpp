// Empties a hero's slot: his saves go, here and in the cloud, and the live tree becomes that of a new hero.
#pragma once
#include "engine/core/task.hpp"

class StorageFacade;
struct CharacterStorage;

// It has no owner, so that it comes to its end whatever the player does meanwhile. If a deletion fails, it throws, and
// the hero is still there and still saved.
Task<> DeleteCharacter(Ref<StorageFacade> slots, Ref<CharacterStorage> character);
bool IsBeingDeleted(const CharacterStorage& character);  // the cloud may take a while; he can't be played meanwhile
