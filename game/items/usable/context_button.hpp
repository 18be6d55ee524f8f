// The buttons in the details of an item. They come from the window and from the item's definition.
#pragma once
#include <string>
#include <vector>

#include "engine/core/event.hpp"

class IInventoryItem;

enum class ContextButtonType { Main, Negative, Neutral, RewardedAd };

struct ContextButton {
  ContextButtonType ButtonType = ContextButtonType::Neutral;
  std::string Label;                           // an entry of "Master"
  Callback<void(Ptr<IInventoryItem>)> Action;  // gets the item that is shown
};

class IContextButtonProvider {
 public:
  virtual ~IContextButtonProvider() = default;
  virtual std::vector<ContextButton> ContextItems() = 0;
};
