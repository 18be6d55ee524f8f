// An attack that two characters play together: a riposte, a backstab, an execution.
#pragma once
#include "engine/core/core.hpp"
#include "engine/core/name.hpp"
#include "game/combat/damage/finisher_stage.hpp"

class CharacterBase;
class Weapon;

struct PairedAttack {  // as it stands, the riposte
  Name AttackerState = "core_main_riposte_01", VictimState = "core_main_riposte_victim_01";
  Name GetupState = "core_main_riposte_getup_01";
  Name DeathState;  // none: the victim dies where his state leaves him
  float Distance = 0.85f;
  bool FromBehind = false;
  bool Uninterruptible = false;  // nor can it be parried
  Ref<::Weapon> Weapon, OtherWeapon;
  Callback<void(FinisherStage)> Strike;  // in place of the damage of each blow, unless the attack is lethal
  Callback<void()> Finish;               // when the victim falls, likewise
};

// The victim's chance to parry a riposte in his turn: he sets `IsParried`.
struct IncomingRiposte : Shared {
  Ref<CharacterBase> Attacker;
  bool HasStruck = false, IsParried = false, IsOver = false;

  bool CanBeParried() const { return !HasStruck && !IsParried && !IsOver; }
};
