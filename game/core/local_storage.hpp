// Where the save text of one slot is kept on this device.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/task.hpp"

enum class SaveRecovery {
  None,          // read as it was saved, or nothing was saved yet
  FromBackup,    // the save was missing or damaged
  StartedEmpty,  // the save and its backup were damaged; both were moved aside
};

struct SaveData {
  std::optional<std::string> SavedDataAsText;  // empty if there is no save; none if it couldn't be read
  SaveRecovery Recovery = SaveRecovery::None;
};

class ILocalStorage {
 public:
  virtual ~ILocalStorage() = default;
  virtual const std::string& Id() const = 0;
  virtual Task<> SaveAsync(std::string text) = 0;  // fails if the text couldn't be saved; the old one is there then
  virtual void Save(std::string_view text) = 0;    // the same on this thread, which may be any
  virtual SaveData Load() = 0;
  virtual Task<SaveData> LoadAsync() = 0;  // never fails
  virtual Task<> DeleteAll() = 0;          // fails if something is left
  virtual void SetOldFilesAside() = 0;     // which can't be read: the next save moves it aside, not over it

  // For slots that change together: the text waits on the disk, where no load sees it, until it is used. Any thread.
  virtual std::string Prepare(std::string_view text) = 0;     // the name of its file, which begins with the id
  virtual void UsePrepared(const std::string& fileName) = 0;  // does nothing if it isn't there
};
