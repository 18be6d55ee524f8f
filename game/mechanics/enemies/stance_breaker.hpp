// Implemented by the hero's parry, which can break an enemy's stance and knows whether it is broken.
#pragma once

class AI;

class IStanceBreaker {
 public:
  virtual ~IStanceBreaker() = default;
  virtual bool IsStanceBroken(const AI& enemy) const = 0;
};
