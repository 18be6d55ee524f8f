// Empties slots: deletes their saves, here and in the cloud, and resets the live trees to those of a new game.
#pragma once
#include "engine/core/task.hpp"

class StorageFacade;
struct CharacterStorage;
struct Storage;

// Replaces the hero by a new one. The task has no owner, so it is completed whatever the player does meanwhile. When it
// ends, the new hero is on the disk; the cloud may get him much later. If the deletion fails, the task throws, and the
// old hero is still there and saved.
Task<> DeleteCharacter(Ref<StorageFacade> slots, Ref<CharacterStorage> character);
bool IsBeingDeleted(const CharacterStorage& character);  // the hero can't be played meanwhile

// Deletes all heroes, what they share and the settings for good: the new game outranks the copies on other devices.
// Call it in a scene in which nobody plays, and restart the game afterwards.
Task<> DeleteAllSlots(Ref<StorageFacade> slots, Ref<Storage> storage);
