// Powers of weapons that make a hit hurt more, depending on what is struck.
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

  virtual bool OwnWeaponOnly() const { return true; }  // false: hits with other weapons count, too
  virtual Name PopupKey() const { return {}; }         // the word over enemies that it hits harder
  virtual bool PopupPerEnemy() const { return true; }  // false: only shown over the first enemy in each attack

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

// A power that needs a tracker of its own derives from `WeaponPower<class TheirTracker, PairWeaponDamageBonus>`, and
// TheirTracker from DamageBonusTrackerOf. If the tracker overrides Begin(), OnFrame(), Boosted() or ScaleHit(), it also
// has to call that function of this class.
//
// The tracker scales the hero's hits before the victim's guard and armour reduce them. All hits on the same health in
// one frame get the same factor, even if the first hit changes whether the bonus applies.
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

  struct LastHit {  // for a moment the mark's pip shows whether the last hit was boosted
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
