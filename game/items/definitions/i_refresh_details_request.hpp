// Implemented by definitions whose description may change while the player reads it.
#pragma once
#include "engine/core/event.hpp"

class IRefreshDetailsRequest {
 public:
  virtual ~IRefreshDetailsRequest() = default;
  Event<> RefreshDetailsRequested;
};
