// Powers of weapons that make a hit hurt more, by what is struck.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

struct DamageBonusHit {
  PairWeaponTracker& Tracker;
  AI& Enemy;
  DamageValidationEventArgs& Args;

  const ::Player& Player() const { return Tracker.Player(); }
  HealthBase& Target() const { return *Args.Sender; }
  Ref<WeaponData> Weapon() const { return ::Weapon::DataOf(Args.Damager); }
};

//   float DamageScale() const override { return 1.5f; }
//   bool Applies(PairWeaponTracker&, AI& enemy) const override { return EnemyClass::IsBeast(&enemy); }
class PairWeaponDamageBonus : public PairWeaponMechanic {
 public:
  class DamageBonusTracker;

  virtual float DamageScale() const = 0;
  virtual bool Applies(PairWeaponTracker& tracker, AI& enemy) const = 0;

  virtual bool OwnWeaponOnly() const { return true; }  // false: all that the hero deals
  virtual Name PopupKey() const { return {}; }         // the word over whom it hits harder
  virtual bool PopupPerEnemy() const { return true; }  // or only over the first in each attack

  virtual bool AppliesTo(const DamageBonusHit& hit) const { return Applies(hit.Tracker, hit.Enemy); }
  virtual float ScaleOf(const DamageBonusHit& hit) const { return AppliesTo(hit) ? DamageScale() : 1; }
  virtual bool Qualifies(PairWeaponTracker& tracker, AI& enemy) const { return Applies(tracker, enemy); }  // for marks

  bool CountsHit(const DamageValidationEventArgs& hit) const;
  static int Scale(int damage, float scale) { return RoundToInt(float(damage) * scale); }
  Color PopupColor() const { return _popupColor; }

  PairWeaponTracker& AddTracker(SceneObject& owner) const override;
  void Describe(Fields& f) override;

 protected:
  Color _popupColor = MechanicWords::Gold;
};

// Powers that need more than their two lines are a `WeaponPower<class TheirTracker, PairWeaponDamageBonus>`, and derive
// that tracker from DamageBonusTrackerOf. Whatever it overrides calls this class's too.
//
// It scales each hit of the hero before the guard and the armour of its victim. All hits of one frame on one pool get
// the same answer, whatever the first of them has changed.
class PairWeaponDamageBonus::DamageBonusTracker : public PairWeaponTrackerOf<PairWeaponDamageBonus> {
 public:
  void OnFrame() override;

 protected:
  void Begin() override;
  virtual bool Qualifies(AI& enemy) { return Data().Qualifies(*this, enemy); }
  virtual float ScaleOf(const DamageBonusHit& hit) { return Data().ScaleOf(hit); }
  virtual void Boosted(const DamageBonusHit& hit);
  virtual void ScaleHit(DamageValidationEventArgs& args);

 private:
  float SwingScaleOf(const DamageBonusHit& hit);
  void NoteHit(bool isBoosted);

  SwingGuard<float, Ref<HealthBase>> _swingScales;
  AttackGate<Ref<AI>> _flashes;

  struct LastHit {  // the pip of the mark shows for a moment what has just been struck
    bool IsBoosted = false;
    std::optional<uint64_t> Frame;
    double Until = -Infinity;
  };
  LastHit _lastHit;
};

template <class M> class DamageBonusTrackerOf : public PairWeaponDamageBonus::DamageBonusTracker {
 public:
  M& Data() const { return static_cast<M&>(Mechanic()); }
};
