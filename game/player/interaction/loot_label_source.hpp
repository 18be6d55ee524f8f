// Provides the things that the floating labels name.
#pragma once
#include <span>

#include "engine/core/event.hpp"

class IInteractable;

class ILootLabelSource {
 public:
  virtual ~ILootLabelSource() = default;
  virtual bool IsActive() const = 0;  // whether labels are wanted now
  virtual std::span<const Ref<IInteractable>> Revealed() const = 0;
  Event<> ActiveChanged;
};
