// An attack that two characters play together: a riposte, a backstab, an execution.
#pragma once
#include "engine/core/core.hpp"
#include "engine/core/name.hpp"
#include "game/combat/damage/finisher_stage.hpp"

class CharacterBase;
class Weapon;

struct PairedAttack {  // the defaults are those of a riposte
  Name AttackerState = "core_main_riposte_01", VictimState = "core_main_riposte_victim_01";
  Name GetupState = "core_main_riposte_getup_01";
  Name DeathState;  // empty: the victim becomes a ragdoll at the event "dead" of VictimState
  float Distance = 0.85f;
  bool FromBehind = false;
  bool Uninterruptible = false;  // it can't be parried either
  Ref<::Weapon> Weapon, OtherWeapon;
  Callback<void(FinisherStage)> Strike;  // called for each blow instead of dealing damage; not if the attack is lethal
  Callback<void()> Finish;               // called when the last kick fells the victim; not if the attack is lethal
};

// A riposte that the victim can still parry, by setting `IsParried`.
struct IncomingRiposte : Shared {
  Ref<CharacterBase> Attacker;
  bool HasStruck = false, IsParried = false, IsOver = false;

  bool CanBeParried() const { return !HasStruck && !IsParried && !IsOver; }
};
