// The cloud storage of builds without saved games.
#pragma once
#include "engine/core/wait.hpp"
#include "game/platform/cloud/cloud_storage.hpp"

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
