// For definitions whose description changes while it is read.
#pragma once
#include "engine/core/event.hpp"

class IRefreshDetailsRequest {
 public:
  virtual ~IRefreshDetailsRequest() = default;
  Event<> RefreshDetailsRequested;
};
