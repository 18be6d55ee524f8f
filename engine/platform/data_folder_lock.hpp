// One game at a time on one data folder, as on a phone: two would overwrite each other's saves.
#pragma once
#include <filesystem>

// The system releases the lock when the process ends, however it ends.
class DataFolderLock {
 public:
  // Throws std::runtime_error with a message for the player if another game uses the folder, or it can't be written.
  explicit DataFolderLock(const std::filesystem::path& folder);
  DataFolderLock(const DataFolderLock&) = delete;
  ~DataFolderLock();

 private:
  int _handle;
};
