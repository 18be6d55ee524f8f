// Parts of the world that may have to be downloaded before the hero goes there.
#pragma once
#include <string_view>

#include "engine/core/event.hpp"
#include "engine/core/guid.hpp"

inline constexpr int64_t Megabyte = 1 << 20;
inline int64_t RoundMegabytes(int64_t bytes) { return std::max<int64_t>(1, std::llrint(double(bytes) / Megabyte)); }

enum class ContentPackState { Ready, Missing, Downloading, Failed };

struct ContentPackStatus {
  std::string PackId;
  ContentPackState State = ContentPackState::Ready;
  int64_t Bytes = 0, DoneBytes = 0;

  int64_t Remaining() const {
    if (State == ContentPackState::Ready) return 0;
    return State == ContentPackState::Missing ? Bytes : std::max<int64_t>(0, Bytes - DoneBytes);
  }
};

class IContentPacks : public Entity {
 public:
  virtual Task<> InitializeAsync() = 0;
  virtual bool CanLoad(std::string_view key) const = 0;  // it belongs to no pack, or its pack is on the device

  // Brings what the area of a revive fountain needs, if the player agrees. Whether play can start there.
  virtual Task<bool> PrepareStartAsync(Guid fountain) = 0;

  Event<> PackArrived;

  // A game that comes whole has no packs.
  virtual std::span<const std::string> PackIds() const { return {}; }
  virtual ContentPackStatus GetStatus(const std::string& packId) const { return {packId}; }
  virtual int64_t PackBytes(const std::string& /*packId*/) const { return 0; }
  Event<const ContentPackStatus&> StatusChanged;
};

// For a game that is installed with all of its content.
class DummyContentPacks : public IContentPacks {
 public:
  Task<> InitializeAsync() override { co_return; }
  bool CanLoad(std::string_view) const override { return true; }
  Task<bool> PrepareStartAsync(Guid) override { co_return true; }
};
