// What a weapon's power shows on the HUD, and the words that pop up for it.
#include "game/combat/feedback/damage_popup.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/weapon_hands.hpp"

void PairWeaponTracker::WatchHands() {
  const PairWeaponMechanic& shown = Mechanic();
  const bool hasPips = shown.HasReadyPip() || shown.HasStatePip() || shown.HasCountPip();
  // A weapon with neither pips nor a mark has nothing to refresh, so it doesn't listen at all.
  if (!hasPips && shown.Mark() == MechanicMark::None) return;
  _handsWatch = WeaponHands::Watch(&Player(), {this, &PairWeaponTracker::RefreshHandPips});
  Player().EquipmentSets().Changed.Add(this, &PairWeaponTracker::RefreshHandPips);
  // The listeners above report changes, so the state at the start has to be shown by hand.
  RefreshHandPips();
}

void PairWeaponTracker::RefreshHandPips() {
  Player().UniqueMechanics().ReadyPips.SetHidden(Mechanic(), !IsInHand());
  RefreshStatePip();
  RefreshCountPip();
}

void PairWeaponTracker::ShowState(bool holds) {
  _stateHolds = holds;
  // From the first call on, the pip is kept up to date even if the mechanic doesn't declare one.
  _usesStatePip = true;
  RefreshStatePip();
}

void PairWeaponTracker::RefreshStatePip() {
  // After the end a late call must not put back a pip that has been removed.
  if (IsEnded() || !(_usesStatePip || Mechanic().HasStatePip())) return;
  MechanicCounters& counters = Player().UniqueMechanics().Counters;
  if (IsInHand())
    counters.Set(_stateKey, {.Source = &Mechanic(),
                             .Current = _stateHolds,
                             .Max = 1,
                             .Color = Mechanic().PipColor(),
                             .IsHighlighted = _stateHolds});
  else
    counters.Remove(_stateKey);
}

void PairWeaponTracker::ShowCount(int current, int max, bool isHighlighted) {
  // The count is kept while the weapon is out of hand, so the pip comes back with the latest
  // numbers when the weapon does. Until the first call there is no count, and RefreshCountPip does
  // nothing.
  _count = Count{current, max, isHighlighted};
  RefreshCountPip();
}

void PairWeaponTracker::RefreshCountPip() {
  if (IsEnded() || !_count) return;
  MechanicCounters& counters = Player().UniqueMechanics().Counters;
  if (IsInHand())
    counters.Set(_countKey, {.Source = &Mechanic(),
                             .Current = _count->Current,
                             .Max = _count->Max,
                             .Color = Mechanic().PipColor(),
                             .IsHighlighted = _count->IsHighlighted});
  else
    counters.Remove(_countKey);
}

void PairWeaponTracker::RemovePips() {
  PlayerUniqueMechanics& mechanics = Player().UniqueMechanics();
  mechanics.Counters.Remove(_stateKey);
  mechanics.Counters.Remove(_countKey);
}

void PairWeaponTracker::SetActivePhase(bool isActive) {
  Player().UniqueMechanics().ReadyPips.SetHighlighted(Mechanic(), isActive);
}

PairWeaponMarks& PairWeaponTracker::Marks() {
  // Made on first use, so a power without marks doesn't pay for them.
  if (!_marks) _marks = std::make_unique<PairWeaponMarks>(*this);
  return *_marks;
}

// Returns whether the word was shown. With perEnemy, two enemies struck by one attack can each get
// the word. Without it the enemy in the key is null, so both share one entry and the second is
// held back.
bool PairWeaponTracker::TryPopupOncePerAttack(Ref<AI> enemy, Name key, Color color, bool perEnemy, Ref<HealthBase> at) {
  if (!enemy || !key) return false;
  // The null tests come first, so that a call that can't show anything doesn't use up the pass for
  // this attack.
  if (!_popups.TryPass({key, perEnemy ? enemy : nullptr}, _attack, Mechanic().PopupInterval())) return false;
  // A given `at` moves the word but doesn't change whom the limit counts.
  DamagePopup::SpawnWord(at ? at : enemy->Health(), {MechanicWords::Table, key}, color);
  return true;
}

bool PairWeaponTracker::TrySay(Ref<AI> enemy, Name key, Color color) {
  return TryPopupOncePerAttack(enemy, key, color, true);
}

bool PairWeaponTracker::TrySayFrom(Name table, Ref<AI> enemy, Name key, Color color) {
  // The table isn't part of the key, so the same word key from two tables shares one limit, also
  // with TrySay.
  if (!enemy || !_popups.TryPass({key, enemy}, _attack, Mechanic().PopupInterval())) return false;
  DamagePopup::SpawnWord(enemy->Health(), {table, key}, color);
  return true;
}

bool PairWeaponTracker::TrySayOnHero(Name key, Color color) {
  // This path doesn't go through the limit in _popups.
  return MechanicWords::TryShowOnHero(Player(), &Mechanic(), key, color);
}
