// Empties slots: the saves go, here and in the cloud, and the live trees become those of a new game.
#pragma once
#include "engine/core/task.hpp"

class StorageFacade;
struct CharacterStorage;
struct Storage;

// It has no owner, so that it comes to its end whatever the player does meanwhile. The new hero is on the disk when it
// ends; the cloud may hear of him much later. If a deletion fails, it throws, and the old hero is still there and
// saved.
Task<> DeleteCharacter(Ref<StorageFacade> slots, Ref<CharacterStorage> character);
bool IsBeingDeleted(const CharacterStorage& character);  // he can't be played meanwhile

// All heroes, what they share and the settings, for good: the new game outranks every copy that another device has. For
// a scene in which nobody plays, and the game is to be restarted then.
Task<> DeleteAllSlots(Ref<StorageFacade> slots, Ref<Storage> storage);
