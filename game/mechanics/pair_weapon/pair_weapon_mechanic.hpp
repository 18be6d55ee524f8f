// The base of all powers that weapons carry, alone or as pieces of a set.
#pragma once
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/attack/player_attack_start.hpp"

class EquipmentData;
class IEquipmentSlot;
class PairWeaponTracker;
struct EnemyKill;

// Its work is done by a tracker of its own class, one for each asset.
class PairWeaponMechanic : public UniqueMechanic {
 public:
  virtual PairWeaponTracker& AddTracker(SceneObject& owner) const = 0;  // `return owner.Add<WebTracker>();`
  virtual std::vector<Name> LocalizationKeys() const = 0;               // of all texts that it shows

  // Pips that are there whenever a carrier is in hand, and not only once the tracker shows them.
  virtual bool HasStatePip() const { return false; }
  virtual bool HasCountPip() const { return false; }
  double PopupInterval() const { return _popupInterval; }  // between two equal words in one attack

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
};
