// With two weapons of one kind, heavy attacks strike with both once the hero has learned the dual stance, and light
// attacks once he has learned the blade dance.
#pragma once
#include <array>

#include "game/masteries/warfare/dual_stance_tables.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/attack/player_attack_start.hpp"

class Player;
class PlayerChargedSwing;

// Changes the attack that PlayerAttacker is about to play. Most kinds of attack have a table of moves, which are
// played in turn.
class PlayerDualStance : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  using Learned = WarfareMasteryData::Learned;

  // The moves that replace ordinary attacks of this kind; empty if nothing replaces them. `chargesBlades`: the button
  // of a heavy attack with two blades is held.
  DualAttacks AttacksOf(const Learned& learned, PlayerAttackKind kind, const PlayerHands& hands,
                        bool chargesBlades) const;
  bool HoldsBladesPair() const;

  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  struct AttackChain {
    int Played = 0;  // total number of attacks played
    int Turn = 0;    // index of the next move, modulo the size of the table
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
  Ptr<PlayerAttackStart> _dualAttack;  // the last attack that was changed; null once it plays
  DualAttack _playing;                 // the move of that attack
  bool _isChained = false;             // false for a held attack with two blades, which doesn't advance Turn
  int _rootMotionVersion = 0, _windUpVersion = 0;
};
