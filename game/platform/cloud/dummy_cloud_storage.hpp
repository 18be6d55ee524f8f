// The cloud storages of builds that have no server for saved games.
#pragma once
#include <filesystem>

#include "engine/core/wait.hpp"
#include "game/platform/cloud/cloud_storage.hpp"

class ICloudAuth;

class DummyCloudStorage final : public ICloudStorage, public ICloudStorageWithoutServer {
 public:
  Task<> Initialize(std::string, MergeResolution) override { return Wait::NextFrame(this); }
  Task<std::string> LoadGame() override {
    co_await Wait::NextFrame(this);
    co_return "";
  }
  Task<> SaveGame(std::string) override { return Wait::NextFrame(this); }
  Task<> Delete() override { return Wait::NextFrame(this); }
};

// Keeps the text in a file of its own in the data folder. Loading and saving fail while nobody is signed in.
class DummyCloudStorage_PlayerPrefs final : public ICloudStorage {
 public:
  DummyCloudStorage_PlayerPrefs(ICloudAuth& cloudService, std::filesystem::path folder);

  Task<> Initialize(std::string saveName, MergeResolution) override;
  Task<std::string> LoadGame() override;
  Task<> SaveGame(std::string data) override;
  Task<> Delete() override;

 private:
  std::string PrefsKey() const { return "DummyCloudStorage-" + _saveName; }
  std::filesystem::path File() const { return _folder / (PrefsKey() + ".json"); }
  void DemandSignIn() const;

  Ref<ICloudAuth> _cloudService;
  const std::filesystem::path _folder;
  std::string _saveName;
};
