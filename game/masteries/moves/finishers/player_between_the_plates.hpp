// The hero's stabs with a dagger ignore a part of the armour of an enemy that can't defend itself.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/math/color.hpp"
#include "game/combat/health/health_base.hpp"

class AudioEffect;
class Player;
class PlayerParry;
class Weapon;

class PlayerBetweenThePlates : public Component {
 public:
  float IgnoredShare(const DamageValidationEventArgs& hit) const;  // of the victim's armour and resistance

  bool IsDaggerPierce(const DamageValidationEventArgs& hit) const;
  // Whether the victim is stabbed in the back, lies on the ground or is off balance.
  bool IsHelpless(const DamageValidationEventArgs& hit) const;
  bool IsWielded(const Weapon& weapon) const;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void AnnounceBoostedHit(DamageValidationEventArgs& hit);

  Ref<Player> _player;
  Ref<PlayerParry> _parry;
  AssetRef<AudioEffect> _crunch;
  Color _popupColor{0.85f, 0.85f, 0.8f, 1};
  float _popupHeight = 1.3f;
  std::optional<uint64_t> _lastPopupFrame;
};
