// The mantis, which has a blade on each arm.
#pragma once
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/monsters/crawlers/rushing_monster.hpp"

class MantisAi : public RushingMonster {
 public:
  static constexpr Name AttackAnimations[]{"Attack_1", "Attack_2"};

  void Describe(Fields& f) override;

 private:
  AnimationList Attacks() const override { return AttackAnimations; }
  // Both clips end here, since the base class subscribes this to the "hit" event of whichever it
  // played. The event is passed on to choose among the attackers.
  void Hit(const AnimationEvent& event) override { Strikes::ById(_attackers, event); }
  void Steer(Vec3 direction) override;

  Attackers _attackers;
};
