// For bonuses whose factor is a fixed number, which the power's file may change.
#pragma once
#include "engine/data/fields.hpp"

//   class UM_Harpe : public WithDamageScale<PairWeaponDamageBonus> {
//    public:
//     UM_Harpe() : WithDamageScale(1.5f) {}  // unless the file says otherwise
template <class Bonus> class WithDamageScale : public Bonus {
 public:
  float DamageScale() const final { return _damageScale; }
  void Describe(Fields& f) override {
    Bonus::Describe(f);
    f("damageScale", _damageScale);
  }

 protected:
  explicit WithDamageScale(float damageScale) : _damageScale(damageScale) {}
  float _damageScale;
};
