// With two weapons of one kind heavy attacks strike with both, and once he knows the blade dance light ones do too.
#pragma once
#include <array>

#include "game/masteries/warfare/dual_stance_tables.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/attack/player_attack_start.hpp"

class Player;
class PlayerChargedSwing;

// It only changes what the attacker is about to play. Attacks of one sort go through their table in turn.
class PlayerDualStance : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  using Learned = WarfareMasteryData::Learned;

  // What he does in place of an ordinary attack. `chargesBlades`: it is a heavy one, and the button is held.
  DualAttacks AttacksOf(const Learned& learned, PlayerAttackKind kind, const PlayerHands& hands,
                        bool chargesBlades) const;
  bool HoldsBladesPair() const;

  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  struct AttackChain {
    int Played = 0;  // ever
    int Turn = 0;    // of the next move
  };
  static constexpr size_t Kinds = size_t(PlayerAttackKind::Counter) + 1;

  void OnAttackStarting(PlayerAttackStart& start);
  bool TryDoubleHeavy(PlayerAttackStart& start);
  bool TrySwap(PlayerAttackStart& start, bool chargesBlades);
  void OnAttackPlayed(PlayerAttackStart& start);
  Task<> EndChainAfter(Ptr<PlayerAttackStart> start, int played);
  Task<> ScaleRootMotion(Ptr<ITransitionResult> transition, float scale);
  Task<> SlowWindUp(Ptr<ITransitionResult> transition, DualAttack move);

  Ref<Player> _player;
  Ref<PlayerChargedSwing> _chargedSwing;
  Ptr<DualStanceTables> _tables;

  std::array<AttackChain, Kinds> _chains;
  Ptr<PlayerAttackStart> _dualAttack;  // the last one that was changed, until it plays
  DualAttack _playing;                 // its move
  bool _isChained = false;             // a charged one has no turn
  int _rootMotionVersion = 0, _windUpVersion = 0;
};
