// Parts of the world that may have to be downloaded before the hero goes there.
#pragma once
#include <string_view>

#include "engine/core/event.hpp"
#include "engine/core/guid.hpp"

class IContentPacks : public Entity {
 public:
  virtual Task<> InitializeAsync() = 0;
  virtual bool CanLoad(std::string_view key) const = 0;  // it belongs to no pack, or its pack is on the device

  // Brings what the area of a revive fountain needs, if the player agrees. Whether play can start there.
  virtual Task<bool> PrepareStartAsync(Guid fountain) = 0;

  Event<> PackArrived;
};

// For a game that is installed with all of its content.
class DummyContentPacks : public IContentPacks {
 public:
  Task<> InitializeAsync() override { co_return; }
  bool CanLoad(std::string_view) const override { return true; }
  Task<bool> PrepareStartAsync(Guid) override { co_return true; }
};
