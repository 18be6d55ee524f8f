// The hero's side of attacks that he and his victim play together: who can be a victim, with which moves, who glows.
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

// Masteries and mechanics decide when an execution begins; CharacterBase::InitiateRiposte plays it.
class PlayerExecution : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  struct Finisher {  // states of the attacker
    Name Riposte, Backstab;
    void Describe(Fields& f);
  };

  // Raised when a heavy press has become a finisher of any kind, before its first blow.
  Event<CharacterBase&, const PlayerAttackStart&> Finishing;

  bool IsExecuting() const { return _isExecuting; }  // nothing hurts him meanwhile
  bool IsPaired(const CharacterBase& victim) const;

  Ref<CharacterBase> VictimOf(Ref<Health> target, float maxDistance) const;  // null if he can't be executed now
  static bool HasVictimState(const CharacterBase& victim);

  const Finisher& FinisherOf(Ref<Weapon> weapon) const;
  const Finisher& FinisherWith(const WeaponData* data) const;  // null: with bare hands
  static bool FinishesWithBlows(const WeaponData* data);       // with other weapons he stabs
  Ref<Weapon> OtherHandOf(Ref<Weapon> weapon) const;
  PairedAttack ExecutionOf(Ref<Weapon> weapon) const;

  Task<> Execute(CharacterBase& victim, Ref<Weapon> weapon, float stabHealthShare);
  Task<> PlayPair(CharacterBase& victim, PairedAttack pair);  // ends with the hero's animation; the victim's may go on
  Task<> HoldWhilePaired(Ref<CharacterBase> victim, Task<> pairing);

  // Makes `target` glow in place of the character that `source` made glow before; null: none. Repeated calls cost
  // nothing.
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
