// Jewellery that hurts its wearer: its effects are put on the hero again and again, for as long as he wears it.
#pragma once
#include "game/player/player.hpp"

class IWeaponElementalDamage;

class Player::SelfDamage : public Entity {
 public:
  explicit SelfDamage(Player& player);

 private:
  Task<> WatchJewellery();
  void Schedule();
  Task<> Apply();
  Task<> KeepUp(Ref<IWeaponElementalDamage> element, Ref<ADot> effect, CancelToken worn);

  Player& _player;
  CancelSource _selfDamageTokenSource;
};
