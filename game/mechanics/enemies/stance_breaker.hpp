// Whoever can break an enemy's stance, and so knows whether it is broken: the hero's parry.
#pragma once

class AI;

class IStanceBreaker {
 public:
  virtual ~IStanceBreaker() = default;
  virtual bool IsStanceBroken(const AI& enemy) const = 0;
};
