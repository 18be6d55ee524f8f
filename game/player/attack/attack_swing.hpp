// Follows one attack while it plays: the animation's events begin and end the swing of each blade, and each blade costs
// stamina once.
#pragma once
#include "game/player/attack/player_attacker.hpp"

// Lives as long as any of the animation states that it follows, and keeps the attack's PlayerAttackStart alive.
class PlayerAttacker::Swing : public Shared {
 public:
  Swing(PlayerAttacker& attacker, const Press& press, PlayerAttackStart& start, bool isFree);
  static void Begin(PlayerAttacker& attacker, const Press& press, PlayerAttackStart& start, bool isFree,
                    float exitTime);

 private:
  void Track(const Ptr<ITransitionResult>& transition, float exitTime);
  static Task<> FollowToEnd(Ptr<Swing> swing, Ptr<ITransitionResult> transition, float exitTime);
  void OnEvent(const AnimationEvent& event);
  Ref<Weapon> WeaponOrFist(Hand hand) const;

  void Open(Ref<Weapon> weapon);
  void Close(Ref<Weapon> weapon);
  void Shoot();
  void PayFor(Weapon& weapon);
  void PayMana(const Weapon& weapon) const;

  const Ref<PlayerAttacker> _attacker;
  const Press _press;
  const Ptr<PlayerAttackStart> _start;
  const bool _isFree;
  std::vector<Ref<Weapon>> _open, _paid;
  int _firstPrice = 0;
};
