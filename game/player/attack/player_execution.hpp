// The hero's side of attacks that he and his victim play together: who may be one, with which moves, and who glows.
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "engine/scene/component.hpp"
#include "game/combat/character/paired_attack.hpp"
#include "game/player/animation/hero_animation_preload.hpp"

class Health;
class Player;
class PlayerAttackStart;
class Renderer;
class WeaponData;

// Masteries and mechanics decide when; the attack itself is the character's riposte.
class PlayerExecution : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  struct Finisher {  // states of the attacker
    Name Riposte, Backstab;
    void Describe(Fields& f);
  };

  // A heavy press has become a finisher, whichever it is: each says so before its first blow.
  Event<CharacterBase&, const PlayerAttackStart&> Finishing;

  bool IsExecuting() const { return _isExecuting; }  // nothing hurts him meanwhile
  bool IsPaired(const CharacterBase& victim) const;

  Ref<CharacterBase> VictimOf(Ref<Health> target, float maxDistance) const;  // none if he can't be executed now
  static bool HasVictimState(const CharacterBase& victim);

  const Finisher& FinisherOf(Ref<Weapon> weapon) const;
  const Finisher& FinisherWith(const WeaponData* data) const;  // none: with bare hands
  static bool FinishesWithBlows(const WeaponData* data);       // else with stabs
  Ref<Weapon> OtherHandOf(Ref<Weapon> weapon) const;
  PairedAttack ExecutionOf(Ref<Weapon> weapon) const;

  Task<> Execute(CharacterBase& victim, Ref<Weapon> weapon, float stabHealthShare);
  Task<> PlayPair(CharacterBase& victim, PairedAttack pair);  // ends with his own move; the victim's may go on
  Task<> HoldWhilePaired(Ref<CharacterBase> victim, Task<> pairing);

  // Each source lets one character glow, or none. Asking again for the same costs nothing.
  void Glow(const Entity& source, Ref<CharacterBase> target);

  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;

  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void SetExecuting(bool isExecuting);
  void RefreshGlow();

  Ref<Player> _player;
  float _maxGlowWidth = 4;
  Finisher _stabs{"core_main_riposte_01", "core_main_backstab_01"};
  Finisher _blows{"mace_main_riposte_01", "mace_main_backstab_01"};
  Finisher _fists{"unarmed_main_riposte_01", "unarmed_main_backstab_01"};

  Table<Ref<const Entity>, Ref<CharacterBase>> _glowTargets;
  std::vector<Ref<Renderer>> _renderers;
  std::vector<Ref<CharacterBase>> _pairedVictims;
  bool _isExecuting = false;
};
