// A thing that the hero uses with animations of its own. They are loaded when he comes near.
#pragma once
#include <string_view>

class INeedsHeroAnimationsNearby {
 public:
  virtual ~INeedsHeroAnimationsNearby() = default;
  virtual std::string_view HeroAnimationLabel() const = 0;  // may be empty
};
