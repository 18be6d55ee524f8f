// Whether the hero counts as burning: he is on fire, even if it is a harmless fire that one of his powers lit.
#pragma once

class Player;

// Implemented by powers that set the hero on fire without hurting him.
class IHeroFire {
 public:
  virtual ~IHeroFire() = default;
  virtual bool IsBurning(const Player& player) const = 0;
};

bool IsHeroBurning(Player& player);
