// A thing at which the hero moves in ways of its own. Their clips are loaded when he comes near.
#pragma once
#include <string_view>

class INeedsHeroAnimationsNearby {
 public:
  virtual ~INeedsHeroAnimationsNearby() = default;
  virtual std::string_view HeroAnimationLabel() const = 0;  // empty: none
};
