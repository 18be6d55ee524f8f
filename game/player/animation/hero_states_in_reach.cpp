// Which states the hero can enter with the weapons within his reach: what has to be loaded before he needs it.
#include "game/core/collection_extensions.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/masteries/hunting/hunting_mastery_data.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/movement/locomotion_states.hpp"
#include "game/services/facade.hpp"

namespace {
using HeldWeapon = PlayerHands::HeldWeapon;

// Returns the given weapons plus those that mechanics strike with. Weapon and hand are both
// compared, so the same weapon in the other hand counts as a further one.
std::vector<HeldWeapon> WithThoseOf(HeroAnimationPreload::Mechanics mechanics, const PlayerHands& hands,
                                    std::vector<HeldWeapon> weapons) {
  for (auto& mechanic : mechanics)
    if (auto extends = mechanic.As<IHandsInReach>())
      for (const HeldWeapon& more : extends->StrikingWeapons(hands)) {
        auto isSame = [&](const HeldWeapon& held) { return held.Weapon == more.Weapon && held.Hand == more.Hand; };
        if (std::ranges::none_of(weapons, isSame)) weapons.push_back(more);
      }
  return weapons;
}

bool HoldsShield(const PlayerHands& hands) {
  return std::ranges::any_of(hands.Held(),
                             [](auto& held) { return held.Weapon->ItemCategory().Is(ItemCategory::Shield); });
}
}  // namespace

// Takes a snapshot: later learning doesn't change it. If a mastery's data isn't there, its fields
// stay false.
HeroAnimationPreload::Learned HeroAnimationPreload::Learned::Now() {
  Learned learned;
  if (auto rogue = Facade::GetMasteryData<RogueMasteryData>()) {
    learned.RogueMastery = rogue->IsActive();
    learned.Crouch = IsLearned(rogue->Crouch);
    learned.SilentKill = IsLearned(rogue->SilentKill);
    // Any one of three skills is enough. SilentKill is read from the field, so it must be set
    // before this line.
    learned.RogueFinisher = learned.SilentKill || IsLearned(rogue->Backstab) || IsLearned(rogue->AnswerFromTheShadow);
    learned.CoupDeGrace = IsLearned(rogue->CoupDeGrace);
    learned.KnifeThrow = IsLearned(rogue->KnifeThrow);
  }
  if (auto warfare = Facade::GetMasteryData<WarfareMasteryData>()) {
    learned.WarfareMastery = warfare->IsActive();
    learned.DeadlyRiposte = IsLearned(warfare->DeadlyRiposte);
    learned.ChargedSwing = IsLearned(warfare->ChargedSwing);
    learned.DualStance = IsLearned(warfare->DualStance);
    learned.BladeDance = IsLearned(warfare->BladeDance);
    learned.LeapStrike = IsLearned(warfare->LeapStrike);
  }
  if (auto defense = Facade::GetMasteryData<DefenseMasteryData>())
    learned.MaceGroundSlam = IsLearned(defense->MaceGroundSlam);
  if (auto hunting = Facade::GetMasteryData<HuntingMasteryData>()) {
    learned.ArrowBarrage = IsLearned(hunting->Barrage);
    learned.SpearThrow = IsLearned(hunting->SpearThrow);
  }
  return learned;
}

HeroAnimationPreload::Selectors HeroAnimationPreload::Selectors::Of(const SceneObject& hero) {
  Selectors selectors;
  // Found once, so components that the hero gets later aren't included. StatesOf skips references
  // that have become empty.
  selectors._owners = hero.FindAll<IOptionalMoves>();
  return selectors;
}

// Lists the states for one pair of hands: first those that follow from the hands alone, then those
// that the hero's components add. Repeated and empty names are left in; StatesInReach removes
// them.
std::vector<Name> HeroAnimationPreload::Selectors::StatesOf(const Learned& learned, bool executes,
                                                            const PlayerHands& hands, Mechanics mechanics,
                                                            bool carriesShield) const {
  using namespace LocomotionStates;
  std::vector<Name> states{LocomotionOf(hands, false), LocomotionOf(hands, true)};
  for (int weight = 0; weight < StepBackWeights; ++weight) states.push_back(StepBackOf(hands, weight));
  for (Name state : PlayerBlocker::GuardOf(hands).States()) states.push_back(state);
  const bool holdsShield = PlayerBlocker::ShieldHandOf(hands).has_value();
  // With a shield in these hands, only the shield's state is added. Without one, the other state
  // is added, and the shield's too if carriesShield says that another grip within reach has one.
  if (holdsShield || carriesShield) states.push_back(PlayerBlocker::ExhaustedGuardOf(hands, true));
  if (!holdsShield) states.push_back(PlayerBlocker::ExhaustedGuardOf(hands, false));
  for (Name state : PlayerAttacker::BowStatesOf(hands)) states.push_back(state);

  const std::vector<HeldWeapon> attacking = PlayerAttacker::AttackingWeapons(hands);
  // Striking starts as a copy of the attacking weapons, so it contains them all. The grip refers
  // to learned and hands without copying them, so a component must not keep it after AddStates.
  const Grip grip{learned, executes, hands, attacking, WithThoseOf(mechanics, hands, attacking)};
  for (auto owner : _owners)
    if (owner) owner->AddStates(grip, states);
  return states;
}

// Widens the hands by those that mechanics can bring about, then unites the states of every grip.
// Without hands the result is empty, whatever the hero has learned.
std::vector<Name> HeroAnimationPreload::StatesInReach(const Selectors& selectors, const Learned& learned, bool executes,
                                                      std::span<const PlayerHands> hands, Mechanics mechanics) {
  // A copy, because the loops below add to it while they go through the original hands. Grips
  // added by one mechanic are therefore not extended by another: if one makes B from A and another
  // C from B, hands of just A reach A and B, but not C.
  std::vector<PlayerHands> reach(hands.begin(), hands.end());
  for (auto& mechanic : mechanics)
    if (auto extends = mechanic.As<IHandsInReach>())
      for (const PlayerHands& grip : hands)
        for (const PlayerHands& more : extends->ReachableHands(grip)) AddUnique(reach, more);

  // Must be known before the first call of StatesOf, since a grip without a shield gets an
  // additional state if any other grip has one.
  const bool carriesShield = std::ranges::any_of(reach, HoldsShield);
  std::vector<Name> states;
  // A repeated state keeps its first place and empty names are dropped: grips that give a, b and
  // then b, empty, c result in a, b, c.
  for (const PlayerHands& grip : reach)
    for (Name state : selectors.StatesOf(learned, executes, grip, mechanics, carriesShield))
      if (state) AddUnique(states, state);
  return states;
}
