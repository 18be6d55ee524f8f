// The spider. It dies on its back, with its legs drawn in.
#pragma once
#include "game/enemies/monsters/crawlers/rushing_monster.hpp"

class MeleeAttacker;

class FugaSpiderAi : public RushingMonster {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  AnimationList Attacks() const override;
  void Hit(const AnimationEvent&) override;
  void Steer(Vec3 direction) override { RushingMonster::Steer(Flat(direction)); }
  void Collapse(const DamageTakenEventArgs& death) override;

  Ref<MeleeAttacker> _attacker;
};
