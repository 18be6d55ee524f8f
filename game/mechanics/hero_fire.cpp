#include "game/mechanics/hero_fire.hpp"

#include "game/combat/over_time/dot.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/player.hpp"

bool IsHeroBurning(Player& player) {
  bool burns = player.Implementation(IFlammable{}).IsActive();
  player.UniqueMechanics().ForEach<IHeroFire>(
      [&](UniqueMechanic&, const IHeroFire& fire) { burns = burns || fire.IsBurning(player); });
  return burns;
}
