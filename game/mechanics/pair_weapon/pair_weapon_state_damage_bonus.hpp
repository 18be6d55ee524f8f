// Powers that increase a weapon's damage while a condition is met: for example, while an ally is near.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

//   float DamageScale() const override { return 1.2f; }
//   bool Holds(PairWeaponTracker& tracker, bool isActive) const override {
//     return EnemyClass::CountEnemiesNear(tracker.Tf().Position(), WithTolerance(6, isActive)) > 2;
//   }
class PairWeaponStateDamageBonus : public PairWeaponMechanic {
 public:
  class StateBonusTracker;

  virtual float DamageScale() const = 0;
  virtual bool Holds(PairWeaponTracker& tracker, bool isActive) const = 0;  // `isActive`: the result of the last check
  virtual bool ShowsStatePip() const { return true; }
  virtual Name PopupKey() const { return {}; }

  // A radius that grows while the state holds, so that it doesn't flicker at its edge.
  float WithTolerance(float radius, bool isActive) const { return isActive ? radius + _edgeTolerance : radius; }
  float CheckInterval() const { return _checkInterval; }
  Color PopupColor() const { return _popupColor; }

  bool HasStatePip() const override { return ShowsStatePip(); }
  PairWeaponTracker& AddTracker(SceneObject& owner) const override;
  void Describe(Fields& f) override;

 protected:
  Color _popupColor = MechanicWords::Gold;
  float _checkInterval = 0.2f, _edgeTolerance = 0.5f;  // seconds and metres
};

// Calls Holds() every CheckInterval() seconds while a weapon that carries the power is in hand, and at once when the
// hero takes one in hand.
class PairWeaponStateDamageBonus::StateBonusTracker : public PairWeaponTrackerOf<PairWeaponStateDamageBonus> {
 public:
  bool IsActive() const { return _holds; }
  void OnFrame() override { Refresh(); }

 protected:
  void Begin() override;
  virtual void Boosted(const Weapon::HitArgs& hit, AI& enemy);

 private:
  void Refresh();
  void Set(bool holds);

  bool _holds = false, _wasInHand = false;
  double _nextCheck = 0;
};
