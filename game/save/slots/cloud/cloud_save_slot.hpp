// A slot's copy in the cloud: the state that the player sees, and the saver that the game uses.
#pragma once
#include "engine/core/event.hpp"
#include "game/save/slots/cloud/cloud_save_status.hpp"

class ICloudSaveSlot : public Entity {
 public:
  virtual CloudSaveState State() const = 0;
  virtual std::optional<DateTime> SavedAt() const = 0;  // Utc
  Event<ICloudSaveSlot&> StateChanged;
  virtual Task<> SaveNow() = 0;  // for a save that the player asks for, and before an export
};

// No task fails because of an error of the cloud.
class ICloudAutoSaver : public ICloudSaveSlot {
 public:
  virtual const std::string& Id() const = 0;  // the name of the saved game
  virtual bool IsEnabled() const = 0;
  virtual void SetEnabled(bool enabled) = 0;

  // Decides whether the local or the cloud copy counts; nothing is uploaded before that. If called again some time
  // later while nobody plays, it checks whether another device has saved meanwhile.
  virtual Task<bool> ResolveGameOpen() = 0;
  virtual Task<bool> TakeNews() = 0;        // like ResolveGameOpen, even if the last check was just now
  virtual void SetInPlay(bool inPlay) = 0;  // the cloud copy can replace the live tree only while this is false
  virtual bool IsSavesResolved() const = 0;
  virtual bool IsBehind() const = 0;            // the cloud has a copy that isn't here and must not be overwritten
  virtual bool PutAside(std::string text) = 0;  // keeps what an import has replaced; false if it can't be written
  Event<ICloudAutoSaver&> SavesResolved;

  // The first three upload the slot if it has changed.
  virtual Task<> TriggerSave() = 0;  // at least a minimum time after the last upload by any of them
  virtual Task<> TriggerSaveWithoutGap() = 0;
  virtual Task<> ForceSave() = 0;  // starts within this frame: there may be no next one
  virtual Task<> DeleteSaves() = 0;
};
