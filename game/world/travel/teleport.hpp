// A place from which the hero can start a journey.
#pragma once
#include <string_view>

#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

class ITeleport {
 public:
  virtual ~ITeleport() = default;
  virtual bool CanTeleportFrom() const = 0;
  virtual Task<> TeleportTo(Vec3 position) = 0;  // with the effects of this place
  virtual Task<> TeleportTo(std::string_view teleportName) = 0;
};
