// The base of all powers that weapons carry, alone or as pieces of a set.
#pragma once
#include "engine/assets/template.hpp"
#include "game/mechanics/marks/enemy_mark.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/attack/player_attack_start.hpp"

class EquipmentData;
class IEquipmentSlot;
class PairWeaponTracker;
struct EnemyKill;

enum class MechanicMark : int32_t {  // how enemies are marked for whom a power holds
  None,
  Pip,      // on the HUD, which is lit while the hero targets one
  Sparkle,  // and before the chest of each
};

// Its work is done by a tracker of its own class, one for each asset.
class PairWeaponMechanic : public UniqueMechanic {
 public:
  virtual PairWeaponTracker& AddTracker(SceneObject& hero) const = 0;  // WeaponPower says which
  std::vector<Name> LocalizationKeys() const override = 0;

  // Pips that are there whenever a carrier is in hand, and not only once the tracker shows them.
  virtual bool HasStatePip() const { return false; }
  virtual bool HasCountPip() const { return false; }
  double PopupInterval() const { return _popupInterval; }  // between two equal words in one attack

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

  // Where they are.
  struct Hands {
    IEquipmentSlot *Right = nullptr, *Left = nullptr;
  };
  virtual Hands ActiveHands(const Player& player) const;  // in which a carrier counts as in hand
  bool Holds(const IEquipmentSlot* slot) const;
  int CountHands(Hands hands) const;  // one that both hands hold counts once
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
  MarkGain _markGain = MarkGain::Damage;  // what the hero gains on whom it marks

 private:
  Ptr<Template> _markTemplate;
};

// `class UM_Harvest : public WeaponPower<class HarvestTracker>`. It is registered below its tracker; others load it.
template <class Tracker, class Kind = PairWeaponMechanic> class WeaponPower : public Kind {
 public:
  PairWeaponTracker& AddTracker(SceneObject& hero) const override { return hero.Add<Tracker>(); }
};
