// What keeps one slot's tree in its file on this device.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/core/task.hpp"

class ILocalAutoSaver : public Entity {
 public:
  virtual const std::string& Id() const = 0;  // the name of the file
  bool IsEnabled = true;                      // switching it on saves nothing by itself

  virtual Task<> ResolveGameOpenAsync() = 0;  // loads the file, once; switches the saver off if that fails
  virtual Task<> LoadAnew() = 0;              // another file, or none, has taken the place of that which was loaded
  virtual void BeginAnew() = 0;               // saving goes on though the file can't be read, which is moved aside then
  virtual Task<> DeleteSaves() = 0;
  virtual Task<> TriggerSave() = 0;  // soon, as after a change
  virtual Task<> ForceSave() = 0;    // now, on a worker
  virtual bool SaveImmediate() = 0;  // whether all of the slot is on the disk when this returns
  virtual bool KeepsChanges() = 0;   // false while its file can't be read or written

  virtual bool IsFailing() const = 0;  // the last save of any slot, as on a full disk; it is tried again and again
  Event<> FailingChanged;
};
