// Where the save text of one slot is kept for all devices of a player.
#pragma once
#include <string>

#include "engine/core/event.hpp"

// Two devices have written, and neither knew of the other.
struct MergeResolutionArgs {
  std::string Original, Unmerged;
};
enum class MergeResolutionResult { Original, Unmerged };  // the one to keep
using MergeResolution = Callback<MergeResolutionResult(const MergeResolutionArgs&)>;

// All its tasks may fail, and may take for ever.
class ICloudStorage : public Entity {
 public:
  virtual Task<> Initialize(std::string saveName, MergeResolution resolutionPredicate) = 0;  // as often as you like
  virtual Task<std::string> LoadGame() = 0;  // empty if there is no save
  virtual Task<> SaveGame(std::string data) = 0;
  virtual Task<> Delete() = 0;
};

class ICloudStorageSeeingOtherDevices {
 public:
  virtual ~ICloudStorageSeeingOtherDevices() = default;
  // A save has met this text, which it didn't know, and fails without writing. The next save would write over it.
  Event<const std::string&> SavedElsewhere;
};

// Keeps nothing, so that its empty answer is final.
class ICloudStorageWithoutServer {
 public:
  virtual ~ICloudStorageWithoutServer() = default;
};
