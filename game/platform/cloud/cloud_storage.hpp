// Stores the save text of one slot in the cloud, for all devices of a player.
#pragma once
#include <string>

#include "engine/core/event.hpp"

// The two versions of a save that two devices have written without knowing of each other.
struct MergeResolutionArgs {
  std::string Original, Unmerged;
};
enum class MergeResolutionResult { Original, Unmerged };  // the one to keep
using MergeResolution = Callback<MergeResolutionResult(const MergeResolutionArgs&)>;

// All its tasks may fail, and may never end.
class ICloudStorage : public Entity {
 public:
  virtual Task<> Initialize(std::string saveName, MergeResolution resolutionPredicate) = 0;  // may be called again
  virtual Task<std::string> LoadGame() = 0;  // empty if there is no save
  virtual Task<> SaveGame(std::string data) = 0;
  virtual Task<> Delete() = 0;
};

class ICloudStorageSeeingOtherDevices {
 public:
  virtual ~ICloudStorageSeeingOtherDevices() = default;
  // Raised when SaveGame finds the text of another device in the cloud. That call of SaveGame fails without writing;
  // the next one overwrites the text.
  Event<const std::string&> SavedElsewhere;
};

// Marks storages that keep nothing: their empty answer is final.
class ICloudStorageWithoutServer {
 public:
  virtual ~ICloudStorageWithoutServer() = default;
};
