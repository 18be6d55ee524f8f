// Saves one slot's tree to its file on this device.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/core/task.hpp"

class ILocalAutoSaver : public Entity {
 public:
  virtual const std::string& Id() const = 0;  // the name of the file, without ".json"
  bool IsEnabled = true;                      // switching it on saves nothing by itself

  virtual Task<> ResolveGameOpenAsync() = 0;  // loads the file, once; switches the saver off if that fails
  virtual Task<> LoadAnew() = 0;              // loads again, after the file was replaced or removed
  virtual void BeginAnew() = 0;               // if the file couldn't be read, lets the next save move it aside
  virtual Task<> DeleteSaves() = 0;
  virtual Task<> TriggerSave() = 0;  // within seconds, as after a change
  virtual Task<> ForceSave() = 0;    // now, on a worker
  virtual bool SaveImmediate() = 0;  // saves before it returns; false if changes aren't on the disk then
  virtual bool KeepsChanges() = 0;   // false while its file can't be read or written

  virtual bool IsFailing() const = 0;  // whether the last save of any slot failed, as on a full disk; it is retried
  Event<> FailingChanged;
};
