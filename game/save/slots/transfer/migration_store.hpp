// The store that keeps exported progress under its code, so that another device can load it.
#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/task.hpp"

// The copy was made by a later version of the game, or doesn't say by which.
struct LowerAppVersionImportException : std::runtime_error {
  LowerAppVersionImportException(std::optional<std::string> importingAppVersion, const std::string& message)
      : runtime_error(message), ImportingAppVersion(std::move(importingAppVersion)) {}
  std::optional<std::string> ImportingAppVersion;
};

class IStorageMigrationCloudJsonStorage : public Entity {
 public:
  using Parts = std::vector<std::string>;
  virtual Task<> SaveDataAsync(std::string guid, Parts data) = 0;
  virtual Task<std::optional<Parts>> LoadDataAsync(std::string guid) = 0;  // nullopt if the code is unknown
};

class IStorageMigrationCloudJsonStorageAuth : public Entity {
 public:
  virtual Task<std::string> GetIdTokenAsync() = 0;  // a token that the store accepts
};
