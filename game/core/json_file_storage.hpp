// A save file that survives crashes and damage.
#pragma once
#include <filesystem>
#include <memory>

#include "game/core/local_storage.hpp"

// The file ends in a digest of its text. A new text is written beside it and takes its place in one step, and the old
// one stays as a backup. What is found damaged is moved aside, never deleted.
class JsonFileStorage final : public ILocalStorage {
 public:
  JsonFileStorage(const std::filesystem::path& directory, const std::string& fileName);

  const std::string& Id() const override;
  Task<> SaveAsync(std::string text) override;
  void Save(std::string_view text) override;
  SaveData Load() override;  // not while a save is being written
  Task<SaveData> LoadAsync() override;
  Task<> DeleteAll() override;
  void SetOldFilesAside() override;
  std::string Prepare(std::string_view text) override;
  void UsePrepared(const std::string& fileName) override;

  // Writes, replaces, reads and deletes a save of no worth, so that a fault of the disk shows before there is a real
  // one.
  static void WarmUpOnMainThread(const std::filesystem::path& cacheFolder);

 private:
  class Slot;
  std::shared_ptr<Slot> _slot;  // a worker may use it a little longer
};
