// "Burning", in all tooltips: the hero is on fire, whether that hurts him or a power of his own has lit it.
#pragma once

class Player;

// Of a power whose flames do him no harm.
class IHeroFire {
 public:
  virtual ~IHeroFire() = default;
  virtual bool IsBurning(const Player& player) const = 0;
};

bool IsHeroBurning(Player& player);
