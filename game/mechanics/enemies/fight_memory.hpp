// Which enemies have hurt the hero and still fight him.
#pragma once
#include "game/enemies/framework/ai.hpp"

class Player;
class TargetFinder;

// An enemy is forgotten when it stops hunting the hero, dies, or is led home by its leash.
class FightMemory : public Entity {
 public:
  explicit FightMemory(Player& player);  // a part of the hero, destroyed with his object

  int Count() const { return _hurtYou.Count(); }
  bool HasHurtYou(Ref<AI> enemy);
  void Remember(Ref<AI> enemy);
  void Forget(Ref<AI> enemy) { _hurtYou.Remove(enemy); }

  static bool IsLedHome(Ref<AI> enemy);

 private:
  void OnHurt(const DamageTakenEventArgs& hit);
  void OnTargetChanged(TargetFinder& finder);

  Player& _player;
  Table<Ref<AI>, Subscription> _hurtYou;  // to each enemy's TargetChanged
};
