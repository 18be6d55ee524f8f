#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"

#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

PairWeaponTracker& PairWeaponStateDamageBonus::AddTracker(SceneObject& owner) const {
  return owner.Add<StateBonusTracker>();
}

void PairWeaponStateDamageBonus::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("popupColor", _popupColor);
  f("checkInterval", _checkInterval);
  f("edgeTolerance", _edgeTolerance);
}

void PairWeaponStateDamageBonus::StateBonusTracker::Begin() {
  ListenToWeaponHits({this, &StateBonusTracker::Boosted}, Victims::AlsoKilled);
  OnEnd([this] { Player().Stats().WeaponDamageDealtScaler.Remove(&Mechanic()); });
  Refresh();
}

void PairWeaponStateDamageBonus::StateBonusTracker::Refresh() {
  const bool wasInHand = std::exchange(_wasInHand, IsInHand());
  if (!_wasInHand) {
    Set(false);
    return;
  }
  if (wasInHand && Time::Now() < _nextCheck) return;
  _nextCheck = Time::Now() + Data().CheckInterval();
  Set(Data().Holds(*this, _holds));
}

void PairWeaponStateDamageBonus::StateBonusTracker::Set(bool holds) {
  if (std::exchange(_holds, holds) == holds) return;
  MechanicScaler& scaler = Player().Stats().WeaponDamageDealtScaler;
  if (holds)
    scaler.Set(&Mechanic(), Data().DamageScale());
  else
    scaler.Remove(&Mechanic());
  if (Data().ShowsStatePip()) ShowState(holds);
}

void PairWeaponStateDamageBonus::StateBonusTracker::Boosted(const Weapon::HitArgs& hit, AI& enemy) {
  if (_holds) TryPopupOncePerAttack(&enemy, Data().PopupKey(), Data().PopupColor(), false, hit.Health);
}
