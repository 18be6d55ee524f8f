// A save file that survives crashes and damage.
#pragma once
#include <filesystem>
#include <memory>

#include "game/core/local_storage.hpp"

// The file ends with a digest of its text. A new save is written to another file, which then replaces the old one in
// one step; the old file is kept as a backup. A save that Load finds damaged is renamed, not deleted.
class JsonFileStorage final : public ILocalStorage {
 public:
  JsonFileStorage(const std::filesystem::path& directory, const std::string& fileName);

  const std::string& Id() const override;
  Task<> SaveAsync(std::string text) override;
  void Save(std::string_view text) override;
  SaveData Load() override;  // must not run while a save is being written
  Task<SaveData> LoadAsync() override;
  Task<> DeleteAll() override;
  void SetOldFilesAside() override;
  std::string Prepare(std::string_view text) override;
  void UsePrepared(const std::string& fileName) override;

  // Writes, replaces, reads and deletes a dummy save, so that a disk error is logged before it matters.
  static void WarmUpOnMainThread(const std::filesystem::path& cacheFolder);

 private:
  class Slot;
  std::shared_ptr<Slot> _slot;  // a worker may still use it after the storage is destroyed
};
