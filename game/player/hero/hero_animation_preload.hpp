// Which states the hero can enter with the weapons within his reach: what has to be loaded before he needs it.
#pragma once
#include <span>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/core/name.hpp"
#include "game/player/equipment/player_hands.hpp"

class UniqueMechanic;

// Of mechanics that let him fight with more than he holds.
class IHandsInReach {
 public:
  virtual ~IHandsInReach() = default;
  virtual std::vector<PlayerHands> ReachableHands(const PlayerHands&) const { return {}; }
  virtual std::vector<PlayerHands::HeldWeapon> StrikingWeapons(const PlayerHands&) const { return {}; }
};

namespace HeroAnimationPreload {
using Mechanics = std::span<const Ptr<UniqueMechanic>>;

struct Learned {
  bool RogueMastery = false, Crouch = false, RogueFinisher = false, CoupDeGrace = false, KnifeThrow = false,
       SilentKill = false;
  bool WarfareMastery = false, DeadlyRiposte = false, ChargedSwing = false, DualStance = false, BladeDance = false,
       LeapStrike = false;
  bool MaceGroundSlam = false, ArrowBarrage = false, SpearThrow = false;

  static Learned Now();  // by the selected hero
};

// What the owner of a move is asked about.
struct Grip {
  const HeroAnimationPreload::Learned& Learned;
  bool Executes;
  const PlayerHands& Hands;
  std::vector<PlayerHands::HeldWeapon> Attacking, Striking;  // the second with those of mechanics
};

// On a component of the hero that has moves of its own.
class IOptionalMoves {
 public:
  virtual ~IOptionalMoves() = default;
  virtual void AddStates(const Grip& grip, std::vector<Name>& states) const = 0;
};

class Selectors {
 public:
  static Selectors Of(const SceneObject& hero);

  // Names may repeat, and be empty.
  std::vector<Name> StatesOf(const Learned& learned, bool executes, const PlayerHands& hands, Mechanics mechanics,
                             bool carriesShield) const;

 private:
  std::vector<Ref<IOptionalMoves>> _owners;
};

// Each once, in the order of the grips.
std::vector<Name> StatesInReach(const Selectors& selectors, const Learned& learned, bool executes,
                                std::span<const PlayerHands> hands, Mechanics mechanics = {});
}  // namespace HeroAnimationPreload
