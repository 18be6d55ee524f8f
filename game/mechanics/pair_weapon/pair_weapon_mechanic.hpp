// The base of most powers that weapons carry, alone or as pieces of a set.
#pragma once
#include "engine/assets/template.hpp"
#include "game/mechanics/marks/enemy_mark.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/attack/player_attack_start.hpp"

class EquipmentData;
class IEquipmentSlot;
class PairWeaponTracker;
struct EnemyKill;

enum class MechanicMark : int32_t {  // how a power shows to which enemies it applies
  None,
  Pip,      // a pip on the HUD, lit while the hero targets such an enemy
  Sparkle,  // the pip, and marks on such enemies near the hero
};

// The work is done by a tracker, a component of the hero. Each asset has its own tracker.
class PairWeaponMechanic : public UniqueMechanic {
 public:
  virtual PairWeaponTracker& AddTracker(SceneObject& hero) const = 0;  // WeaponPower implements it
  std::vector<Name> LocalizationKeys() const override = 0;

  // Whether the power has a state pip or a count pip on the HUD while a weapon that carries it is in hand. The state
  // pip is there from the start, the count pip after the first ShowCount().
  virtual bool HasStatePip() const { return false; }
  virtual bool HasCountPip() const { return false; }
  double PopupInterval() const { return _popupInterval; }  // seconds until a long attack may show the same popup again

  MechanicMark Mark() const { return _mark; }
  const Ptr<Template>& MarkTemplate() const { return _markTemplate; }
  Color MarkColor() const;
  virtual float MarkViewRange() const { return 0; }  // in metres round the hero; 0: that of the template

  // Which weapons have the power. A piece of its set has it even if the set isn't complete.
  bool Carries(Ref<EquipmentData> weapon) const;
  bool IsSetPiece(Ref<EquipmentData> piece) const;
  bool IsDealtBy(Ref<const Weapon> weapon) const;
  bool IsDealtBy(const DamageValidationEventArgs& hit) const;  // by either weapon, if two struck
  bool IsDealtBy(const EnemyKill& kill) const { return bool(BladeOf(kill)); }
  Ref<Weapon> BladeOf(const EnemyKill& kill) const;
  bool Swings(const PlayerAttackStart& start) const;
  static bool IsLightAttack(PlayerAttackKind kind) {
    return kind != PlayerAttackKind::Heavy && kind != PlayerAttackKind::Counter;
  }

  // The slots of the hero's hands, whatever they hold. Holds() returns whether a slot has a weapon with the power.
  struct Hands {
    IEquipmentSlot *Right = nullptr, *Left = nullptr;
  };
  virtual Hands ActiveHands(const Player& player) const;  // the slots in which weapons count as in hand
  bool Holds(const IEquipmentSlot* slot) const;
  int CountHands(Hands hands) const;  // a weapon that both hands hold counts once
  int WieldedCount(const Player& player) const { return CountHands(ActiveHands(player)); }
  bool IsWielded(const Player& player) const { return WieldedCount(player) > 0; }

  bool CanStackThisEffects() const override { return true; }
  void Initialize(SceneObject& owner) override;
  void Dispose(SceneObject& owner) override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  double _popupInterval = 1;
  MechanicMark _mark = MechanicMark::None;
  MarkGain _markGain = MarkGain::Damage;  // decides the colour of the marks

 private:
  Ptr<Template> _markTemplate;
};

// `class UM_Harvest : public WeaponPower<class HarvestTracker>`. Its REGISTER_TYPE has to stand below the tracker's
// class, since AddTracker() needs that. Both classes can usually stay in one .cpp file: other files load the asset.
template <class Tracker, class Kind = PairWeaponMechanic> class WeaponPower : public Kind {
 public:
  PairWeaponTracker& AddTracker(SceneObject& hero) const override { return hero.Add<Tracker>(); }
};
