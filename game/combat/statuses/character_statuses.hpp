// What the elements can do to any character: eight statuses, roots, and the shells that a blow can crack.
#pragma once
#include "game/combat/health/health_base.hpp"
#include "game/combat/statuses/rooting.hpp"
#include "game/combat/statuses/status_carrier.hpp"

class CharacterBase;

class CharacterStatuses : public StatusCarrier {
 public:
  explicit CharacterStatuses(CharacterBase& character);

  ADot& Poison();
  ADot& Petrification();
  Rooting Roots;

  bool IsPetrified() const { return _petrifiable && _petrifiable->IsActive(); }
  bool IsShelled() const;
  bool IsCracking() const { return _cracking; }  // from a blow that breaks his shell to the end of that frame

  // The character's Health calls these when he is hit, and when he dies.
  void ShatterHitValidation(DamageValidationEventArgs& hit) const;
  void CrackOnHit(const DamageTakenEventArgs& hit);
  void OnDeath();

 private:
  bool CanFreeze() const override;
  bool IsInVines() const override { return Roots.IsInVines(); }
  void Say(const StatusNotice& notice) const override;
  void TryBurnOut() override;
  void TryFrostbite() override;
  void TryRoot() override;
  Task<> CrackFree();

  CharacterBase& _character;
  Slot _poisonable, _petrifiable;
  bool _cracking = false;
};
